using System.Text.Json.Serialization;
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.Chronometer;

/// <summary>
/// Counts how long the game was played, in whole seconds, pauses and the time between two launches included. The time
/// of day comes from a server. The local one reads the computer's clock, which can be set: so absences are measured since
/// the computer started wherever that can be done, and hours that a clock shows again count once.
/// </summary>
public sealed class ChronometerFeature(ChronometerFeatureConfig config, IAppEvents appEvents)
    : SaveableFeature<ChronometerState>(FeatureDependencyType.Chronometer, "chrnmtr", "Chronometer Feature"),
        IAppPauseListener,
        IAppResumeListener
{
    /// <summary>More than a year comes from a clock that was wrong for one of the two.</summary>
    const long MostAbsence = 365 * DateUtils.SecondsInDay;

    readonly TimeModuleParams parameters = config.TimeModuleParams;
    readonly Subject<TickEventArgs> ticked = new();
    readonly Subject<ChronometerEventType> chronometerUpdated = new();
    AlertsFeature? alerts;
    bool started;
    long leastTotal;
    double timer;

    /// <summary>Up to which second since the computer started all has been counted.</summary>
    double counted;

    /// <summary><see cref="ClockStart"/> when the server was last asked.</summary>
    double clockStart;
    long serverTime;
    long spendedTime;
    Task<ChronometerEventType> validation = Task.FromResult(ChronometerEventType.InternalError);
    int validations;

    public int Priority => (int)AppEventPriority.Chronometer;

    /// <summary>A server's time was accepted and still holds.</summary>
    public bool IsValid { get; private set; }

    /// <summary>The game runs without a server, too. It does not say whether there is one.</summary>
    public bool IsOffline => parameters.WorkWithoutInternet;

    /// <summary>Unix seconds: the server's, or else the computer's.</summary>
    public long ActualTime =>
        IsValid ? serverTime + spendedTime : DateUtils.UnixTimestamp(Device.Clock.GetUtcNow().UtcDateTime);

    /// <summary>Seconds since the first launch.</summary>
    public long TotalTime => State.TotalTime;

    public long SessionTime => State.SessionTime;

    /// <summary>Seconds in which the game ran, in all sessions.</summary>
    public long OnlineTime => State.OldSessionsOnlineTime + State.SessionTime;

    public long AfterResumeTime { get; private set; }

    /// <summary>Unix seconds; 0 when the last save was made without a server's time.</summary>
    public long LastSaveTime => PLong.TryParse(State.LastSaveTime, out var time) ? time : 0;

    public long TimeFromLastSave => TimeAway(0);

    /// <summary>Once for each second that passed, or once for many after a pause or a late frame.</summary>
    public Observable<TickEventArgs> Ticked => ticked;

    public Observable<ChronometerEventType> ChronometerUpdated => chronometerUpdated;

    static long SinceBoot => (long)Loop.SinceBoot;

    /// <summary>What the computer's clock showed when the computer started. It changes only when the clock is set.</summary>
    static double ClockStart => Device.Clock.GetUtcNow().ToUnixTimeSeconds() - Loop.SinceBoot;

    /// <summary>No server in the network knows better than the computer's clock.</summary>
    static bool IsOwnClock => ServerSettings.Of("time").IsInside;

    /// <summary>The computer has run ever since the last save, so it knows how long that was, whatever its clock shows.</summary>
    bool IsMeasured => State.Boot != null && State.Boot == Loop.Boot && IsOwnClock;

    /// <summary>A digest will do: the save may go to a server, which the computer's own id does not concern.</summary>
    static string Computer => Security.GetMD5Hash(Loop.Computer, MD5Format.Lower)[..8];

    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        alerts = featureStorage.GetFeature<AlertsFeature>();
        if (!started)
        {
            started = true;
            appEvents.AddAppPauseListener(this);
            appEvents.AddAppResumeListener(this);
            counted = Loop.SinceBoot;
            // frames that come late, or not at all, make no second longer
            Loop.At(FrameStep.Update, () => Tick(Uncounted(), false));
        }
        var outcome = await Validate();
        return outcome is ChronometerEventType.Validated or ChronometerEventType.ValidatedOffline
            ? default
            : AsyncResult.Failure((long)outcome, $"{Name}: {outcome}");
    }

    /// <summary>Asks the server for the time. Who waits for an earlier question gets the answer to this one, too.</summary>
    public Task<ChronometerEventType> Validate() => validation = Validate(++validations);

    async Task<ChronometerEventType> Validate(int own)
    {
        IsValid = false;
        clockStart = ClockStart;
        var (outcome, time) = await ServerTime.Ask();
        if (own != validations)
            return await validation;
        IsValid = outcome == ChronometerEventType.Validated;
        serverTime = IsValid ? time + parameters.ServerTimeDelay : 0;
        (timer, spendedTime) = (0, 0);
        if (!IsValid && parameters.WorkWithoutInternet)
            outcome = ChronometerEventType.ValidatedOffline;
        chronometerUpdated.OnNext(outcome);
        return outcome;
    }

    /// <summary>
    /// No less was played, as another part of the save tells. Without that a damaged entry would let all timers wait until
    /// the time is reached again.
    /// </summary>
    public void CountFrom(long played)
    {
        leastTotal = played;
        State.TotalTime = Math.Max(TotalTime, leastTotal);
    }

    /// <summary>Lets the start go on. Who played for too long without a server has to reach it first.</summary>
    public async Task CheckOffline()
    {
        while (!IsValid && HasOfflineTimeExceeded)
        {
            Logger.Exception("ErrorAlert. TimeModule. Offline time exceeded.");
            await alerts.Needed().AskToRetry(desc: "VNGC_INIT_ERROR_CLOCK");
            await Validate();
        }
        if (IsValid)
            State.StartOfflineTime = TotalTime;
    }

    /// <summary>A new session begins; the time of the last one stays in <see cref="OnlineTime"/>.</summary>
    public void ResetSessionTime()
    {
        State.OldSessionsOnlineTime = OnlineTime;
        State.SessionTime = 0;
    }

    public void OnAppPaused() => Tick(Uncounted(), false);

    public void OnAppResumed()
    {
        AfterResumeTime = 0;
        var gap = Uncounted();
        if (gap < parameters.MaxOfflinePauseTime)
        {
            Tick(gap, true);
            return;
        }
        IsValid = false;
        serverTime = 0;
        chronometerUpdated.OnNext(ChronometerEventType.Invalidated);
        if (!parameters.WorkWithoutInternet)
            return;
        Tick(gap, true);
        Validate().Forget();
    }

    protected override void Saving()
    {
        State.StartOfflineTime ??= -1;
        State.LastSaveTime = IsValid ? new PLong(ActualTime).ToString() : ChronometerState.NoTime;
        State.LastSaveSinceBoot = SinceBoot;
        (State.Boot, State.Computer) = (Loop.Boot, Computer);
        if (IsValid)
            State.Origin ??= ActualTime - TotalTime;
    }

    protected override void Restored()
    {
        State.TotalTime = Math.Max(TotalTime, leastTotal);
        State.TotalTime += TimeAway(TakeRepeated());
        // an entry that is older than the limit begins to count now; an empty one is a new player's
        State.StartOfflineTime ??= TotalTime > 0 ? TotalTime : -1;
    }

    /// <param name="repeated">Seconds that the clock has shown before.</param>
    long TimeAway(long repeated)
    {
        long since = SinceBoot - State.LastSaveSinceBoot;
        if (IsMeasured)
            return Math.Max(0, since);
        // less than then: the computer was restarted since, and has at least run for so long
        var least =
            State.LastSaveSinceBoot == 0 || State.Computer is { } other && other != Computer ? 0
            : since < 0 ? SinceBoot
            : since;
        return !IsValid || LastSaveTime == 0
            ? least
            : Math.Clamp(ActualTime - LastSaveTime - repeated, Math.Min(least, MostAbsence), MostAbsence);
    }

    /// <summary>
    /// After a start with a clock that was set back: seconds that it shows for the second time, and that were counted at the
    /// first.
    /// </summary>
    long TakeRepeated()
    {
        if (!IsValid || LastSaveTime == 0 || IsMeasured || State.Origin is not { } origin)
            return 0;
        var (last, passed) = (LastSaveTime - TotalTime, ActualTime - LastSaveTime);
        var repeated = Math.Max(0, origin - last);
        // it does not return to where it was: that was wrong, and no timer should wait for it
        if (passed >= 0 && passed < repeated)
            State.Origin = last + (repeated = Math.Min(repeated, parameters.MaxTimeAhead));
        return repeated;
    }

    bool HasOfflineTimeExceeded =>
        parameters.MaxOfflineTime > 0
        && State.StartOfflineTime >= 0
        && TotalTime - State.StartOfflineTime >= parameters.MaxOfflineTime;

    double Uncounted()
    {
        var since = Loop.SinceBoot - counted;
        counted = Loop.SinceBoot;
        return Math.Max(0, since);
    }

    void Tick(double seconds, bool isOfflineTick)
    {
        timer += seconds;
        var whole = (long)timer;
        if (whole < 1)
            return;
        timer -= whole;
        spendedTime += whole;
        AfterResumeTime += whole;
        State.SessionTime += whole;
        State.TotalTime += whole;
        ticked.OnNext(new(whole, ActualTime, TotalTime, isOfflineTick));
        if (Math.Abs(ClockStart - clockStart) > TimeModule.ClockSlack && IsOwnClock)
            Validate().Forget();
    }
}

/// <param name="DeltaSeconds">Whole seconds that passed.</param>
/// <param name="OfflineTick">They passed while the game was paused.</param>
public readonly record struct TickEventArgs(long DeltaSeconds, long ActualTime, long TotalTime, bool OfflineTick);

/// <summary>What became of the server's time.</summary>
public enum ChronometerEventType
{
    InternalError,

    /// <summary>The game was away for too long to go on counting.</summary>
    Invalidated,
    Validated,
    ServerNotAvailable,
    ServerAnswerNotCorrect,

    /// <summary>There is none, and the game goes on without.</summary>
    ValidatedOffline,
}

public sealed class ChronometerState
{
    public const string NoTime = "NULL";

    [JsonPropertyName("ldsnsnntn")]
    public PLong OldSessionsOnlineTime { get; set; }

    [JsonPropertyName("ssntm")]
    public PLong SessionTime { get; set; }

    [JsonPropertyName("ltsvtm")]
    public string LastSaveTime { get; set; } = NoTime;

    [JsonPropertyName("ltsvtmsss")]
    public PLong LastSaveSinceBoot { get; set; }

    /// <summary>The computer's start that <see cref="LastSaveSinceBoot"/> counts from.</summary>
    [JsonPropertyName("bt"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? Boot { get; set; }

    /// <summary>Null in old saves.</summary>
    [JsonPropertyName("cmptr"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? Computer { get; set; }

    [JsonPropertyName("tt")]
    public PLong TotalTime { get; set; }

    /// <summary>The play time at the last start that knew the server's time; -1 before the first one.</summary>
    [JsonPropertyName("stofft")]
    public long? StartOfflineTime { get; set; }

    /// <summary>
    /// The server's time less the play time, from the first save on: with the play time it gives the moment up to which all
    /// has been counted.
    /// </summary>
    [JsonPropertyName("orgn"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? Origin { get; set; }
}

public sealed class ChronometerFeatureConfig : FeatureConfig
{
    public TimeModuleParams TimeModuleParams { get; init; } = new();

    public override Feature CreateFeature(IAppEvents appEvents) => new ChronometerFeature(this, appEvents);
}

/// <summary>All in seconds.</summary>
public sealed record TimeModuleParams
{
    /// <summary>A shorter pause leaves the server's time valid.</summary>
    public long MaxOfflinePauseTime { get; init; } = 120;

    /// <summary>Play time that is allowed without a server; 0 allows any.</summary>
    public long MaxOfflineTime { get; init; } = 172800;
    public bool WorkWithoutInternet { get; init; } = true;

    /// <summary>The most that is taken off absences, in which the computer was off, after a clock was set back for good.</summary>
    public long MaxTimeAhead { get; init; } = DateUtils.SecondsInDay;

    /// <summary>What the server's time is late when it arrives.</summary>
    public long ServerTimeDelay { get; init; } = 10;
}

public static class ChronometerFeatureExtensions
{
    /// <summary>Null when it is switched off.</summary>
    public static ChronometerFeature? Chronometer(this IFeatureStorage features) =>
        features.GetFeature<ChronometerFeature>();
}
