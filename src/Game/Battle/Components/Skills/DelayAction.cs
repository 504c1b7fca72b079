using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Waits before the next action. What was selected before is forgotten by then.</summary>
public sealed class DelayAction : ActionComponent<DelayTask>
{
    /// <summary>Seconds.</summary>
    public float Time { get; init; }

    protected override DelayTask CreateTask(OverridesContainer? overrides) => new(overrides.GetValue(this, Time));
}

public sealed class DelayTask(float time) : ActionTask
{
    Entity timerEntity;

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        invoker.CreateTimer(ref timerEntity, EntityType.Battle, time, time, true);
        if (!timerEntity.Get<Timer>().IsCompleted)
            return false;
        DestroyTimer();
        return true;
    }

    public override void Cancel(Entity invoker, Entity skill, World world) => DestroyTimer();

    void DestroyTimer()
    {
        if (timerEntity.Exists)
            timerEntity.Tag<Destroy>();
        timerEntity = default;
    }
}
