using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum DispelTargetEffectType
{
    Buff = 0,
    Debuff = 1,
}

public sealed class DispelTargetEffectTypeOverrideData : OverrideData<DispelTargetEffectType>;

public enum EffectCountType
{
    Count = 0,
    All = 1,
}

public sealed class EffectCountTypeOverrideData : OverrideData<EffectCountType>;

/// <summary>Ends good or bad effects of the selected targets, the oldest first.</summary>
public sealed class DispelEffectsAction : ActionComponent<DispelEffectsTask>
{
    public DispelTargetEffectType TargetType { get; init; }
    public EffectCountType CountType { get; init; }

    /// <summary>Of each target; below 1 it is all.</summary>
    public int Count { get; init; } = 1;

    protected override DispelEffectsTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, TargetType), overrides.GetValue(this, CountType), overrides.GetValue(this, Count));
}

public sealed class DispelEffectsTask(DispelTargetEffectType effectType, EffectCountType countType, int count)
    : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        foreach (var target in skill.Get<SelectedTargets>())
        {
            if (!target.Try<ActiveEffects>(out var active))
                continue;
            var left = countType == EffectCountType.All || count < 1 ? int.MaxValue : count;
            for (var i = 0; i < active.Effects.Count && left > 0; i++)
            {
                var effect = active.Effects[i];
                if (effectType == DispelTargetEffectType.Buff ? !effect.Has<BuffTag>() : !effect.Has<DebuffTag>())
                    continue;
                effect.Tag<DispelEffectTag>();
                left--;
            }
        }
        return true;
    }
}
