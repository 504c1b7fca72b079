namespace Vendral.Game.Battle.Components;

/// <summary>
/// A countdown. It does nothing by itself when it runs out; its owner asks. Timers of <see cref="BattleEntity"/> stand
/// still while no battle runs.
/// </summary>
public struct Timer : IReset<Timer>
{
    const float Shortest = 0.01f;

    float? timescale;

    public float TimeLeft { get; private set; }
    public float TotalTime { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>Whether it follows the speed of the battle.</summary>
    public bool IsScalable { get; private set; }

    /// <summary>1 when full, 0 when it has run out.</summary>
    public readonly float Percent => TimeLeft / TotalTime;
    public readonly bool IsCompleted => TimeLeft <= 0;
    public readonly float Timescale => timescale ?? 1;

    public void Init(float totalTime, float timeLeft, bool isScalable) =>
        (TotalTime, TimeLeft, IsScalable) = (Math.Max(totalTime, Shortest), timeLeft, isScalable);

    public void Tick(float dt) => TickWithoutTimescale(dt * Timescale);

    public void TickWithoutTimescale(float dt) => TimeLeft = Math.Max(TimeLeft - dt, 0);

    public void SetTime(float time) => TimeLeft = time;

    public void Complete() => TimeLeft = 0;

    public void SetPauseState(bool state) => IsPaused = state;

    public void SetScalableState(bool state) => IsScalable = state;

    public void SetTimescale(float? rate) => timescale = rate;

    static void IReset<Timer>.Reset(ref Timer timer) => timer = new() { TotalTime = Shortest, IsScalable = true };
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
