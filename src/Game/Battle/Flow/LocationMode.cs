using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// Shows a location with its castles and obstacles behind a screen of the hub. The rules of the fight stay off, or their
/// clock would bring the castles down. Found in the root "core".
/// </summary>
public sealed class LocationMode : IDisposable
{
    readonly GameState state = DI.Need<GameState>();
    readonly GameSystems systems = DI.Need<GameSystems>();
    readonly BattleController controller;
    readonly CompositeDisposable disp = [];
    int lastRequest;

    public LocationMode(BattleController controller)
    {
        this.controller = controller;
        var manager = controller.Manager;
        manager.OnShowLocation.Merge(manager.OnResetLocation).Subscribe(index => Ask(() => Show(index))).AddTo(disp);
        manager.OnCloseLocation.Subscribe(_ => Ask(controller.ClearCurrentBattle)).AddTo(disp);
        DI.Add(this, "core");
    }

    /// <summary>Ends when all that was asked for so far is done. It never fails.</summary>
    public Task Work { get; private set; } = Task.CompletedTask;

    public void Dispose() => disp.Dispose();

    void Ask(Func<Task> step) => Work = InTurn(Work, ++lastRequest, step);

    /// <summary>A step is left out when a later one waits, or when a battle has taken the field.</summary>
    async Task InTurn(Task before, int request, Func<Task> step)
    {
        await before;
        try
        {
            if (request == lastRequest && !controller.Manager.IsBattle)
                await step();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(LocationMode), e);
        }
    }

    async Task Show(int locationIndex)
    {
        systems.SetPreBattleSystemsState(false);
        systems.RemoveAllEntities<BattleEntity>();
        var reset = Create();
        reset.Tag<ResetSkillsTag>();
        reset.Tag<Destroy>();
        await Wait.NextFrame();
        var location = state.ActivitiesState.Storyline.Locations[locationIndex];
        var deck = state.SlotsState.HeroesSlots.ConvertAll(slot => slot.Key);
        state.BattleState.CreateStorylineBattle(locationIndex, location.SelectedWave, deck);
        await DI.Need<BattlePreloadController>().PreloadPictures(location);
        DI.Need<LocationsController>().ShowLocation(locationIndex, location.SelectedWave);
        Create().Tag<SpawnPlayerCycleTag>();
        systems.SetPreBattleSystemsState(true);
        controller.Manager.InitBattleSpeed();
        state.BattleState.SetLocationOpenState(true);
    }

    Entity Create() => systems.World.CreateEntity(EntityType.Battle);
}
