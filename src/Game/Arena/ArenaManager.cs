using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.PVPArena;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Arena;

/// <summary>
/// The game's side of the arena, and the door to every battle for points: it is the next one of the storyline, and the
/// points choose the opponent. Found in the root "core".
/// </summary>
public sealed class ArenaManager : IPVPArenaGameAdapter, IArenaPoints
{
    /// <summary>Seconds after which a silent server, or one that has much to hear, keeps nobody from fighting.</summary>
    const float MostPatience = 4;

    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly PlayerManager playerManager = DI.Need<PlayerManager>();
    readonly Granter granter = DI.Need<Granter>();
    readonly PVPArenaFeature arenaFeature = VNGC.Features.Need<PVPArenaFeature>();
    readonly ICoreScreensSystem screens = VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;
    readonly GameState gameState;
    readonly ArenaStanding standing;
    string? opponent;
    bool isAsking;

    public ArenaManager(GameState gameState)
    {
        this.gameState = gameState;
        arenaFeature.InjectConfigurations(Config, ViewConfig);
        standing = new(arenaFeature, Config);
        EnergyRestorer = Config.InfiniteEnergy ? null : new ArenaEnergyRestorer(arenaFeature, Config);
        DI.Add(this, "core");
        DI.Add<IArenaPoints>(this, "core");
    }

    public ArenaConfig Config { get; } = DI.Need<ArenaConfig>();
    public ArenaViewConfig ViewConfig { get; } = DI.Need<IConfigsProvider>().GetConfig<ArenaViewConfig>().Needed();
    public IPVPArenaEnergyRestorer? EnergyRestorer { get; }

    public Observable<Unit> OnPointsChanged => standing.OnChanged;

    /// <summary>In the battle that goes on.</summary>
    public string OpponentName => opponent ?? GetRandomNickname();

    StorylineState Storyline => gameState.ActivitiesState.Storyline;
    PlayerState Player => gameState.PlayerState;

    /// <summary>Who closed the game in the middle of a battle has lost it. The game starts without a server, too.</summary>
    public async Task Init()
    {
        Storyline.OpenGains.TakeBack();
        if (Storyline.IsBattleGoing)
            LoseAbandonedBattle();
        DI.Need<HubPopups>().Set(HubPopup.AbandonedBattle, () => Player.AbandonedPoints > 0, TellOfAbandonedBattle);
        if (Player.Id.Length > 0)
            await WithPatience(standing.Settle());
        // from here on the arena asks by itself, and should not before the server has the player's points, if it can soon
        arenaFeature.RegisterAdapter(this);
    }

    /// <summary>
    /// Who cannot reach it may fight all the same, as its server hears of the results later. Where energy is needed, the
    /// server has it, and a toast tells.
    /// </summary>
    public async Task GoToArenaScreen()
    {
        if (isAsking)
            return;
        var result = standing.IsInSeason ? default : await Ask(WithPatience(standing.Settle()));
        if (battleManager.Value.IsBattle)
            return;
        if (standing.IsInSeason)
            screens.OpenFragment(CoreFragmentKind.PVPArena);
        else if (Config.InfiniteEnergy)
            OfferBattle(result);
        else
            Warn(result);
    }

    public void StartBattle() => StartBattle(isFree: false).Forget();

    Task<AsyncResult> IPVPArenaGameAdapter.StartBattle() => StartBattle(isFree: false);

    /// <summary>A toast tells why a battle does not begin.</summary>
    /// <param name="isFree">Costs no energy, as the battles of events.</param>
    public async Task<AsyncResult> StartBattle(bool isFree)
    {
        if (battleManager.Value.IsBattle || isAsking)
            return AsyncResult.Failure(-1, "Another battle goes on.");
        if (!gameState.SlotsState.IsFull)
        {
            VNGC.Features.Warn("PVP_ARENA_TROUPE_NOT_FULL");
            return AsyncResult.Failure(-1, "The troupe is not full.");
        }
        var (act, wave) = (Storyline.CurrentLocation, Storyline.CurrentLocation.SelectedWave);
        // a battle that could not begin has its enemy still, and is not paid again
        if (Config.InfiniteEnergy)
            opponent = GetRandomNickname();
        else if (Player.ArenaEnemy.Length == 0 && await Ask(FindEnemy(isFree)) is { Success: false } failure)
            return Warn(failure);
        // while the server was slow, he may have looked at others
        act.SetSelectedWave(wave);
        battleManager.Value.StartBattle(Storyline.GetNextLocation());
        return default;
    }

    /// <summary>Answers what the player is told: what the win gave or the defeat took, both as a positive number.</summary>
    public int EndBattle(bool isWin)
    {
        var points = CountBattle(isWin);
        standing.Settle().Forget();
        return points;
    }

    /// <summary>With all results, also those that the server has not heard of yet.</summary>
    public int GetPlayerPoints() => Player.ArenaPoints;

    public int GetPlayerLeague() => Config.GetLeagueOf(GetPlayerPoints()).League;

    public ArenaLeagueData GetLeague(int league) => Config.GetLeague(league);

    /// <summary>Where the next league begins; 0 in the last one.</summary>
    public int GetRequiredPoints() => GetPlayerLeague() == Config.LeagueCount ? 0 : GetLeague(GetPlayerLeague()).Points;

    public string GetLeagueName(int league) => VNGC.Localization.Get(GetLeagueNameKey(league));

    public string GetLeagueNameKey(int league) =>
        string.Format(PVPArenaFeature.LeagueNameTemplate, GetLeague(league).League);

    public string GetLeagueParameterName(int league) => $"{GetLeague(league).League}";

    /// <summary>Of somebody in the player's league; one of the house's where none of them is known.</summary>
    public string GetRandomNickname()
    {
        IReadOnlyList<string> names =
        [
            .. from rival in arenaFeature.ActualState?.CurrentLeaguePlayers ?? []
            where rival.League == GetPlayerLeague() && rival.Id != Player.Id
            where rival.Nick.Length > 0 && rival.Nick != playerManager.ValidatedNickname
            select rival.Nick,
        ];
        if (names.Count == 0)
            names = ViewConfig.Nicknames;
        return StageNames.Translate(names[Rng.Looks.Range(0, names.Count)]);
    }

    public void CollectReward(Block? successHandler, FailBlock? failHandler)
    {
        granter.Grant(RewardCause.Arena, Config.VictoryRewards);
        successHandler.SafeInvoke();
    }

    public void CollectLeagueReward(int league) => granter.Grant(RewardCause.Arena, GetLeague(league).Rewards);

    public void OpenLeagueRewardScreen(int league) => arenaFeature.TakeLeagueReward(league);

    public void OpenBattleHistoryScreen() => VNGC.Features.Alerts().AddAlert(ArenaBattlesAlert.OfHistory(arenaFeature));

    public void OpenOfflineBattlesScreen(IReadOnlyList<PVPArenaOfflineBattleItem> battles)
    {
        Show().Forget();

        // he may have attacked before their names came
        async Task Show()
        {
            await Wait.Until(() => !battleManager.Value.IsBattle);
            VNGC.Features.Alerts().AddAlert(ArenaBattlesAlert.OfOffline(battles));
        }
    }

    void LoseAbandonedBattle()
    {
        var points = GetPlayerPoints();
        CountBattle(isWin: false);
        Player.AbandonedPoints += points - GetPlayerPoints();
    }

    /// <summary>Else the player would miss points, and perhaps his league, without a word.</summary>
    Task TellOfAbandonedBattle()
    {
        var (texts, lost, now) = (VNGC.Localization, Player.AbandonedPoints, GetPlayerPoints());
        var told = texts.Get("BATTLE_ABANDONED_DESC", lost);
        if (Config.GetLeagueOf(now + lost) != Config.GetLeagueOf(now))
            told += $"\n{texts.Get("BATTLE_ABANDONED_LEAGUE", [GetLeagueName(GetPlayerLeague())])}";
        Player.AbandonedPoints = 0;
        return VNGC
            .Features.Alerts()
            .Ask(read => new ErrorAlert(texts.Get("BATTLE_ABANDONED_TITLE"), told, texts.Get("UNDERSTANDABLY"), read)
            {
                IsNews = true,
            });
    }

    int CountBattle(bool isWin)
    {
        var (league, before) = (GetLeague(GetPlayerLeague()), GetPlayerPoints());
        standing.Count(isWin, isWin ? league.WinPoints : -league.LosePoints, Player.ArenaEnemy);
        (Storyline.IsBattleGoing, Player.ArenaEnemy, opponent) = (false, "", null);
        return !isWin ? league.LosePoints
            : Config.TellsAddedPoints ? GetPlayerPoints() - before
            : league.WinPoints;
    }

    /// <summary>The server has one open battle for a player, so the last one must be told before.</summary>
    async Task<AsyncResult> FindEnemy(bool isFree)
    {
        if (await standing.Settle() is { Success: false } failure)
            return failure;
        var offer = await arenaFeature.StartBattleAsync(isClansVersusEvent: isFree);
        if (offer.ErrorCode == ServerConnection.UnknownPlayer)
            standing.Doubt();
        if (offer.Result?.Players is [var enemy, ..])
            (Player.ArenaEnemy, opponent) = (enemy.Id, arenaFeature.ProfileOf(enemy).ShownNickname);
        return offer.Outcome;
    }

    async Task<AsyncResult> Ask(Task<AsyncResult> request)
    {
        isAsking = true;
        try
        {
            return await router.Value.HoldFor(request);
        }
        finally
        {
            isAsking = false;
        }
    }

    /// <summary>The request goes on all the same.</summary>
    static async Task<AsyncResult> WithPatience(Task<AsyncResult> request)
    {
        var end = Loop.Real.Now + MostPatience;
        await Wait.Until(() => request.IsCompleted || Loop.Real.Now > end);
        return request.IsCompleted ? await request : AsyncResult.Failure(-1, "No answer yet.");
    }

    void OfferBattle(AsyncResult failure)
    {
        LogFailure(failure);
        VNGC.Features.Alerts()
            .AddAlert(
                new YesNoAlert(
                    AlertType.Positive,
                    "PVP_ARENA_SILENT",
                    "PVP_ARENA_SILENT_DESC",
                    "HUB_BATTLE",
                    "CANCEL",
                    StartBattle
                )
            );
    }

    static AsyncResult Warn(AsyncResult failure)
    {
        LogFailure(failure);
        VNGC.Features.WarnOfNoConnection();
        return failure;
    }

    static void LogFailure(AsyncResult failure) =>
        DebugUtils.Warning(nameof(ArenaManager), $"{failure.ErrorCode} : {failure.ErrorMessage}");
}
