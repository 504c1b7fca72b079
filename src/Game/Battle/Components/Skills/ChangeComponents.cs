using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum ChangeOperation
{
    Create = 0,
    Delete = 1,
}

public sealed class ChangeOperationOverrideData : OverrideData<ChangeOperation>;

public enum ChangeTarget
{
    Targets = 0,
    Skill = 1,
}

public sealed class ChangeTargetOverrideData : OverrideData<ChangeTarget>;

/// <summary>Gives components to the selected targets or to the skill itself, or takes them away.</summary>
public sealed class ChangeComponentsAction : ActionComponent<ChangeComponentsTask>
{
    public ChangeOperation Operation { get; init; }
    public ChangeTarget Target { get; init; }
    public IReadOnlyList<EcsComponent> Components { get; init; } = [];

    protected override ChangeComponentsTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Operation), overrides.GetValue(this, Target), Components, overrides);
}

public sealed class ChangeComponentsTask(
    ChangeOperation operation,
    ChangeTarget changed,
    IReadOnlyList<EcsComponent> components,
    OverridesContainer? overrides
) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (changed == ChangeTarget.Skill)
            Change(skill);
        else
            foreach (var target in skill.Get<SelectedTargets>())
                Change(target);
        return true;
    }

    void Change(Entity entity)
    {
        foreach (var component in components)
            if (operation == ChangeOperation.Create)
                component.Create(entity, overrides);
            else if (operation == ChangeOperation.Delete)
                component.Del(entity);
    }
}
