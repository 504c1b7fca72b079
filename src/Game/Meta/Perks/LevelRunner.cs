namespace Vendral.Game.Meta.Perks;

/// <summary>The component that makes an entity a lab or a global bonus.</summary>
public interface IPerkContainer
{
    string Id { get; }
    LevelRunner Runner { get; }
}

/// <summary>The component that says which level holds.</summary>
public interface IPerkLevel
{
    int CurrentLevel { get; }
}

/// <summary>Asks the triggers of one selected level and runs its rewards, for one entity.</summary>
public sealed class LevelRunner(Entity entity, IReadOnlyList<PerkLevel> levels)
{
    PerkLevel? current;
    int actionTaskIndex;

    /// <summary>How many rewards were begun in any run since the last cancel: each run starts at the first one again.</summary>
    int begun;

    /// <summary>All rewards of this run are done.</summary>
    public bool IsCompleted { get; private set; }

    IReadOnlyList<PerkReward> Rewards => current?.Rewards ?? [];

    /// <summary>Selects a level; one that it does not have selects none.</summary>
    public void PreTriggers(int level) => current = level >= 0 && level < levels.Count ? levels[level] : null;

    public void CreateActivationTriggers()
    {
        if (current != null)
            foreach (var trigger in current.Triggers)
                trigger.Create(entity, entity, entity.World);
    }

    public void ResetActivationTriggers() => current?.Triggers.Reset(entity, entity, entity.World);

    /// <summary>Whether a level is selected and all its triggers agree.</summary>
    public bool StartActivationTriggersProcess()
    {
        if (current == null)
            return false;
        foreach (var trigger in current.Triggers)
            if (trigger.Check(entity, entity, entity.World) != Blueprints.TriggerTaskResult.Success)
                return false;
        return true;
    }

    /// <summary>Prepares a run.</summary>
    public void PreExecute()
    {
        for (var i = 0; i < Rewards.Count; i++)
            Rewards[i].Reset(entity, entity, entity.World);
        (actionTaskIndex, IsCompleted) = (0, false);
    }

    /// <summary>Runs the rewards up to the first that needs another frame. The next call goes on with that one.</summary>
    public void StartExecuteActionProcess()
    {
        for (; actionTaskIndex < Rewards.Count; actionTaskIndex++)
        {
            begun = Math.Max(begun, actionTaskIndex + 1);
            if (!Rewards[actionTaskIndex].TryRun(entity, entity, entity.World))
                return;
        }
        IsCompleted = true;
    }

    /// <summary>Undoes the rewards, the last first, and selects no level.</summary>
    public void StartCancelProcess()
    {
        for (var i = Math.Min(begun, Rewards.Count) - 1; i >= 0; i--)
            Rewards[i].Cancel(entity, entity, entity.World);
        ResetActivationTriggers();
        (current, actionTaskIndex, begun, IsCompleted) = (null, 0, 0, false);
    }
}
