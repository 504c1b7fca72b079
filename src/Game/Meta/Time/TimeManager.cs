using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Time;

/// <summary>The game's time: of frames, of the player, of the server, and how fast the battle runs.</summary>
public interface ITimeManager
{
    /// <summary>Seconds of each frame, whatever the time scale.</summary>
    Observable<float> OnTick { get; }

    /// <summary>Seconds of each frame at the time scale, right after <see cref="OnTick"/>.</summary>
    Observable<float> OnScaledTick { get; }
    Observable<float> OnTimeScaleChanged { get; }
    Observable<float> OnFixedTick { get; }

    /// <summary>Whole seconds of a pause, once it is over.</summary>
    Observable<long> OnAppPauseTick { get; }

    /// <summary>
    /// The seconds by which <see cref="TotalTime"/> grows. Those of a pause come before anything else happens after it, so
    /// that what begins then loses none of its own time.
    /// </summary>
    Observable<long> OnPlayTime { get; }
    float DeltaTime { get; }

    /// <summary>0 while the battle stands still.</summary>
    float ScaledDeltaTime { get; }
    float FixedDeltaTime { get; }

    /// <summary>Seconds of all pauses since the start.</summary>
    long AppPauseAppTime { get; }
    float TimeScale { get; }

    /// <summary>Seconds that the player was away before this start.</summary>
    long OfflineTime { get; }

    /// <summary>Unix seconds of the server.</summary>
    long ActualTime { get; }

    /// <summary>Seconds since the first launch.</summary>
    long TotalTime { get; }

    void SetTimeScale(float timeScale);

    /// <summary>Holds in place of the other until it is reset. 0 stops time, less than 0 resets.</summary>
    void SetCustomTimeScale(float timeScale);

    void ResetCustomTimeScale();

    /// <param name="delta">Seconds at the time scale.</param>
    void Tick(float delta);
}

public sealed class TimeManager : ITimeManager, IAppResumeListener
{
    readonly ChronometerFeature chronometer;
    readonly TimeState timeState;
    readonly Subject<float> onTick = new();
    readonly Subject<float> onScaledTick = new();
    readonly Subject<float> onTimeScaleChanged = new();
    readonly Subject<float> onFixedTick = new();
    readonly Subject<long> onAppPauseTick = new();
    float timeScale = 1;
    float? customTimeScale;
    bool afterPause;
    long totalTimeCache;

    public TimeManager(ChronometerFeature chronometer, IAppEvents appEvents, TimeState timeState)
    {
        this.chronometer = chronometer;
        this.timeState = timeState;
        appEvents.AddAppResumeListener(this);
        DI.Add<ITimeManager>(this, "core");
    }

    public int Priority => (int)AppEventPriority.LocalNotification;
    public Observable<float> OnTick => onTick;
    public Observable<float> OnScaledTick => onScaledTick;
    public Observable<float> OnTimeScaleChanged => onTimeScaleChanged;
    public Observable<float> OnFixedTick => onFixedTick;
    public Observable<long> OnAppPauseTick => onAppPauseTick;
    public Observable<long> OnPlayTime => chronometer.Ticked.Select(tick => tick.DeltaSeconds);
    public float DeltaTime { get; private set; }
    public float ScaledDeltaTime { get; private set; }
    public float FixedDeltaTime { get; private set; }
    public long AppPauseAppTime { get; private set; }
    public float TimeScale => customTimeScale ?? timeScale;
    public long OfflineTime => timeState.OfflineTime;
    public long ActualTime => chronometer.ActualTime;
    public long TotalTime => chronometer.TotalTime;

    public void SetTimeScale(float timeScale)
    {
        this.timeScale = timeScale;
        UpdateTimeScale();
    }

    public void SetCustomTimeScale(float timeScale)
    {
        customTimeScale = timeScale < 0 ? null : timeScale;
        UpdateTimeScale();
    }

    public void ResetCustomTimeScale() => SetCustomTimeScale(-1);

    public void Tick(float delta)
    {
        DeltaTime = Loop.Real.Delta;
        ScaledDeltaTime = delta;
        onTick.OnNext(DeltaTime);
        onScaledTick.OnNext(ScaledDeltaTime);
    }

    public void FixedTick()
    {
        FixedDeltaTime = Loop.Step;
        onFixedTick.OnNext(FixedDeltaTime);
    }

    /// <summary>Measures a pause from the last fixed step before it to the first one after it.</summary>
    public void PauseTimeTick()
    {
        if (afterPause)
        {
            afterPause = false;
            var pause = TotalTime - totalTimeCache;
            AppPauseAppTime += pause;
            onAppPauseTick.OnNext(pause);
            DebugUtils.LogMsg(this, $"AppPauseAppTime: {AppPauseAppTime}");
        }
        if (!afterPause)
            totalTimeCache = TotalTime;
    }

    /// <summary>Lets the timers that count without the player make up for his absence.</summary>
    public void OfflineTick(World world) => world.CreateEntity(EntityType.Battle).Set(new OfflineTick(OfflineTime));

    public void OnAppResumed() => afterPause = true;

    void UpdateTimeScale()
    {
        Loop.TimeScale = TimeScale;
        onTimeScaleChanged.OnNext(TimeScale);
    }
}
