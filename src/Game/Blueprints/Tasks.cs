namespace Vendral.Game.Blueprints;

/// <summary>
/// A piece of behaviour of a skill: of the entity that owns it, the invoker, and of the skill's own entity. Each skill
/// has tasks of its own, so a task may remember things.
/// </summary>
public abstract class Task
{
    /// <summary>Runs before the task is used anew.</summary>
    public virtual void Reset(Entity invoker, Entity skill, World world) { }
}

/// <summary>Does something.</summary>
public abstract class ActionTask : Task
{
    /// <summary>True when done, so that the next action follows at once; false to be called again next frame.</summary>
    public abstract bool Execute(Entity invoker, Entity skill, World world);

    /// <summary>Undoes what is under way, also for actions that are done already or never began.</summary>
    public virtual void Cancel(Entity invoker, Entity skill, World world) { }
}

/// <summary>Says whether a chosen skill may begin now.</summary>
public abstract class ConditionTask : Task
{
    public abstract bool Check(Entity invoker, Entity skill, World world);
}

/// <summary>Says when a skill is ready.</summary>
public abstract class TriggerTask : Task
{
    /// <summary>Once, when the skill has been built.</summary>
    public virtual void Create(Entity invoker, Entity skill, World world) { }

    public abstract TriggerTaskResult Check(Entity invoker, Entity skill, World world);
}

public enum TriggerTaskResult
{
    Success = 0,

    /// <summary>Not now.</summary>
    Skip = 1,

    /// <summary>Not now, and all triggers of the skill begin again.</summary>
    Reset = 2,
}
