/*
 * Keeps the arena's screen in step with PVPArenaFeature, which holds the state and talks to the
 * server. Started connects both blocks to the feature, draws what is known and loads the selected
 * league's players through LoadData and FetchTop. From then on ArenaSynchronized and EnergyUpdated
 * redraw the blocks, while Update asks for a new state once a countdown has run out and requests
 * closing when no season runs. The loads counter ties these together: during a fetch Update holds
 * still, and a synchronization starts no further fetch.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>
/// The arena: a league's top on the left, the player's own league and the way into battle on the right. It shows what
/// is known at once, so a top that fails to load keeps nobody from fighting.
/// </summary>
public sealed class PVPArenaFragment : CoreFragment
{
    const float LockTime = 1;

    readonly PVPArenaMenuView leftBlockController = null!;
    readonly PVPArenaContentView rightBlockController = null!;
    PVPArenaFeature arena = null!;

    /// <summary>Null follows the player's own league.</summary>
    int? chosenLeague;
    /// <summary>
    /// Fetches under way. It is a count and not a flag, since picking another league can start a
    /// second fetch while the first still waits.
    /// </summary>
    int loads;
    /// <summary>
    /// Rows of a league are on show, so a new state may replace them in place. While it is false, a
    /// new state goes through LoadData instead.
    /// </summary>
    bool hasTop;
    /// <summary>
    /// Set from the click on; only a failed request clears it. After a success it stays set, which
    /// is how Hide knows that a battle follows.
    /// </summary>
    bool isAttacking;
    /// <summary>
    /// The countdown's end for which a state was last asked; null until the first.
    /// </summary>
    long? reloadedFor;
    double lockedUntil;

    public override CoreFragmentKind Kind => CoreFragmentKind.PVPArena;

    /// <summary>The player's.</summary>
    public int CurrentLeague => arena.ActualState?.PlayerLeague ?? 1;

    int SelectedLeague => chosenLeague ?? CurrentLeague;
    /// <summary>
    /// Asked again after an await, because an answer can arrive when the screen has already gone.
    /// </summary>
    bool IsClosed => Gone || FragmentsController == null;

    protected override void Started()
    {
        base.Started();
        arena = VNGC.Features.Need<PVPArenaFeature>();
        arena.ArenaSynchronized += OnArenaSynchronized;
        arena.EnergyUpdated += OnEnergyUpdated;
        leftBlockController.Inject(arena);
        leftBlockController.LeagueChanged += ChooseLeague;
        leftBlockController.PlayerSelected += id => FragmentsSystem.ShowPlayerInfo(id);
        rightBlockController.Inject(arena);
        rightBlockController.Attacking += () => Attack().Forget();
        rightBlockController.TakingReward += TakeReward;
        rightBlockController.PurchasingEnergy += Locked(() => arena.RequestEnergyRestoration(null, null));
        rightBlockController.LeaguesSelected += Locked(OpenLeagues);
        rightBlockController.HistorySelected += Locked(arena.RequestBattleHistoryScreen);
        UpdateData();
        LoadData(force: true).Forget();
    }

    protected override void Update()
    {
        // During a fetch the state may still be missing or outdated, and the check below would
        // close the screen too early.
        if (loads > 0 || IsClosed)
            return;
        if (arena.ActualState is not { Incomplete: false } state || !arena.Active)
        {
            CloseRequest();
            return;
        }
        // A null takes a countdown out of the search: energy when it is infinite, the reward's
        // time when victories are what is rewarded.
        long?[] waits =
        [
            arena.InfiniteEnergy ? null : arena.EnergyState?.EnergyRegenTime,
            arena.Configuration.RewardForVictories ? null : state.RewardTime,
        ];
        // once for each time, or a server that keeps telling a past one would be asked without a pause
        if (Array.Find(waits, IsNewlyOver) is not { } over)
            return;
        reloadedFor = over;
        arena.SynchronizeStateAsync(isCut: false, force: true).Forget();
    }

    protected override void Hide(Action onHide)
    {
        var feature = VNGC.Features.Need<PVPArenaFeature>();
        // a season's end can wait until after the battle
        var options = new PVPArenaEventProcessingOptions
        {
            Force = true,
            ShowOfflineBattles = false,
            ShowSeasonEnd = !isAttacking,
        };
        feature.ProcessAccumulatedEvents(isCut: false, options).Forget();
        base.Hide(onHide);
        feature.OnArenaScreenClosed();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        // The field is null if Started has not run. Without the removal the feature would go on
        // calling a destroyed screen.
        arena?.ArenaSynchronized -= OnArenaSynchronized;
        arena?.EnergyUpdated -= OnEnergyUpdated;
    }

    protected override void RequestUnload() { }

    /// <summary>
    /// Comparisons with null are false, so a missing time is never over, and the negated form lets
    /// the first one pass while reloadedFor is null. With reloadedFor at 500, times of 480 and 500
    /// are settled; 560 counts as soon as the clock is past it.
    /// </summary>
    bool IsNewlyOver(long? time) => time < TimeModule.ActualTime && !(time <= reloadedFor);

    void UpdateData()
    {
        if (arena.ActualState is not { } state)
            return;
        leftBlockController.SetData(state, SelectedLeague);
        rightBlockController.SetData(state, arena.EnergyState);
    }

    /// <summary>The list shows that it loads, or that it could not and may be tried again.</summary>
    Task LoadData(bool force)
    {
        // Also stops a RefreshTop that is still waiting from drawing its rows over the loading
        // list.
        hasTop = false;
        return leftBlockController.List.Load(
            async () =>
            {
                var answer = await FetchTop(force);
                if (!answer.Success && !IsClosed)
                    VNGC.Features.WarnOfNoConnection();
                return answer;
            },
            league => ShowTop(league, keepsScroll: false)
        );
    }

    /// <summary>The rows stay where they are until the new ones are there.</summary>
    async Task RefreshTop()
    {
        var answer = await FetchTop(force: false);
        // The wait may have seen a LoadData begin or another league picked; the rows are then no
        // longer wanted here.
        if (answer.Success && !Gone && hasTop && answer.Result == SelectedLeague)
            ShowTop(answer.Result, keepsScroll: true);
    }

    /// <summary>Answers the league whose players the actual state has then.</summary>
    async Task<AsyncResult<int>> FetchTop(bool force)
    {
        loads++;
        try
        {
            var result = (await arena.SynchronizeStateAsync(isCut: false, force)).Outcome;
            while (result.Success)
            {
                // Remembers what the players are asked for. If a newer state came or another
                // league was picked meanwhile, the answer belongs to the old pair and the loop
                // asks again: a switch from league 2 to 3 during the wait leads to a second round
                // for 3. A failure ends the loop.
                var (state, league) = (arena.ActualState, SelectedLeague);
                result = await arena.GetPlayersForLeagueAsync(league);
                if (result.Success && state == arena.ActualState && league == SelectedLeague)
                    return new(league);
            }
            return new(result.ErrorCodeOrDefault, result.ErrorMessage);
        }
        finally
        {
            // Must happen on a throw as well, or Update and the reloads would stay blocked for as
            // long as the screen lives.
            loads--;
        }
    }

    bool ShowTop(int league, bool keepsScroll)
    {
        hasTop = leftBlockController.UpdatePlayers(league, arena.ActualState.Needed(), keepsScroll);
        // an alert would lie over the battle that the server is about to begin
        if (!IsClosed && !isAttacking)
            arena.ProcessAccumulatedEvents(isCut: false, new() { ShowLeagueChange = true }).Forget();
        return hasTop;
    }

    void OnArenaSynchronized(object sender, PVPArenaSynchronizedEventArgs args)
    {
        if (IsClosed)
            return;
        UpdateData();
        // A fetch synchronizes too, so this event can stem from one; starting another here would
        // let fetches set each other off.
        if (loads == 0)
            (hasTop ? RefreshTop() : LoadData(force: false)).Forget();
    }

    void OnEnergyUpdated(object sender, PVPArenaEnergyUpdatedEventArgs args) => UpdateData();

    void ChooseLeague(int league)
    {
        if (league == SelectedLeague)
            return;
        // The own league is stored as null, so the list moves along with the player. If he is in
        // 4, looks at 3 and returns to 4, a rise to 5 shows 5; a stored 4 would hold him back.
        chosenLeague = league == CurrentLeague ? null : league;
        UpdateData();
        LoadData(force: false).Forget();
    }

    async Task Attack()
    {
        if (IsClosed || isAttacking)
            return;
        // Set before the wait, so that further clicks are dropped while the request runs. A
        // refusal makes the button usable again.
        isAttacking = true;
        isAttacking = (await arena.RequestBattle()).Success;
    }

    void TakeReward()
    {
        if (arena.CanTakeReward)
            arena.RequestRewardCollection(
                () =>
                {
                    UpdateData();
                    arena.SynchronizeStateAsync(isCut: false, force: true).Forget();
                },
                (code, message) =>
                    Logger.Log(nameof(PVPArenaFragment), $"Reward collection failed with code {code}: {message}")
            );
    }

    void OpenLeagues() =>
        VNGC
            .Features.Need<ScreensFeature>()
            .CoreScreensSystem.OpenPVPArenaLeaguesPanel(new() { LeagueClickHandler = arena.RequestLeagueRewardScreen });

    /// <summary>A double click opens one window.</summary>
    Block Locked(Action open) =>
        () =>
        {
            if (Loop.Real.Now < lockedUntil)
                return;
            // One lock serves all the buttons wrapped this way, so a click on one holds back the
            // others too. A click at 10 locks until 11; one at 10.4 is dropped and does not
            // prolong the lock.
            lockedUntil = Loop.Real.Now + LockTime;
            open();
        };
}
