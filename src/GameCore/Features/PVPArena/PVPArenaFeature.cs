using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>
/// A ladder of leagues that the game server runs in seasons. This file has the state and the battles; the season's
/// record, the rewards and the energy have their own.
/// </summary>
public sealed partial class PVPArenaFeature(PVPArenaFeatureConfig config)
    : SaveableFeature<PVPArenaSeasonState>(FeatureDependencyType.PVPArena, "pvp_arena", "PVP Arena Feature")
{
    public const string LeagueNameTemplate = "PVP_ARENA_LEAGUE_NAME_{0}";
    public const string LeagueParameterNameTemplate = "PVP_ARENA_LEAGUE_NAME_ALT_{0}";

    /// <summary>Seconds.</summary>
    const int ClockSlack = 5;

    /// <summary>Of a league's list: nobody scrolls further, and each row takes its time.</summary>
    const int MostRows = 100;

    CoreDefaultsFeature defaults = null!;
    ChronometerFeature chronometer = null!;
    LocalizationFeature localization = null!;
    AlertsFeature alerts = null!;
    GameServerFeature gameServer = null!;
    PVPArenaSynchronizer synchronizer = null!;
    IPVPArenaConfiguration? configuration;
    IPVPArenaViewConfiguration? viewConfiguration;
    IPVPArenaGameAdapter? adapter;

    /// <summary>The season's record has taken the new state in by then.</summary>
    public event PVPArenaSynchronizedEventHandler? ArenaSynchronized
    {
        add => synchronizer.Synchronized += value;
        remove => synchronizer.Synchronized -= value;
    }

    public event PVPArenaEnergyUpdatedEventHandler? EnergyUpdated
    {
        add => synchronizer.EnergyUpdated += value;
        remove => synchronizer.EnergyUpdated -= value;
    }

    public event PVPArenaScreenClosedEventHandler? ArenaScreenClosed;

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.CoreDefaults, FeatureDependencyType.GameServer];

    public override FeatureDependencyType[] Needs => [FeatureDependencyType.GameServer];

    public IPVPArenaConfiguration Configuration => configuration.Needed();
    public IPVPArenaViewConfiguration ViewConfiguration => viewConfiguration.Needed();
    public IPVPArenaSeasonState SeasonState => State;
    public PVPArenaState? PreviousState => synchronizer.PreviousState;
    public PVPArenaState? ActualState => synchronizer.ActualState;
    public PVPArenaEnergyState? EnergyState => synchronizer.EnergyState;
    public PVPArenaEnemyCollection? EnemyCollection => synchronizer.EnemyCollection;

    /// <summary>A season runs.</summary>
    public bool Active => ActualState?.EndTime > chronometer.ActualTime;
    public bool SeasonEnded => ActualState?.EndTime < chronometer.ActualTime;

    /// <summary>Where the arena's screen last showed the player, so that it can move him on from there.</summary>
    internal PVPArenaTopPlayer? LastShownRow { get; set; }
    internal int? LastShownPoints { get; set; }

    IPVPArenaGameAdapter Adapter => adapter.Needed();

    public void InjectConfigurations(
        IPVPArenaConfiguration configuration,
        IPVPArenaViewConfiguration viewConfiguration
    ) => (this.configuration, this.viewConfiguration) = (configuration, viewConfiguration);

    /// <summary>Once the save is read and the game's rules are known.</summary>
    public void RegisterAdapter(IPVPArenaGameAdapter adapter)
    {
        this.adapter = adapter;
        foreach (var (league, end) in State.WinChestEndTimeByLeague.ToList())
            State.SetLeagueTime(league, Deadline.Within(end, chronometer.TotalTime, Configuration.WinChestResetTime));
        synchronizer.StartAutoSync();
    }

    public void UnregisterAdapter(IPVPArenaGameAdapter adapter)
    {
        if (this.adapter == adapter)
            this.adapter = null;
    }

    /// <summary>Brings points along that the server has not counted. It takes them only from a player who is new to it.</summary>
    public async Task<AsyncResult<NetworkSuccessAnswer>> ActivateLeaguesAsync(int points)
    {
        var game = defaults.GameAdapter.Needed();
        var answer = await gameServer.Connection.ActivateLeagues(game.PlayerId, points, game.PlayerKey);
        // also after a "no": an earlier call may have counted, though its answer was lost
        if (answer.Success)
            synchronizer.ForgetState();
        return answer;
    }

    /// <inheritdoc cref="PVPArenaSynchronizer.SynchronizeState"/>
    public async Task<AsyncResult<PVPArenaState>> SynchronizeStateAsync(bool isCut, bool force)
    {
        var answer = await synchronizer.SynchronizeState(isCut, force);
        if (answer.Success)
            SynchronizeLocalState();
        return answer;
    }

    /// <param name="isClansVersusEvent">Such a battle costs no energy.</param>
    public Task<AsyncResult<PVPArenaEnemySet>> StartBattleAsync(bool isClansVersusEvent) =>
        synchronizer.StartBattle(isClansVersusEvent);

    public Task<AsyncResult<PVPArenaEnemySet>> RollEnemiesAsync() => synchronizer.RollEnemies();

    /// <summary>Of a battle that <see cref="StartBattleAsync"/> began.</summary>
    public async Task<AsyncResult<PVPArenaState>> EndBattleAsync(
        string enemyId,
        PVPArenaBattleResult battleResult,
        int points,
        int enemyPoints
    )
    {
        var win = battleResult == PVPArenaBattleResult.Win;
        var answer = await ReportBattle(win, () => synchronizer.EndBattle(enemyId, win, points, enemyPoints));
        if (answer.Success)
            defaults.AnalyticsAdapter.PVPEventBattle(enemyPoints, battleResult);
        return answer;
    }

    /// <param name="points">The player's new total.</param>
    public Task<AsyncResult<PVPArenaState>> EndBattleWithInfiniteEnergyAsync(bool win, int points) =>
        ReportBattle(win, () => synchronizer.EndBattleWithInfiniteEnergy(points));

    public Task<AsyncResult<List<IPlayer>>> GetPlayersAsync(IEnumerable<string>? playerIds) =>
        synchronizer.GetPlayers(playerIds);

    /// <summary>They become the <see cref="PVPArenaState.CurrentLeaguePlayers"/> of the state that is actual by then.</summary>
    public async Task<AsyncResult> GetPlayersForLeagueAsync(int league)
    {
        if (ActualState is not { Top: not null } state)
            return AsyncResult.Failure(-1, null);
        var answer = await GetPlayersAsync(RowsOf(state, league).Select(player => player.PlayerId));
        if (answer.Success)
            ActualState?.CurrentLeaguePlayers = answer.Result;
        return answer.Outcome;
    }

    /// <summary>The first of a league, and the player wherever he stands.</summary>
    public IEnumerable<PVPArenaTopPlayer> RowsOf(PVPArenaState state, int league) =>
        (state.Top?.PlayersOf(league) ?? []).Where((player, row) => row < MostRows || IsLocal(player));

    bool IsLocal(PVPArenaTopPlayer player) => player.PlayerId == defaults.GameAdapter?.PlayerId;

    /// <summary>For a row of a list.</summary>
    public IPlayerProfile ProfileOf(IPlayer player)
    {
        var profile = gameServer.PlayerCore.ProfileCache.GetCachedPlayer(player.Id);
        (profile as PlayerProfile)?.Apply(player, chronometer.ActualTime);
        return profile;
    }

    public Task<AsyncResult> RequestBattle() => Adapter.StartBattle();

    public void RequestBattleHistoryScreen() => Adapter.OpenBattleHistoryScreen();

    public void OnArenaScreenClosed() => ArenaScreenClosed?.Invoke(this, new());

    public string GetLeagueName(int league) =>
        adapter?.GetLeagueName(league) ?? localization.Get(string.Format(LeagueNameTemplate, league));

    public string GetLeagueParameterName(int league) =>
        adapter?.GetLeagueParameterName(league) ?? localization.Get(string.Format(LeagueParameterNameTemplate, league));

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        defaults = featureStorage.Need<CoreDefaultsFeature>();
        chronometer = featureStorage.Need<ChronometerFeature>();
        localization = featureStorage.Need<LocalizationFeature>();
        alerts = featureStorage.Alerts();
        gameServer = featureStorage.Need<GameServerFeature>();
        synchronizer = new(config, defaults, chronometer, gameServer.Connection);
        synchronizer.Synchronized += (_, _) => OnSynchronized();
        defaults.OnGameConnectedToCore += OnGameConnected;
    }

    /// <summary>A state cannot be taken in before the game has told its rules.</summary>
    void OnGameConnected()
    {
        if (adapter != null)
            synchronizer.StartAutoSync();
    }

    void OnSynchronized()
    {
        SynchronizeLocalState();
        if (EnergyState is { } energy)
            defaults.SettleDebts(PlaceOfSpendResources.PVPArenaEnergy, $"{energy.PurchasesLeft}");
        if (State.OwedEnergy != null)
            SendOwedEnergy().Forget();
        // what a server counts down to lies ahead of it, unless its clock was put back since we last asked for the time
        if (EnergyState?.EnergyRegenTime < TimeModule.ActualTime - ClockSlack)
            chronometer.Validate().Forget();
    }

    async Task<AsyncResult<PVPArenaState>> ReportBattle(bool win, Func<Task<AsyncResult<PVPArenaState>>> send)
    {
        if (!Active)
            return AsyncResult<PVPArenaState>.Failure(-1, "Season ended");
        var answer = await send();
        if (!answer.Success)
            return answer;
        if (win && Configuration.RewardForVictories && !WinChestTimerActive)
            State.AddVictory();
        SynchronizeLocalState();
        return answer;
    }
}

public sealed class PVPArenaFeatureConfig : FeatureConfig
{
    /// <summary>The state is asked for by itself whenever it is too old.</summary>
    public bool AutoSync { get; init; } = true;

    /// <summary>Seconds for which a state is fresh.</summary>
    public long SyncInterval { get; init; } = 60;

    public override Feature CreateFeature(IAppEvents appEvents) => new PVPArenaFeature(this);
}

public static class PVPArenaFeatureExtensions
{
    public static PVPArenaFeature? PVPArena(this IFeatureStorage storage) => storage.GetFeature<PVPArenaFeature>();
}
