using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// Effects that take away what a target can do.

/// <summary>Silences the target's skills, but for hidden ones.</summary>
public sealed class MuteEffectComponent : EffectComponent<MuteEffectTask>
{
    protected override MuteEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class MuteEffectTask : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (!target.Try<Skills>(out var skills))
            return true;
        foreach (var muted in skills)
        {
            if (muted.Get<Skill>().Type is not (SkillType.Base or SkillType.Ultimate or SkillType.Passive))
                continue;
            if (!Resist(target, effectEntity))
                muted.Get<ActiveEffectSources>().AddEffectSource<MutedTag>(effectEntity, muted);
        }
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (!target.Try<Skills>(out var skills))
            return;
        foreach (var muted in skills)
            if (muted.Has<ActiveEffectSources>())
                muted.Get<ActiveEffectSources>().RevokeEffectSource<MutedTag>(effectEntity, muted);
    }

    /// <summary>Shortens the effect for each skill that it reaches. True when nothing is left of it.</summary>
    static bool Resist(Entity target, Entity effectEntity)
    {
        if (!target.Try<MuteResist>(out var resist) || !effectEntity.Has<Timer>())
            return false;
        ref var timer = ref effectEntity.Get<Timer>();
        timer.SetTime(timer.TimeLeft * (1 - resist.Percent));
        return timer.IsCompleted;
    }
}

/// <summary>Shortens mutes by this part, as a fraction.</summary>
public readonly record struct MuteResist(float Percent);

public sealed class MuteResistComponent : EcsComponent<MuteResist>
{
    public float Percent { get; init; }

    protected override MuteResist GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Percent));
}

/// <summary>The target walks nowhere. It still strikes who comes near.</summary>
public sealed class SleepingEffectComponent : EffectComponent<SleepingEffectTask>
{
    protected override SleepingEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class SleepingEffectTask : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        target.Get<ActiveEffectSources>().AddEffectSource<SleepingTag>(effectEntity, target);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Exists)
            target.Get<ActiveEffectSources>().RevokeEffectSource<SleepingTag>(effectEntity, target);
    }
}

public struct SleepingTag;

/// <summary>The target fights for the other side.</summary>
public sealed class SwitchSidesEffectComponent : EffectComponent<SwitchSidesEffectTask>
{
    protected override SwitchSidesEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class SwitchSidesEffectTask : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Has<SwitchedSides>())
            return true;
        SwitchSidesForTarget(target);
        target.Set(new SwitchedSides(effectEntity));
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (!target.Try<SwitchedSides>(out var switched) || switched.Effect != effectEntity)
            return;
        SwitchSidesForTarget(target);
        target.Remove<SwitchedSides>();
    }

    static void SwitchSidesForTarget(Entity target)
    {
        if (target.Has<AITag>())
        {
            target.Remove<AITag>();
            target.Tag<PlayerTag>();
        }
        else
        {
            target.Remove<PlayerTag>();
            target.Tag<AITag>();
        }
    }
}

/// <summary>The effect that made the unit change sides.</summary>
public readonly record struct SwitchedSides(Entity Effect);
