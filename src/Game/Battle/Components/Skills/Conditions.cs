using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>While the owner's view plays this animation.</summary>
public sealed class CurrentAnimationCondition : ConditionComponent<CurrentAnimationTask>
{
    public AnimationType AniType { get; init; }

    protected override CurrentAnimationTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, AniType));
}

public sealed class CurrentAnimationTask(AnimationType aniType) : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) =>
        invoker.Try<UnitController>(out var unit) && unit.Animation?.GetCurrentAnimationType() == aniType;
}

/// <summary>Once the owner stands where it reaches the target.</summary>
public sealed class InRangeCondition : ConditionComponent<InRangeTask>
{
    protected override InRangeTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class InRangeTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) => skill.Has<InRangeTag>();
}

/// <summary>While the target stands in no fog. Enemies see through it.</summary>
public sealed class NotInFogCondition : ConditionComponent<NotInFogTask>
{
    protected override NotInFogTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class NotInFogTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world)
    {
        if (invoker == default)
            return false;
        if (invoker.Has<AITag>() || !skill.Has<Targets>())
            return true;
        var target = skill.Get<Targets>().GetTarget();
        return target != default && !target.Has<InFogTag>();
    }
}

/// <summary>Put on units that stand in fog.</summary>
public struct InFogTag;

public sealed class IsDeadCondition : ConditionComponent<IsDeadTask>
{
    protected override IsDeadTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class IsDeadTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) => invoker.IsDead();
}

/// <summary>Once all are gone whom the owner summoned last.</summary>
public sealed class IsSummonDeadCondition : ConditionComponent<IsSummonDeadTask>
{
    protected override IsSummonDeadTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class IsSummonDeadTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world)
    {
        if (invoker.Try<HaveSummonTag>(out var summoned))
            foreach (var unit in summoned.EntityList)
                if (unit.Exists)
                    return false;
        return true;
    }
}

/// <summary>While the player has so much mana.</summary>
public sealed class ManaCondition : ConditionComponent<ManaConditionTask>
{
    public float Value { get; init; }

    protected override ManaConditionTask CreateTask(OverridesContainer? overrides) => new(Value);
}

public sealed class ManaConditionTask(float value) : ConditionTask
{
    static readonly Type[] PlayersPool = [typeof(ManaPool), typeof(ManaRegeneration), typeof(PlayerTag)];

    public override bool Check(Entity invoker, Entity skill, World world) =>
        world.Filter(PlayersPool).First.Try<ManaPool>(out var pool) && pool.CurrentValue >= value;
}

public enum CompareType
{
    Equal = 0,
    NotEqual = 1,
    Greater = 2,
    Less = 3,
}

/// <summary>By how many targets the skill has.</summary>
public sealed class TargetsCountCondition : ConditionComponent<TargetsCountTask>
{
    public int Value { get; init; }
    public CompareType CompareType { get; init; }

    protected override TargetsCountTask CreateTask(OverridesContainer? overrides) => new(Value, CompareType);
}

public sealed class TargetsCountTask(int value, CompareType compareType) : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world)
    {
        var count = skill.Get<Targets>().Count;
        return compareType switch
        {
            CompareType.Equal => count == value,
            CompareType.NotEqual => count != value,
            CompareType.Greater => count > value,
            CompareType.Less => count < value,
            _ => false,
        };
    }
}
