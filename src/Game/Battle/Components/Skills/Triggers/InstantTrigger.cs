using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Once in the life of the skill.</summary>
public sealed class InstantTriggerComponent : TriggerComponent<InstantTriggerTask>
{
    protected override InstantTriggerTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class InstantTriggerTask : TriggerTask
{
    bool triggered;

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (triggered)
            return TriggerTaskResult.Skip;
        triggered = true;
        return TriggerTaskResult.Success;
    }
}
