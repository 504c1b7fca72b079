using System.Runtime.InteropServices;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>By a chance, when the invoker was hurt in this frame. A roll that fails begins all triggers anew.</summary>
public sealed class TakenDamageTriggerComponent : TriggerComponent<TakenDamageTriggerTask>
{
    public float Chance { get; init; }

    protected override TakenDamageTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Chance));
}

public sealed class TakenDamageTriggerTask(Chance chance) : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Try<HealthChanged>(out var changed) || !changed.HasDamage)
            return TriggerTaskResult.Skip;
        invoker.Get<TakenDamageTargets>().Init(changed);
        return chance.Check ? TriggerTaskResult.Success : TriggerTaskResult.Reset;
    }
}

/// <summary>Who hurt the entity when it was last asked, in their order, one as often as he did.</summary>
public struct TakenDamageTargets : IReset<TakenDamageTargets>
{
    List<Entity>? targets;

    public readonly ReadOnlySpan<Entity> All => CollectionsMarshal.AsSpan(targets);

    public void Init(in HealthChanged changed)
    {
        targets ??= Array.Empty<Entity>().ToListPool();
        targets.Clear();
        foreach (var change in changed.All)
            if (change.Delta < 0)
                targets.Add(change.Other);
    }

    static void IReset<TakenDamageTargets>.Reset(ref TakenDamageTargets taken) => taken.targets.ReleaseListPool();
}

/// <summary>By a chance, when another skill of the invoker hurt somebody in this frame.</summary>
public sealed class DealingDamageTriggerComponent : TriggerComponent<DealingDamageTriggerTask>
{
    /// <summary>Base or ultimate.</summary>
    public SkillType SkillType { get; init; }
    public float Chance { get; init; }

    protected override DealingDamageTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, SkillType), overrides.GetValue(this, Chance));
}

public sealed class DealingDamageTriggerTask(SkillType skillType, Chance chance) : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        ref var skills = ref invoker.Get<Skills>();
        var watched = skillType switch
        {
            SkillType.Base => skills.BaseSkill,
            SkillType.Ultimate => skills.UltimateSkill,
            _ => throw new InvalidOperationException(
                $"Dealing Damage Trigger отслеживает только {SkillType.Base} || {SkillType.Ultimate}"
            ),
        };
        if (!watched.Try<HealthChangeInvoker>(out var changes) || !changes.HasDamage)
            return TriggerTaskResult.Skip;
        return chance.Check ? TriggerTaskResult.Success : TriggerTaskResult.Reset;
    }
}
