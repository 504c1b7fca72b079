/*
 * Tells targets apart by the damage type of their base skill: the component settles the wanted
 * type, overrides included, when it creates the task, which then compares it with each target.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Those whose own attack is physical, or those whose attack is not.</summary>
public sealed class DamageTypeFilter : TargetFilter<DamageTypeFilterTask>
{
    public DamageType DamageType { get; init; }

    protected override DamageTypeFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, DamageType));
}

public sealed class DamageTypeFilterTask(DamageType damageType) : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker)
    {
        // Without a base skill a target fails for both types, so Magic is not the plain opposite
        // of Physical.
        if (!target.Try<Skills>(out var skills) || !skills.BaseSkill.Exists)
            return false;
        // Any type other than Physical counts as magic.
        var isPhysical = skills.BaseSkill.Get<DamageTypeInfo>().Type == DamageType.Physical;
        return damageType switch
        {
            DamageType.Physical => isPhysical,
            DamageType.Magic => !isPhysical,
            _ => throw new NotImplementedException($"{damageType}"),
        };
    }
}
