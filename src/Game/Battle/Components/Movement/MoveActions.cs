using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Asks to be brought up to the target, also for what has no view of a unit.</summary>
public sealed class MoveAction : ActionComponent<MoveTask>
{
    protected override MoveTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class MoveTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var target = skill.Get<Targets>().GetTarget();
        if (!target.Exists)
        {
            skill.WithdrawMove();
            return false;
        }
        skill.PublishMove(invoker, target, target.Get<Position>());
        return true;
    }
}

/// <summary>Walks up to the target, and on to the right while there is none.</summary>
public sealed class MoveToRightAndTargetAction : ActionComponent<MoveToRightAndTargetTask>
{
    /// <summary>Who gets beyond <see cref="DestroyXPosition"/> dies.</summary>
    public bool DestroyAfterXPosition { get; init; }
    public float DestroyXPosition { get; init; }

    protected override MoveToRightAndTargetTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, DestroyAfterXPosition)
                ? overrides.GetValue(this, DestroyXPosition)
                : float.PositiveInfinity
        );
}

public sealed class MoveToRightAndTargetTask(float destroyXPosition) : ActionTask
{
    static readonly Vector2 farAhead = new(100, 0);

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Has<UnitController>())
            return false;
        var here = invoker.Get<Position>().Value;
        if (here.X > destroyXPosition)
        {
            invoker.Tag<DeadTag>();
            return false;
        }
        var target = skill.Get<Targets>().GetTarget();
        skill.PublishApproach(invoker, target, target.Exists ? target.Get<Position>() : here + farAhead);
        return true;
    }
}

/// <summary>Walks up to the target, but stays near the player's castle.</summary>
public sealed class MoveToTargetLimitRadiusByCastleAction : ActionComponent<MoveToTargetLimitRadiusByCastleTask>
{
    public float Radius { get; init; }

    [NoEffect("it is always the player's castle")]
    public bool IsPlayer { get; init; } = true;

    protected override MoveToTargetLimitRadiusByCastleTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Radius));
}

public sealed class MoveToTargetLimitRadiusByCastleTask(float radius) : ActionTask
{
    /// <summary>So near to a target nobody is called back.</summary>
    const float NearEnough = 0.5f;

    static readonly Type[] castles = [typeof(MainPlayerCastleTag), typeof(Position)];

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var target = skill.Get<Targets>().GetTarget();
        if (!target.Exists || !invoker.Has<UnitController>())
        {
            skill.WithdrawMove();
            return false;
        }
        var place = target.Get<Position>().Value;
        skill.PublishApproach(
            invoker,
            target,
            place,
            GetLimit(place, invoker.Get<Position>(), skill.Get<Range>(), world)
        );
        return true;
    }

    /// <summary>Where it waits for a target that is too far out; null where it may go up to it.</summary>
    Vector2? GetLimit(Vector2 target, Vector2 here, float range, World world)
    {
        if (world.Filter(castles).First is not { Exists: true } castle)
            return null;
        var centre = castle.Get<Position>().Value;
        var way = target - centre;
        if (way.Length() <= radius || Vector2.Distance(target, here) <= NearEnough)
            return null;
        return centre + Vector2.Normalize(way) * (radius >= range ? radius - range : radius);
    }
}

/// <summary>Stands where it was put.</summary>
public sealed class CannotMoveComponent : EcsComponent<StopMoveTag>;
