/*
 * The launch runs in three phases: InitBaseManagers, PrePostInit and PostInit. GameController
 * reads the player's state between the first two, so a manager of the first phase is created
 * before that state is filled. Every manager passes through Once, which keeps it in a dictionary
 * by its type and makes a repeated phase harmless to those already there. The time and chests
 * managers are also held in fields, because the ticks need them each time.
 */
using Vendral.Game.Arena;
using Vendral.Game.Clans;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Codes;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Offline;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.Quests;
using Vendral.Game.Seasonal;
using Vendral.Game.State;
using Vendral.Game.UI.Chests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;
using SaveManager = Vendral.Game.State.SaveManager;

namespace Vendral.Game.App;

/// <summary>
/// Creates the managers, each after those that it asks for at once. They register themselves in the root "core". A phase
/// that failed can be called again and goes on with the manager that is missing.
/// </summary>
sealed class GameManager(GameState state)
{
    /// <summary>
    /// The key is the type that the lambda returns, so there is one manager of each type.
    /// </summary>
    readonly Dictionary<Type, object> managers = [];
    /// <summary>
    /// Null until its phase has run; the ticks then pass over it, so they may be called early.
    /// </summary>
    TimeManager? timeManager;
    ChestsManager? chestsManager;

    /// <summary>Those that are there before the player's state is read.</summary>
    public void InitBaseManagers()
    {
        var features = VNGC.Features;
        Once(() => new SaveManager(features.GetFeature<SaveFeature>().Needed().SaveManager.Needed()));
        timeManager = Once(() => new TimeManager(features.Need<ChronometerFeature>(), VNGC.AppEvents, state.TimeState));
        Once(() => new PlayerManager(state.PlayerState));
        Once(() => new AnalyticsManager());
        Once(() => new CommonConditionManager(state));
        Once(() => new HeroesManager(state));
        Once(() => new BuildingsManager(state));
        Once(() => new WatchPosts(state));
    }

    /// <summary>
    /// GameController calls this after the state is read and before it builds the battle systems.
    /// </summary>
    public void PrePostInit() => Once(() => new ShoppingManager(state));

    public async Task PostInit()
    {
        Once(() => new MetaCurrencyManager());
        Once(() => new Purchases());
        DI.Add(Once(() => new PoolManager()), "core");
        var popups = Once(() => new HubPopups(state.ActivitiesState.Storyline));
        Once(() => new NewcomerNews(popups, state.TutorialState));
        Once(() => new HubInterruptions(popups, state.ActivitiesState.Storyline));
        Once(() => new MetaUpgradeManager(state));
        Once(() => new LabsUpgradeManager());
        Once(() => new GBonusUpgradeManager());
        chestsManager = Once(() => new ChestsManager(state));
        Once(() => new MineManager(state));
        Once(() => new RewardsManager(state));
        // Kept in a local because the chest show takes its opened chests from this very granter.
        var granter = Once(() => new Granter());
        Once(() => new ChestShow(granter.OpenedChests));
        Once(() => new OffersManager(state));
        Once(() => new NotificationsManager());
        Once(() => new CodesManager(state));
        // Init runs at each call of PostInit, even for an arena manager that exists already. If it
        // fails, nothing below is created, and the next call comes back to this line.
        await Once(() => new ArenaManager(state)).Init();
        Once(() => new TutorialManager());
        Once(() => new QuestsManager());
        Once(() => new OfflineManager(state));
        Once(() => new LiveEvents(state));
        DI.Add(Once(() => new ClanWins(state)), "core");
        Once(() => new ClanStickers());
        DI.Add(Once(() => new ClanPerks()), "core");
        Once(() => new VersusBattles(state));

        // last: whoever sells for money has joined by now, and whatever a late delivery needs is there
        DI.Need<ShoppingManager>().PostInit();
    }

    public void Tick(float delta)
    {
        // Time moves first, so the chests tick after the clock of this frame has been advanced.
        timeManager?.Tick(delta);
        chestsManager?.Tick();
    }

    public void FixedTick()
    {
        timeManager?.FixedTick();
        timeManager?.PauseTimeTick();
    }

    public void OfflineTick(World world) => timeManager?.OfflineTick(world);

    /// <summary>
    /// The entry is stored only once create has returned. If it throws, the type stays absent and
    /// the next call tries again; otherwise the stored instance comes back and create is not run.
    /// </summary>
    T Once<T>(Func<T> create)
        where T : class => (T)(managers.GetValueOrDefault(typeof(T)) ?? (managers[typeof(T)] = create()));
}
