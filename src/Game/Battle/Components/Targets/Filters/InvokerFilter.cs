/*
 * Compares each target with the invoker of the skill, keeping either that one entity or all but
 * it, as the type settled at the task's creation says.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum InvokerFilterType
{
    OnlyInvoker = 0,
    ExcludeInvoker = 1,
}

public sealed class InvokerFilterTypeOverrideData : OverrideData<InvokerFilterType>;

/// <summary>The invoker itself, or anybody else.</summary>
public sealed class InvokerFilter : TargetFilter<InvokerFilterTask>
{
    public InvokerFilterType FilterType { get; init; }

    protected override InvokerFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, FilterType));
}

public sealed class InvokerFilterTask(InvokerFilterType filterType) : TargetFilterTask
{
    /// <summary>
    /// The answer differs between two invokers of one side and lane, so Shared stays None and each
    /// skill asks for itself.
    /// </summary>
    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        filterType switch
        {
            InvokerFilterType.OnlyInvoker => target == invoker,
            InvokerFilterType.ExcludeInvoker => target != invoker,
            _ => throw new NotImplementedException($"{filterType}"),
        };
}
