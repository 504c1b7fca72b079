using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// What a skill says about where it wants its owner. It stays on the skill's entity until it is said anew.

/// <summary>The owner.</summary>
/// <param name="Range">How near to the target the skill needs it.</param>
public readonly record struct InvokerMoveData(float Range, float Speed, Vector2 Position, Vector2 Velocity);

/// <param name="MovePosition">Where to go in place of the target; null for the target itself.</param>
public readonly record struct TargetMoveData(Entity Entity, Vector2 TargetPosition, Vector2? MovePosition);

/// <summary>For one frame: where the skill, or in the end the unit, is to go.</summary>
public readonly record struct SkillMovePosition(Entity Target, Vector2 TargetPosition);

/// <summary>How large a unit is for those who come near.</summary>
public readonly record struct ObjectRadius(float Radius);

public sealed class ObjectRadiusComponent : EcsComponent<ObjectRadius>
{
    public float Radius { get; init; }

    protected override ObjectRadius GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Radius));
}

public static class MoveDataExtensions
{
    /// <summary>Says that the skill wants its owner within its range of the target's middle.</summary>
    public static void PublishMove(this Entity skill, Entity invoker, Entity target, Vector2 targetPosition) =>
        Publish(skill, invoker, 0, new(target, targetPosition, null));

    /// <summary>The same for a walker, who only has to reach the target's edge.</summary>
    public static void PublishApproach(
        this Entity skill,
        Entity invoker,
        Entity target,
        Vector2 targetPosition,
        Vector2? movePosition = null
    ) =>
        Publish(
            skill,
            invoker,
            target.Try<ObjectRadius>(out var size) ? size.Radius : 0,
            new(target, targetPosition, movePosition)
        );

    static void Publish(Entity skill, Entity invoker, float radius, TargetMoveData target)
    {
        var velocity = invoker.Try<UnitController>(out var unit) ? unit.Move?.Velocity : null;
        skill.Set(
            new InvokerMoveData(
                skill.Get<Range>() + radius,
                invoker.Get<MovementSpeed>(),
                invoker.Get<Position>(),
                velocity ?? default
            )
        );
        skill.Set(target);
    }

    /// <summary>The skill has no target: it is in reach of nobody, and does not draw its owner to where one was.</summary>
    public static void WithdrawMove(this Entity skill)
    {
        skill.Remove<TargetMoveData>();
        skill.Remove<InRangeTag>();
        skill.Remove<StartMoveTag>();
    }
}
