using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Persistence;
using SaveManager = Vendral.Game.State.SaveManager;

namespace Vendral.Game.Tests.Meta;

/// <summary>The game of a new player between battles, with the shipped balance and a clock that tests turn.</summary>
sealed class Home : IDisposable
{
    readonly Stage stage;

    /// <param name="quests">In place of the shipped ones.</param>
    /// <param name="saves">What the player has done before, and who keeps what he does now.</param>
    public Home(int seed = 1, QuestsConfig? quests = null, Func<ISaveProvider>? saves = null)
    {
        stage = new(seed);
        var core = DInjector.CreateCompositionRoot("core")!;
        foreach (var file in BalanceFile.All)
            core.Add(file.Model, file.Load());
        DI.Add(quests, "core");
        _ = new ConfigsProvider(new("config", "blueprints"));
        DI.Add<ITimeManager>(Clock, "core");
        if (saves != null)
            _ = new SaveManager(saves());
        _ = new CommonConditionManager(State);
        State.Init();
        _ = new AnalyticsManager();
        _ = new ShoppingManager(State);
        Wallet = new();
        Purchases = new();
        Upgrades = new(State);
        Heroes = new(State);
        Buildings = new(State);
        Chests = new(State);
        Rewards = new(State);
        Granter = new();
    }

    public HandClock Clock { get; } = new();
    public GameState State { get; } = new();
    public MetaCurrencyManager Wallet { get; }
    public MetaUpgradeManager Upgrades { get; }
    public HeroesManager Heroes { get; }
    public BuildingsManager Buildings { get; }
    public ChestsManager Chests { get; }
    public RewardsManager Rewards { get; }
    public Purchases Purchases { get; }
    public Granter Granter { get; }
    public IEnumerable<string> Errors => stage.Errors;

    public double Has(CurrencyType type) => Wallet.GetCurrency(type);

    public void Dispose() => stage.Dispose();
}

/// <summary>Play time and the server's time move together, and only by hand.</summary>
sealed class HandClock : ITimeManager
{
    readonly Subject<float> ticks = new();

    public long TotalTime { get; private set; }
    public long ActualTime => 2_000_000_000 + TotalTime;
    public Observable<float> OnTick => ticks;
    public Observable<float> OnScaledTick => ticks;
    public Observable<float> OnTimeScaleChanged => ticks;
    public Observable<float> OnFixedTick => ticks;
    public Observable<long> OnAppPauseTick => Observable.Empty<long>();
    public Observable<long> OnPlayTime => ticks.Select(seconds => (long)seconds);
    public float DeltaTime => 0;
    public float ScaledDeltaTime => 0;
    public float FixedDeltaTime => 0;
    public long AppPauseAppTime => 0;
    public float TimeScale => 1;
    public long OfflineTime => 0;

    public void Pass(long seconds)
    {
        TotalTime += seconds;
        ticks.OnNext(seconds);
    }

    public void SetTimeScale(float timeScale) { }

    public void SetCustomTimeScale(float timeScale) { }

    public void ResetCustomTimeScale() { }

    public void Tick(float delta) => ticks.OnNext(delta);
}
