using Vendral.Game.App.State;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>Brings a described battle to the field, and clears it away. Found in the root "core".</summary>
public sealed class BattleController : BaseController
{
    const float StartMana = 4;

    readonly BaseController[] controllers = [];
    GameState gameState = null!;
    GameSystems systems = null!;

    public BattleManager Manager { get; private set; } = null!;

    public override void Init()
    {
        gameState = DI.Get<GameState>("core")!;
        systems = DI.Get<GameSystems>("core")!;
        DI.Add(this, "core");
        Manager = new(gameState);
        foreach (var controller in controllers)
            controller.Init();
    }

    /// <summary>Begins the fight of the described battle: from the next frame on the castles stand.</summary>
    public void Enter()
    {
        var state = gameState.BattleState;
        var locations = DI.Get<LocationsController>("core")!;
        locations.ShowLocation(state.BattleInfo!.CurrentLocation);
        BattleCheck.Run(state, locations);
        Create().Get<PrepareBattleTag>();
        Create().Get<SpawnPlayerCycleTag>();
        // the first action comes after a fifth of the usual time
        Create().Get<SpawnEnemyCycle>().Cooldown = 0.8f * state.EnemyActionCooldown;
        var level =
            gameState.ManaState.GetCurrentData()
            ?? throw new InvalidOperationException($"There is no mana level {gameState.ManaState.ManaLevel}.");
        CreateManaPool(level).Get<PlayerTag>();
        CreateManaPool(level);
        systems.SetPreBattleSystemsState(true);
        systems.SetBattleSystemsState(true);
        Manager.SetBattleSpeed(-1);
    }

    public void SetBattleResult(BattleResult result) => gameState.BattleState.BattleInfo!.SetBattleResult(result);

    /// <summary>Stops the fight and takes its result into account.</summary>
    public void ShowReward()
    {
        systems.SetBattleSystemsState(false);
        systems.SetPreBattleSystemsState(false);
        gameState.BattleState.BattleInfo!.Complete();
    }

    /// <summary>Removes all that belongs to the battle.</summary>
    public async Task ClearCurrentBattle()
    {
        if (gameState.BattleState.BattleInfo == null)
            return;
        systems.SetBattleSystemsState(false);
        systems.SetPreBattleSystemsState(false);
        systems.RemoveAllEntities<BattleEntity>();
        await Wait.NextFrame();
        gameState.BattleState.Reset();
    }

    Entity CreateManaPool(ManaUpgradeLevel level)
    {
        var pool = Create();
        pool.Set(new ManaPool(level.Capacity));
        pool.Get<ManaPool>().SetValue(StartMana);
        pool.Set(new ManaRegeneration(level.RegenCount));
        return pool;
    }

    Entity Create() => systems.World.CreateEntity(EntityType.Battle);
}
