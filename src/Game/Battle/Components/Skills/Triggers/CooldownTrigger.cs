using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Time that must pass between two runs. Amounts and percentages on top make it shorter. The time runs on an entity of
/// its own.
/// </summary>
public struct CooldownTrigger : IChangeableByEffect, IReset<CooldownTrigger>
{
    Stat<CooldownRule> cooldown;
    float startPercent;
    Entity timerEntity;

    /// <summary>Seconds from one run to the next.</summary>
    public readonly float Value => cooldown.Value;
    public readonly bool TimerIsExist => timerEntity.Exists;
    public readonly float TimeLeft => timerEntity.Try<Timer>(out var timer) ? timer.TimeLeft : 0;

    /// <summary>1 when it has just begun, 0 when the time is over.</summary>
    public readonly float Percent => timerEntity.Try<Timer>(out var timer) ? timer.Percent : 0;
    public readonly bool IsCompleted => timerEntity.Try<Timer>(out var timer) && timer.IsCompleted;

    /// <param name="time">Seconds.</param>
    /// <param name="startPercent">How much of the first cooldown is over from the beginning.</param>
    public void Init(float time, float startPercent)
    {
        cooldown = new(time);
        this.startPercent = startPercent;
    }

    /// <summary>Begins to count, unless it does already.</summary>
    public void CreateTimer(Entity parent, EntityType entityType) =>
        parent.CreateTimer(
            ref timerEntity,
            entityType,
            Value,
            Value * (1 - startPercent / 100),
            entityType == EntityType.Battle
        );

    /// <summary>Takes over a new cooldown; what is left of the present one stays.</summary>
    public readonly void InitTimer()
    {
        if (TimerIsExist)
            timerEntity.Get<Timer>().Init(Value, TimeLeft, true);
    }

    public readonly void StartTimer() => SetTime(Value);

    public readonly void SetTime(float time)
    {
        if (TimerIsExist)
            timerEntity.Get<Timer>().SetTime(time);
    }

    public void StopTimer(bool destroyEntity)
    {
        if (!TimerIsExist)
            return;
        timerEntity.Get<Timer>().Complete();
        if (!destroyEntity)
            return;
        timerEntity.Tag<Destroy>();
        timerEntity = default;
    }

    public void ApplyEffect<T>(T data) => cooldown.ApplyEffect(data);

    public void RemoveEffect<T>(T data) => cooldown.RemoveEffect(data);

    static void IReset<CooldownTrigger>.Reset(ref CooldownTrigger trigger) => trigger.StopTimer(true);
}

public struct CooldownRule : IStatRule
{
    public static bool PercentsOfOrigin => true;
    public static int Sign => -1;
}

/// <summary>What the number of an upgrade means.</summary>
public enum UpgradeType
{
    /// <summary>Attacks per base cooldown.</summary>
    Attack = 0,

    /// <summary>The cooldown itself.</summary>
    Skill = 1,
}

/// <summary>Ready again and again, after a time that upgrades and buffs change.</summary>
public sealed class CooldownTriggerComponent : BaseCooldownTriggerComponent
{
    public UpgradeType Type { get; init; }

    public override float GetValue(float v) => Type == UpgradeType.Attack ? Time / v : v;
}

/// <summary>The same, where every upgrade is the cooldown itself.</summary>
[Kind("CooldownNotPercent")]
public sealed class CooldownTriggerNotPercentComponent : BaseCooldownTriggerComponent;

public abstract class BaseCooldownTriggerComponent : TriggerComponent<CooldownTriggerTask>, IComponent
{
    public float Time { get; init; }

    /// <summary>How much of the first cooldown is over from the beginning.</summary>
    public int StartPercent { get; init; }

    /// <summary>The cooldown that an upgrade's number means.</summary>
    public virtual float GetValue(float v) => v;

    public bool IsOn(Entity entity) => entity.Has<CooldownTrigger>();

    public void Apply(Entity entity, float value)
    {
        ref var cooldown = ref entity.Get<CooldownTrigger>();
        cooldown.ApplyEffect(new ExactData(GetValue(value)));
        cooldown.InitTimer();
    }

    public void Remove(Entity entity, float value)
    {
        ref var cooldown = ref entity.Get<CooldownTrigger>();
        cooldown.RemoveEffect(new ExactData(GetValue(value)));
        cooldown.InitTimer();
    }

    protected override CooldownTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Time), overrides.GetValue(this, StartPercent));
}

public sealed class CooldownTriggerTask(float time, float startPercent) : TriggerTask
{
    public override void Create(Entity invoker, Entity skill, World world)
    {
        ref var cooldown = ref skill.Get<CooldownTrigger>();
        cooldown.Init(time, startPercent);
        cooldown.CreateTimer(skill, EntityType.Battle);
    }

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        skill.Get<CooldownTrigger>().IsCompleted ? TriggerTaskResult.Success : TriggerTaskResult.Skip;

    public override void Reset(Entity invoker, Entity skill, World world) => skill.Get<CooldownTrigger>().StartTimer();
}
