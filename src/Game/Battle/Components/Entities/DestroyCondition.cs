using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>When a projectile, or what a skill made, is to go.</summary>
public struct DestroyCondition
{
    ConditionTasksContainer? tasks;

    public void Init(ConditionTasksContainer tasks) => this.tasks = tasks;

    /// <summary>True when all conditions hold, or when it has no target. Only what circles waits for one.</summary>
    public readonly bool StartProcess(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Has<SkillProjectile>() && skill.Get<Targets>().GetTarget() == default)
            return true;
        foreach (var task in tasks!)
            if (!task.Check(invoker, skill, world))
                return false;
        return true;
    }
}
