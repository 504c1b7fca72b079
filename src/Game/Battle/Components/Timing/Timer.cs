namespace Vendral.Game.Battle.Components;

/// <summary>
/// A countdown. It does nothing by itself when it runs out; its owner asks. Timers of <see cref="BattleEntity"/> stand
/// still while no battle runs.
/// </summary>
public struct Timer : IReset<Timer>
{
    const float Shortest = 0.01f;

    float timeLeft;
    float totalTime;
    bool isPause;
    bool isScalable;
    float? timescale;

    public readonly float TimeLeft => timeLeft;
    public readonly float TotalTime => totalTime;

    /// <summary>1 when full, 0 when it has run out.</summary>
    public readonly float Percent => timeLeft / totalTime;
    public readonly bool IsCompleted => timeLeft <= 0;
    public readonly bool IsPaused => isPause;

    /// <summary>Whether it follows the speed of the battle.</summary>
    public readonly bool IsScalable => isScalable;
    public readonly float Timescale => timescale ?? 1;

    public void Init(float totalTime, float timeLeft, bool isScalable)
    {
        this.totalTime = Math.Max(totalTime, Shortest);
        this.timeLeft = timeLeft;
        this.isScalable = isScalable;
    }

    public void Tick(float dt) => TickWithoutTimescale(dt * Timescale);

    public void TickWithoutTimescale(float dt) => timeLeft = Math.Max(timeLeft - dt, 0);

    public void SetTime(float time) => timeLeft = time;

    public void Complete() => timeLeft = 0;

    public void SetPauseState(bool state) => isPause = state;

    public void SetScalableState(bool state) => isScalable = state;

    public void SetTimescale(float? rate) => timescale = rate;

    static void IReset<Timer>.Reset(ref Timer timer) => timer = new() { totalTime = Shortest, isScalable = true };
}

/// <summary>
/// Components that count time own an entity with the <see cref="Timer"/>. It dies with the entity for which they
/// count.
/// </summary>
public static class TimerExtensions
{
    /// <summary>Makes the timer's entity, unless there is one that lives.</summary>
    public static void CreateTimer(
        this Entity parent,
        ref Entity timer,
        EntityType type,
        float totalTime,
        float timeLeft,
        bool isScalable
    )
    {
        if (timer.Exists)
            return;
        timer = parent.World.CreateEntity(type);
        parent.Get<RelatedEntities>().Add(timer);
        timer.Get<Timer>().Init(totalTime, timeLeft, isScalable);
    }
}
