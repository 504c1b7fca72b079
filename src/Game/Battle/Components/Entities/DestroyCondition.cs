using Vendral.Game.Battle.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>When a projectile, or what a skill made, is to go.</summary>
public struct DestroyCondition
{
    ConditionTasksContainer? tasks;

    public void Init(ConditionTasksContainer tasks) => this.tasks = tasks;

    /// <summary>
    /// True when all conditions hold, or when those are gone at whom it was fired. What looks for targets itself waits
    /// for others.
    /// </summary>
    public readonly bool StartProcess(Entity invoker, Entity skill, World world)
    {
        if (!skill.Has<FindTarget>() && skill.Get<Targets>().Any() && skill.Get<Targets>().GetTarget() == default)
            return true;
        foreach (var task in tasks!)
            if (!task.Check(invoker, skill, world))
                return false;
        return true;
    }
}
