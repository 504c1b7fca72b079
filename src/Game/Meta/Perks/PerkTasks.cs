using Vendral.Game.Blueprints;

namespace Vendral.Game.Meta.Perks;

// The entity of the lab or bonus is both the invoker and the skill of its tasks.

/// <param name="id">That of the component that made it. What it saves stands under it.</param>
public abstract class PerkCondition(string id) : ConditionTask
{
    public string Id => id;
}

public abstract class PerkReward(string id) : Blueprints.Task
{
    public string Id => id;

    /// <summary>False to be called again in the next frame. It also runs again when it is done, and must not add up.</summary>
    public abstract bool TryRun(Entity invoker, Entity skill, World world);

    public virtual void Cancel(Entity invoker, Entity skill, World world) { }
}

static class PerkConditions
{
    /// <summary>Asks in their order up to the first that fails: a timer behind a fee starts only when that is paid.</summary>
    public static bool AllHold<T>(this TasksContainer<T> conditions, Entity entity)
        where T : PerkCondition
    {
        conditions.Reset(entity, entity, entity.World);
        foreach (var condition in conditions)
            if (!condition.Check(entity, entity, entity.World))
                return false;
        return true;
    }

    /// <summary>Asks all of them.</summary>
    public static bool AnyHolds<T>(this TasksContainer<T> conditions, Entity entity)
        where T : PerkCondition
    {
        var holds = false;
        foreach (var condition in conditions)
            holds |= condition.Check(entity, entity, entity.World);
        return holds;
    }
}
