using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>An action whose number upgrades of its skill replace.</summary>
public abstract class UpgradableAction<TTask> : ActionComponent<TTask>, IComponent
    where TTask : UpgradableTask
{
    public bool IsOn(Entity entity) => entity.Try<Skill>(out var skill) && skill.GetTaskFromExecute<TTask>() != null;

    public void Apply(Entity entity, float value)
    {
        if (entity.Try<Skill>(out var skill))
            skill.ApplyActionExecuteEffect(typeof(TTask), new ExactDataEntity(entity, value));
    }

    public void Remove(Entity entity, float value)
    {
        if (entity.Try<Skill>(out var skill))
            skill.RemoveActionExecuteEffect(typeof(TTask), new ExactDataEntity(entity, value));
    }
}

public abstract class UpgradableTask(float originalValue) : ActionTask, IChangeableByEffect
{
    float? upgradeValue;

    /// <summary>That of the upgrade, or else the authored one.</summary>
    public float Value => upgradeValue ?? originalValue;

    /// <summary>The same for what is counted.</summary>
    protected int Count => (int)MathF.Round(Value);

    public void ApplyEffect<T>(T data)
    {
        if (data is not ExactDataEntity upgrade)
        {
            DebugUtils.ErrorMsg(this, "Not provided");
            return;
        }
        var before = Count;
        upgradeValue = upgrade.Value >= 0 ? upgrade.Value : null;
        if (upgrade.Entity.Try<Invoker>(out var invoker) && invoker.IsExist())
            OnUpgraded(before, invoker, upgrade.Entity);
    }

    public void RemoveEffect<T>(T data) => upgradeValue = null;

    /// <summary>For what is to be had at once.</summary>
    /// <param name="before">What was counted until now.</param>
    protected virtual void OnUpgraded(int before, Entity invoker, Entity skill) { }
}
