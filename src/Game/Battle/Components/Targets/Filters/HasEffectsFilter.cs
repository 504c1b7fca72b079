/*
 * Looks through the active effects of a target for a tag that the filter type picks; the type is
 * settled once, when the component creates its task.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum HasEffectFilterType
{
    Buff = 0,
    Debuff = 1,
}

public sealed class HasEffectFilterTypeOverrideData : OverrideData<HasEffectFilterType>;

/// <summary>Those on whom a good effect acts, or a bad one.</summary>
public sealed class HasEffectsFilter : TargetFilter<HasEffectsFilterTask>
{
    public HasEffectFilterType FilterType { get; init; }

    protected override HasEffectsFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, FilterType));
}

public sealed class HasEffectsFilterTask(HasEffectFilterType filterType) : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker)
    {
        // A target that cannot have effects fails for both types, just like one whose list is
        // empty.
        if (!target.Try<ActiveEffects>(out var effects))
            return false;
        // One match is enough, so a target with a buff and a debuff passes either filter, while
        // effects with neither tag are passed over.
        foreach (var effect in effects.Effects)
            if (
                filterType switch
                {
                    HasEffectFilterType.Buff => effect.Has<BuffTag>(),
                    HasEffectFilterType.Debuff => effect.Has<DebuffTag>(),
                    _ => throw new NotImplementedException($"{filterType}"),
                }
            )
                return true;
        return false;
    }
}
