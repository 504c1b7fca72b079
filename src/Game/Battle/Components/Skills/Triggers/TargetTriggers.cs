using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>While the skill has so many targets.</summary>
public sealed class HasTargetsTriggerComponent : TriggerComponent<HasTargetsTriggerTask>
{
    public int MinimumCount { get; init; } = 1;

    protected override HasTargetsTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, MinimumCount));
}

public sealed class HasTargetsTriggerTask(int minimumCount) : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        skill.Get<Targets>().Count >= minimumCount ? TriggerTaskResult.Success : TriggerTaskResult.Skip;
}

/// <summary>When the player has cast the skill.</summary>
public sealed class ManualActivationTriggerComponent : TriggerComponent<ManualActivationTriggerTask>
{
    protected override ManualActivationTriggerTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ManualActivationTriggerTask : TriggerTask
{
    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        skill.Has<ManualActivation>() ? TriggerTaskResult.Success : TriggerTaskResult.Skip;
}

/// <summary>When the skill has seen targets that it never saw before; its actions get those.</summary>
public sealed class HasNewTargetsTriggerComponent : TriggerComponent<HasNewTargetsTriggerTask>
{
    protected override HasNewTargetsTriggerTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class HasNewTargetsTriggerTask : TriggerTask
{
    public override void Create(Entity invoker, Entity skill, World world) => skill.Get<NewTargets>();

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (!skill.Has<NewTargets>() || !skill.Get<NewTargets>().Any())
            return TriggerTaskResult.Skip;
        skill.Get<NewTargets>().AttachBuffer(skill);
        return TriggerTaskResult.Success;
    }
}
