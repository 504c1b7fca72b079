using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

public enum ChangeStatType
{
    Add = 0,
    Subtract = 1,
}

static class ChangeStatTypes
{
    /// <summary>0 for a type that is not known: it changes nothing.</summary>
    public static int Sign(this ChangeStatType type) =>
        type switch
        {
            ChangeStatType.Add => 1,
            ChangeStatType.Subtract => -1,
            _ => 0,
        };
}

public sealed class ChangeStatTypeOverrideData : OverrideData<ChangeStatType>;

/// <summary>Heals or hurts the selected targets by the power of the skill, or of its owner where it has none.</summary>
public sealed class ChangeHealthAction : ActionComponent<ChangeHealthTask>
{
    public ChangeStatType ChangeStatType { get; init; }

    /// <summary>The look of the number that rises; the empty key stands for that of plain damage.</summary>
    public DamageInfoKey? DamageInfoKey { get; init; } = new();
    public bool ShowValue { get; init; }

    protected override ChangeHealthTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, ChangeStatType),
            overrides.GetValue(this, DamageInfoKey),
            overrides.GetValue(this, ShowValue)
        );
}

public sealed class ChangeHealthTask(ChangeStatType changeStatType, DamageInfoKey? damageInfoKey, bool showValue)
    : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (changeStatType.Sign() is not (not 0 and var sign))
            return true;
        var source = skill.Has<Power>() ? skill : invoker;
        var power = source.Get<Power>().Value;
        source.Get<ActiveEffects>().MarkAsUsed<Power>();
        var change = sign * power - GetRangeBuff(invoker, world);

        ref var request = ref skill.Get<CreateChangeHealth>();
        request.Init(skill.Get<DamageTypeInfo>().Type, skill.Get<Skill>().Blueprint.Id);
        foreach (var target in skill.Get<SelectedTargets>())
            request.Add(target, change, damageInfoKey, showValue);
        return true;
    }

    /// <summary>Shots from far away hit harder by what their side's modifiers give.</summary>
    static float GetRangeBuff(Entity invoker, World world) =>
        invoker.Try<ParentSkill>(out var parent) && parent.Skill.Exists
            ? world.GetRangeBuff(parent.Skill.Get<Range>(), invoker.Has<PlayerTag>())
            : 0;
}

/// <summary>Heals or hurts the selected targets by a part of their own full health.</summary>
public sealed class ChangeHealthPercentageAction : ActionComponent<ChangeHealthPercentageTask>
{
    public ChangeStatType ChangeStatType { get; init; }
    public int Percentage { get; init; }

    protected override ChangeHealthPercentageTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, ChangeStatType), overrides.GetValue(this, Percentage));
}

public sealed class ChangeHealthPercentageTask(ChangeStatType changeStatType, int percentage) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (changeStatType.Sign() is not (not 0 and var sign))
            return true;
        var part = sign * percentage / 100f;
        ref var request = ref skill.Get<CreateChangeHealth>();
        request.Init(skill.Get<DamageTypeInfo>().Type, skill.Get<Skill>().Blueprint.Id);
        foreach (var target in skill.Get<SelectedTargets>())
            request.Add(target, part * target.Get<Health>().TotalValue);
        return true;
    }
}
