using Vendral.Game.App.State;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.App;

/// <summary>
/// Creates the managers, each after those that it asks for at once. They register themselves in the root "core", which
/// keeps them.
/// </summary>
sealed class GameManager
{
    readonly GameState state;
    readonly TimeManager timeManager;
    ChestsManager? chestsManager;

    /// <summary>Those that are there before the player's state is read.</summary>
    public GameManager(GameState state)
    {
        this.state = state;
        timeManager = new(VNGC.Features!.Chronometer()!, VNGC.AppEvents, new());
        _ = new AnalyticsManager();
        _ = new HeroesManager(state);
        _ = new BuildingsManager(state);
    }

    public void PrePostInit() => _ = new ShoppingManager(state.CurrenciesState);

    public void PostInit()
    {
        _ = new MetaCurrencyManager();
        DI.Add(new PoolManager(), "core");
        _ = new MetaUpgradeManager(state);
        chestsManager = new(state);
        _ = new RewardsManager(state);
        _ = new CommonConditionManager(state);
        _ = new TutorialManager();
    }

    public void Tick(float delta)
    {
        timeManager.Tick(delta);
        chestsManager?.Tick();
    }

    public void FixedTick()
    {
        timeManager.FixedTick();
        timeManager.PauseTimeTick();
    }

    public void OfflineTick(World world) => timeManager.OfflineTick(world);
}
