using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// What heroes do for a castle as long as they live.

public abstract class CastleBuffTask<TMarker> : BuffEffectTask<TMarker>
    where TMarker : struct
{
    protected override bool IsAura => true;

    protected override bool IsFor(Entity target) => target.Has<CastleTag>();
}

public struct CrossbowmanBuffTag;

public sealed class BuffRangeBaseAttackCastleEffectComponent
    : PropertyBuffEffectComponent<BuffRangeBaseAttackCastleEffectTask, CrossbowmanBuffTag>;

public sealed class BuffRangeBaseAttackCastleEffectTask : CastleBuffTask<CrossbowmanBuffTag>
{
    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        if (target.Try<Skills>(out var skills))
            Change<Range>(skills.BaseSkill, buff, isOn);
    }
}

public struct EngineerBuffTag;

/// <summary>The castle mends itself faster.</summary>
[Kind("BuffRegenerationCastle")]
public sealed class BuffRegenerationCastleComponent
    : PropertyBuffEffectComponent<BuffRegenerationCastleEffectTask, EngineerBuffTag>;

public sealed class BuffRegenerationCastleEffectTask : CastleBuffTask<EngineerBuffTag>
{
    protected override bool Suits(Entity target, PercentData buff) => FindRegeneration(target).Exists;

    protected override void Change(Entity target, PercentData buff, bool isOn) =>
        Change<Power>(FindRegeneration(target), buff, isOn);

    static Entity FindRegeneration(Entity castle)
    {
        if (castle.Try<Skills>(out var skills))
            foreach (var skill in skills.PassiveSkills())
                if (skill.Try<Skill>(out var model) && model.Blueprint.Title == "Regeneration")
                    return skill;
        return default;
    }
}

public sealed class ReturnDamageBuffEffectComponent : EffectComponent<ReturnDamageBuffEffectTask>
{
    protected override ReturnDamageBuffEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ReturnDamageBuffEffectTask : CastleBuffTask<ReturnDamageBuff>
{
    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        if (isOn)
            target.Set(new ReturnDamageBuff(buff.Value));
    }
}

/// <summary>Attackers get this share of their blows back, as a fraction.</summary>
public readonly record struct ReturnDamageBuff(float PercentReturn);

public struct ReduceTimeSpawnBuff;

/// <summary>Fallen heroes of the castle come back sooner.</summary>
public sealed class ReduceSpawnTimeEffectComponent : EffectComponent<ReduceSpawnTimeEffectTask>
{
    protected override ReduceSpawnTimeEffectTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ReduceSpawnTimeEffectTask : CastleBuffTask<ReduceTimeSpawnBuff>
{
    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        if (!target.Has<TimeSpawnHero>())
            return;
        ref var time = ref target.Get<TimeSpawnHero>();
        time.Value += buff.GetValue(time.OriginValue) * (isOn ? -1 : 1);
    }
}
