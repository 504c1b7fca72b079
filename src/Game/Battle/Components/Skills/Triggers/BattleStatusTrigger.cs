using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>While a battle goes on, or while none does.</summary>
public sealed class BattleStatusTriggerComponent : TriggerComponent<BattleStatusTriggerTask>
{
    public bool InBattle { get; init; }

    protected override BattleStatusTriggerTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, InBattle));
}

public sealed class BattleStatusTriggerTask(bool inBattle) : TriggerTask
{
    static readonly Type[] OfBattle = [typeof(BattleEntity)];

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world) =>
        IsBattle(world) == inBattle ? TriggerTaskResult.Success : TriggerTaskResult.Skip;

    public static bool IsBattle(World world) => world.Filter(OfBattle).Count > 0;
}

/// <summary>Once in each battle.</summary>
public sealed class InstantEveryBattleTriggerComponent : TriggerComponent<InstantEveryBattleTriggerTask>
{
    protected override InstantEveryBattleTriggerTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class InstantEveryBattleTriggerTask : TriggerTask
{
    /// <summary>Dies with the battle in which the trigger agreed.</summary>
    Entity checkBattle;

    public override TriggerTaskResult Check(Entity invoker, Entity skill, World world)
    {
        if (checkBattle.Exists || !BattleStatusTriggerTask.IsBattle(world))
            return TriggerTaskResult.Skip;
        checkBattle = world.CreateEntity(EntityType.Battle);
        checkBattle.Tag<NotTargetTag>();
        return TriggerTaskResult.Success;
    }
}
