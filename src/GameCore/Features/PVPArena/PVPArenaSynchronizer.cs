/*
 * Sends the arena's requests to the server and keeps the latest state, energy and enemy
 * collection. Requests for the state share one call through the waiting list, while battle ends
 * and energy purchases each make their own; all of them finish in Deliver, which stores a success,
 * completes the waiters and then raises the event. A state from a battle's end replaces the kept
 * one just as a synchronization does, and so also restarts the freshness interval. StartAutoSync
 * begins a loop that asks again after each interval.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The opponents that are offered, as players.</summary>
public sealed record PVPArenaEnemySet(IReadOnlyList<IPlayer> Players);

/// <summary>
/// The arena's one line to the server. It keeps the last answers; no failure changes them. Who waits for an answer
/// gets it before the events tell of it.
/// </summary>
public sealed class PVPArenaSynchronizer(
    PVPArenaFeatureConfig config,
    CoreDefaultsFeature defaults,
    ChronometerFeature chronometer,
    ServerConnection connection
)
{
    const string LogTag = nameof(PVPArenaSynchronizer);

    /// <summary>One for each who waits for the state, since a task goes on inside the call only for its first waiter.</summary>
    readonly List<TaskCompletionSource<AsyncResult<PVPArenaState>>> waiting = [];
    long currentSyncTime;
    /// <summary>
    /// Raised by ForgetState and lowered before each state request; if it is up when the answer
    /// arrives, RequestState asks again.
    /// </summary>
    bool isAnswerOutdated;
    bool autoSyncStarted;

    public event PVPArenaSynchronizedEventHandler? Synchronized;
    public event PVPArenaEnergyUpdatedEventHandler? EnergyUpdated;

    public PVPArenaState? PreviousState { get; private set; }
    public PVPArenaState? ActualState { get; private set; }

    /// <summary>Of the last state, or of a later purchase.</summary>
    public PVPArenaEnergyState? EnergyState { get; private set; }
    public PVPArenaEnemyCollection? EnemyCollection { get; private set; }

    /// <summary>
    /// The comparison is strict: with an interval of 60 and a state stored at 1000, 1060 still
    /// counts as fresh and 1061 does not.
    /// </summary>
    bool SyncTimerElapsed => chronometer.TotalTime > currentSyncTime + config.SyncInterval;
    string Id => defaults.PlayerId;
    string Key => defaults.GameAdapter.Needed().PlayerKey;

    /// <summary>While one request is on its way, all who ask wait for that one.</summary>
    /// <param name="force">Also when the kept state is still fresh.</param>
    public Task<AsyncResult<PVPArenaState>> SynchronizeState(bool isCut, bool force)
    {
        // The kept state is returned only while no request is under way. Otherwise even a caller
        // content with a fresh state joins the wait, and gets the newer answer.
        if (waiting.Count == 0 && ActualState != null && !force && !SyncTimerElapsed)
            return Task.FromResult(new AsyncResult<PVPArenaState>(ActualState));
        if (Id.Length == 0)
            return Task.FromResult(AsyncResult<PVPArenaState>.Failure(-1, "No player id provided"));
        var completion = new TaskCompletionSource<AsyncResult<PVPArenaState>>();
        // Must precede RequestState, which could finish within the call if the answer is already
        // there and would then miss this waiter.
        waiting.Add(completion);
        // Only the first waiter sends the request, so its isCut holds for those who join later.
        if (waiting.Count == 1)
            RequestState(isCut).Forget();
        return completion.Task;
    }

    /// <summary>The player's standing was set anew: what is kept, or on its way, tells of the old one.</summary>
    public void ForgetState() => (ActualState, PreviousState, EnergyState, isAnswerOutdated) = (null, null, null, true);

    public Task<AsyncResult<PVPArenaEnemySet>> StartBattle(bool isClansVersusEvent) =>
        MeetEnemies(Logged("StartBattle", connection.PVPArenaBattleStart(Id, Key, isClansVersusEvent)));

    public Task<AsyncResult<PVPArenaEnemySet>> RollEnemies() =>
        MeetEnemies(Logged("RollEnemies", connection.PVPArenaRollEnemies(Id, Key)));

    public Task<AsyncResult<PVPArenaState>> EndBattle(string enemyId, bool win, int points, int enemyPoints) =>
        Receive(
            Logged("EndBattle", connection.PVPArenaBattleFinish(Id, Key, enemyId, win, points, enemyPoints)),
            SetState,
            Tell
        );

    public Task<AsyncResult<PVPArenaState>> EndBattleWithInfiniteEnergy(int points) =>
        Receive(Logged("EndBattle", connection.PVPArenaInfiniteEnergyBattleFinish(Id, Key, points)), SetState, Tell);

    /// <summary>
    /// Turns an answer that arrived but reports no success into a failure, so callers need to check
    /// only the outcome. It leaves the kept state as it was.
    /// </summary>
    public async Task<AsyncResult> TakeReward()
    {
        var answer = await Logged("TakeReward", connection.PVPArenaTakeReward(Id, Key));
        return answer.Result is { IsSuccess: false } ? AsyncResult.Failure(-1, "Not success") : answer.Outcome;
    }

    /// <summary>
    /// Replaces EnergyState alone; ActualState keeps the energy it came with until the next state
    /// is stored.
    /// </summary>
    public Task<AsyncResult<PVPArenaEnergyState>> PurchaseEnergy(
        int energyPoints,
        PVPArenaEnergyPurchaseSource source,
        string? purchaseId = null
    ) =>
        Receive(
            Logged("BuyFullEnergy", connection.PVPArenaBuyEnergy(Id, Key, energyPoints, source, purchaseId)),
            energy => EnergyState = energy,
            energy => EnergyUpdated?.Invoke(this, new(energy))
        );

    public Task<AsyncResult<List<IPlayer>>> GetPlayers(IEnumerable<string>? playerIds) =>
        connection.GetPlayersByIds(playerIds ?? []);

    /// <summary>Once, and not before the game is connected.</summary>
    public void StartAutoSync()
    {
        // Returning before the flag is set lets a call made too early be repeated once the game is
        // connected.
        if (!defaults.GameConnected || autoSyncStarted)
            return;
        autoSyncStarted = true;
        KeepFresh().Forget();
    }

    async Task KeepFresh()
    {
        while (config.AutoSync)
        {
            // A failure comes back as a result and is not examined here, so the loop goes on and
            // tries again after the interval. Without force, a state still fresh from a battle's
            // end spares the request.
            await SynchronizeState(isCut: false, force: false);
            await Wait.Seconds(config.SyncInterval);
        }
    }

    async Task RequestState(bool isCut)
    {
        AsyncResult<PVPArenaState> answer;
        do
        {
            // Lowered before each request, so that a ForgetState from before it does not cause a
            // needless repeat.
            isAnswerOutdated = false;
            answer = await Logged("Synchronization", connection.GetPVPArenaInfo(Id, Key, isCut));
        } while (isAnswerOutdated);
        // The list is copied and emptied before delivery, because a waiter may call
        // SynchronizeState as soon as it gets its answer. That call must find no request under
        // way, and must not alter the list being walked.
        var waiters = waiting.ToList();
        waiting.Clear();
        Deliver(answer, waiters, SetState, Tell);
    }

    /// <summary>
    /// The right side is evaluated before anything is assigned, so PreviousState receives the state
    /// that is being replaced. It is null after the first state.
    /// </summary>
    void SetState(PVPArenaState state) =>
        (PreviousState, ActualState, EnergyState, currentSyncTime) = (
            ActualState,
            state,
            state.EnergyState,
            chronometer.TotalTime
        );

    void Tell(PVPArenaState state) => Synchronized?.Invoke(this, new(state));

    /// <summary>
    /// Takes two requests: the offer with the ids, then the players behind them. EnemyCollection is
    /// already replaced when the second one fails, though the caller gets a failure.
    /// </summary>
    async Task<AsyncResult<PVPArenaEnemySet>> MeetEnemies(Task<AsyncResult<PVPArenaEnemyCollection>> request)
    {
        var offer = await request;
        if (!offer.Success)
            return new(offer.ErrorCodeOrDefault, offer.ErrorMessage);
        EnemyCollection = offer.Result;
        var players = await GetPlayers(offer.Result.PlayerIds);
        return players.Success ? new(new(players.Result)) : new(players.ErrorCodeOrDefault, players.ErrorMessage);
    }

    /// <summary>
    /// Returns a task of its own rather than that of Await, which ends only after tell has run; the
    /// caller would then learn of the answer after the event's listeners.
    /// </summary>
    static Task<AsyncResult<T>> Receive<T>(Task<AsyncResult<T>> request, Action<T> keep, Action<T> tell)
    {
        var completion = new TaskCompletionSource<AsyncResult<T>>();
        Await().Forget();
        return completion.Task;

        async Task Await() => Deliver(await request, [completion], keep, tell);
    }

    static void Deliver<T>(
        AsyncResult<T> answer,
        List<TaskCompletionSource<AsyncResult<T>>> waiters,
        Action<T> keep,
        Action<T> tell
    )
    {
        // The order matters: stored first, so that waiters and listeners read the new values from
        // the properties, then the waiters, then the event. A failure reaches only the waiters.
        if (answer.Success)
            keep(answer.Result);
        waiters.ForEach(waiter => waiter.SetResult(answer));
        if (answer.Success)
            tell(answer.Result);
    }

    static async Task<AsyncResult<T>> Logged<T>(string what, Task<AsyncResult<T>> request)
    {
        var answer = await request;
        if (!answer.Success)
            Logger.Log(LogTag, $"{what} failed with code {answer.ErrorCode}: {answer.ErrorMessage}");
        return answer;
    }
}
