namespace Vendral.Toolkit.App;

/// <summary>Counts down by the steps it is given, then pauses and tells that it is done.</summary>
public sealed class SimpleTimer(float totalTime, float timeLeft)
{
    readonly Subject onComplete = new();
    float totalTime = totalTime;
    float? timescale;

    public SimpleTimer(float totalTime)
        : this(totalTime, totalTime) { }

    public float TimeLeft { get; private set; } = timeLeft;
    public bool IsPaused { get; private set; }

    /// <summary>Kept for whoever ticks it; the timer itself does not ask.</summary>
    public bool IsScalable { get; private set; }

    public float Timescale => timescale ?? 1;

    /// <summary>The share of the time that is left.</summary>
    public float Percent => TimeLeft / totalTime;

    public bool IsCompleted => TimeLeft <= 0;

    public void SetTotalTime(float time)
    {
        totalTime = time;
        SetTimeLeft(TimeLeft);
    }

    public void SetTimeLeft(float time)
    {
        IsPaused = false;
        TimeLeft = Math.Min(time, totalTime);
    }

    public void Restart() => SetTimeLeft(totalTime);

    public void SetPauseState(bool state) => IsPaused = state;

    public void SetScalableState(bool state) => IsScalable = state;

    public void SetTimescale(float? scale) => timescale = scale;

    public void Tick(float dt) => TickWithoutTimescale(Timescale * dt);

    public void TickWithoutTimescale(float dt)
    {
        if (IsPaused)
            return;
        TimeLeft = Math.Max(TimeLeft - dt, 0);
        if (TimeLeft < 1e-6f)
            Complete();
    }

    public void Complete()
    {
        TimeLeft = 0;
        IsPaused = true;
        onComplete.OnNext();
    }

    public IDisposable SubscribeToComplete(Action callback) => onComplete.Subscribe(callback);
}
