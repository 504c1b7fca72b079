using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Utils;

/// <summary>Runs in play time, which goes on while the program is closed. All times are seconds.</summary>
public class Timer(double startTime, double endTime, Action? onElapsed = null)
{
    const double EarliestEnd = .1;

    double endTime = Math.Max(EarliestEnd, endTime);

    /// <summary>From now on.</summary>
    public Timer(double delay, Action? onElapsed)
        : this(TimeModule.TotalTime, TimeModule.TotalTime + delay, onElapsed) { }

    public bool Stopped { get; private set; }

    /// <summary>Whole seconds that are left.</summary>
    public long TimerValue => (long)Math.Max(0, endTime - TimeModule.TotalTime);

    /// <summary>Whole seconds that have passed.</summary>
    public long CountdownValue => (long)Math.Max(0, TimeModule.TotalTime - startTime);

    /// <summary>The share that is left.</summary>
    public float NormalizedProgress =>
        TimeModule.TotalTime >= endTime
            ? 0
            : (float)Math.Clamp(1 - (TimeModule.TotalTime - startTime) / (endTime - startTime), 0, 1);

    /// <summary>Answers whether it ended with this call.</summary>
    public virtual bool Tick()
    {
        if (Stopped || TimeModule.TotalTime < endTime)
            return false;
        Stopped = true;
        onElapsed?.Invoke();
        return true;
    }

    /// <summary>Moves its end to this play time.</summary>
    public void SetTime(double time) => endTime = Math.Max(EarliestEnd, time);

    public void AddTime(double seconds) => SetTime(endTime + seconds);

    /// <summary>Lets the next <see cref="Tick"/> end it.</summary>
    public void Complete() => endTime = TimeModule.TotalTime;

    public void Stop() => Stopped = true;
}
