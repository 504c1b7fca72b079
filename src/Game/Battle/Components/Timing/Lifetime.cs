using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>How long a unit lives if nobody kills it. Until its timer is created, it is over.</summary>
public struct Lifetime(float duration)
{
    Entity timerEntity;

    /// <summary>Seconds.</summary>
    public readonly float Duration => duration;
    public readonly bool Alive => timerEntity.Try<Timer>(out var timer) && !timer.IsCompleted;
    public readonly bool TimerIsExist => timerEntity.Exists;
    public readonly float TimeLeft => timerEntity.Try<Timer>(out var timer) ? timer.TimeLeft : 0;

    public void CreateTimer(Entity parent) =>
        parent.CreateTimer(ref timerEntity, EntityType.Battle, duration, duration, true);
}

public sealed class LifetimeComponent : EcsComponent<Lifetime>
{
    public float Duration { get; init; }

    protected override Lifetime GetComponent(Entity entity, OverridesContainer? overrides)
    {
        var lifetime = new Lifetime(overrides.GetValue(this, Duration));
        lifetime.CreateTimer(entity);
        return lifetime;
    }
}
