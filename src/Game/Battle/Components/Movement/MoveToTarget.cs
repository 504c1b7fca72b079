using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Walks up to the target.</summary>
public sealed class MoveToTargetAction : ActionComponent<MoveToTargetTask>
{
    protected override MoveToTargetTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class MoveToTargetTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var target = skill.Get<Targets>().GetTarget();
        if (!target.Exists || !invoker.Has<UnitController>())
        {
            skill.WithdrawMove();
            return false;
        }
        skill.PublishApproach(invoker, target, target.Get<Position>());
        return true;
    }
}
