using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.App;

/// <summary>The root of the running game: what it knows of the player, the managers, and the rules of battles.</summary>
public sealed class GameController : IGameController
{
    readonly GameManager gameManager;
    GameSystems? gameSystems;
    bool hasState;

    public GameController()
    {
        gameManager = new(State);
        DI.Add<IGameController>(this, "core");
    }

    public GameState State { get; } = new();
    public World World => gameSystems.Needed().World;

    /// <summary>
    /// Reads the save; needs the balance and the settings in the root "core". After a failure it goes on where it was.
    /// </summary>
    public void Init()
    {
        gameManager.InitBaseManagers();
        if (!hasState)
            State.Init();
        hasState = true;
        gameManager.PrePostInit();
        if (gameSystems != null)
            return;
        gameSystems = new(
            new Dictionary<Type, object>
            {
                [typeof(GameState)] = State,
                [typeof(IRouter)] = DI.Need<IRouter>(),
                [typeof(ITimeManager)] = DI.Need<ITimeManager>(),
            }
        );
        gameManager.OfflineTick(World);
    }

    /// <summary>At the launch: all that may open screens.</summary>
    public Task PostInit() => gameManager.PostInit();

    public void Tick(float delta)
    {
        gameManager.Tick(delta);
        // rules that count frames would go on in a pause, and the battle would not be the one without it
        if (delta > 0)
            gameSystems?.Tick();
    }

    public void FixedTick() => gameManager.FixedTick();

    public void SetPreBattleSystemsState(bool state) => gameSystems.Needed().SetPreBattleSystemsState(state);

    public void SetBattleSystemsState(bool state) => gameSystems.Needed().SetBattleSystemsState(state);

    public void RemoveAllEntities<T>()
        where T : struct => gameSystems.Needed().RemoveAllEntities<T>();
}
