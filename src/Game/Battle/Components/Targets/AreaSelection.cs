using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// Selections of those targets of the skill that stand in an area, in their order. What the player cast is measured from
// where he tapped, all else from the invoker.

/// <summary>Of several points of a unit. Areas measure with where it stands, whichever is named.</summary>
public enum TargetPointType
{
    Root = 0,
    Hit = 1,
    Shot = 2,
    Head = 3,
}

public sealed class TargetPointTypeOverrideData : OverrideData<TargetPointType>;

public enum TargetDirectionType
{
    Forward = 0,
    Back = 1,
}

public sealed class TargetDirectionTypeOverrideData : OverrideData<TargetDirectionType>;

public abstract class AreaSelectTargetsTask(TargetEntityType entityType) : BaseSelectTargetsTask(entityType)
{
    protected sealed override void GetTargets(Entity invoker, Entity skill, List<Entity> targets)
    {
        if (GetOrigin(invoker, skill) is not { } origin)
            return;
        var all = skill.Get<Targets>().All;
        foreach (var target in all)
            if (target.Exists && IsIn(target.Get<Position>(), origin, all, invoker))
                targets.Add(target);
    }

    /// <summary>Null when there is nothing to measure from.</summary>
    protected virtual Vector2? GetOrigin(Entity invoker, Entity skill) =>
        skill.GetChosenPoint() ?? (invoker.Exists ? invoker.Get<Position>() : null);

    /// <param name="all">The skill's targets.</param>
    protected abstract bool IsIn(Vector2 place, Vector2 origin, ReadOnlySpan<Entity> all, Entity invoker);
}

/// <summary>In a circle.</summary>
public sealed class RangeAreaSelectTargetsAction : ActionComponent<RangeAreaSelectTargetsTask>
{
    public TargetEntityType EntityType { get; init; }

    [NoEffect]
    public TargetPointType TargetPointType { get; init; }
    public float Range { get; init; }

    protected override RangeAreaSelectTargetsTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, EntityType), overrides.GetValue(this, Range));
}

public class RangeAreaSelectTargetsTask(TargetEntityType entityType, float range) : AreaSelectTargetsTask(entityType)
{
    protected sealed override bool IsIn(Vector2 place, Vector2 origin, ReadOnlySpan<Entity> all, Entity invoker) =>
        PositionUtils.InRange(origin, place, range);
}

/// <summary>In a circle round the one that the skill works on.</summary>
public sealed class RangeAreaSelectAroundTargetAction : ActionComponent<RangeAreaAroundTargetTask>
{
    public float Range { get; init; }

    protected override RangeAreaAroundTargetTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Range));
}

public sealed class RangeAreaAroundTargetTask(float range) : RangeAreaSelectTargetsTask(TargetEntityType.Main, range)
{
    protected override Vector2? GetOrigin(Entity invoker, Entity skill) =>
        skill.GetChosenPoint()
        ?? (skill.Get<Targets>().GetTarget() is { Exists: true } target ? target.Get<Position>() : null);
}

/// <summary>In the slice of a circle that opens to the first target.</summary>
public sealed class ConeAreaSelectTargetsAction : ActionComponent<ConeAreaSelectTargetsTask>
{
    [NoEffect("it opens to the first target")]
    public TargetDirectionType DirectionType { get; init; }

    [NoEffect]
    public TargetPointType TargetPointType { get; init; }
    public TargetEntityType EntityType { get; init; }

    /// <summary>Degrees from edge to edge.</summary>
    public float Angle { get; init; }
    public float Range { get; init; }

    protected override ConeAreaSelectTargetsTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, EntityType), overrides.GetValue(this, Angle) / 2, overrides.GetValue(this, Range));
}

/// <param name="angle">From the middle to an edge.</param>
public sealed class ConeAreaSelectTargetsTask(TargetEntityType entityType, float angle, float range)
    : AreaSelectTargetsTask(entityType)
{
    /// <summary>Degrees. Who stands on the edge is outside, however that is rounded.</summary>
    const float Edge = 1e-3f;

    protected override bool IsIn(Vector2 place, Vector2 origin, ReadOnlySpan<Entity> all, Entity invoker) =>
        all[0].Exists
        && PositionUtils.InRange(origin, place, range)
        && AngleBetween(place - origin, all[0].Get<Position>() - origin) < angle - Edge;

    /// <summary>0 where one of them has no direction.</summary>
    static float AngleBetween(Vector2 a, Vector2 b)
    {
        var lengths = a.Length() * b.Length();
        return lengths < 1e-10f
            ? 0
            : (float)double.RadiansToDegrees(Math.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)));
    }
}

/// <summary>In a rectangle round the origin.</summary>
public sealed class SquareAreaSelectTargetsAction : ActionComponent<SquareAreaSelectTargetsTask>
{
    /// <summary>Either selects before and behind the figure, Back only while it faces left.</summary>
    public TargetDirectionType DirectionType { get; init; }

    [NoEffect]
    public TargetPointType TargetPointType { get; init; }
    public TargetEntityType EntityType { get; init; }

    /// <summary>Along the lane.</summary>
    public float Width { get; init; }

    /// <summary>Across it.</summary>
    public float Range { get; init; }

    protected override SquareAreaSelectTargetsTask CreateTask(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, EntityType),
            overrides.GetValue(this, DirectionType),
            new(overrides.GetValue(this, Width), overrides.GetValue(this, Range))
        );
}

public sealed class SquareAreaSelectTargetsTask(
    TargetEntityType entityType,
    TargetDirectionType directionType,
    Vector2 size
) : AreaSelectTargetsTask(entityType)
{
    protected override bool IsIn(Vector2 place, Vector2 origin, ReadOnlySpan<Entity> all, Entity invoker)
    {
        var way = place - origin + size / 2;
        return (directionType == TargetDirectionType.Forward || FacesLeft(invoker))
            && way is { X: >= 0, Y: >= 0 }
            && way.X < size.X
            && way.Y < size.Y;
    }

    static bool FacesLeft(Entity invoker) =>
        invoker.Try<UnitController>(out var unit) && unit.Animation is { FacesLeft: true };
}

/// <summary>Those that a <see cref="HasNewTargetsTriggerComponent"/> found.</summary>
public sealed class SelectNewTargetsAction : ActionComponent<SelectNewTargetsTask>
{
    protected override SelectNewTargetsTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class SelectNewTargetsTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        skill.Get<SelectedTargets>().Init(skill.Try<NewTargetsBuffer>(out var buffer) ? buffer.Entities : []);
        return true;
    }
}

/// <summary>Those who hurt the invoker, as a <see cref="TakenDamageTriggerComponent"/> of the skill noted.</summary>
public sealed class SelectTakenDamageTargetsAction : ActionComponent<SelectTakenDamageTargetsTask>
{
    protected override SelectTakenDamageTargetsTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class SelectTakenDamageTargetsTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Try<TakenDamageTargets>(out var attackers))
            throw new InvalidOperationException("Компонент не работает без триггера: <br>Taken Damage Trigger</br>");
        skill.Get<SelectedTargets>().Init([.. attackers.All]);
        return true;
    }
}

static class ChosenPointExtensions
{
    /// <summary>Where the player cast the skill; null when he did not, or just anywhere.</summary>
    public static Vector2? GetChosenPoint(this Entity skill) =>
        skill.Try<ManualActivation>(out var cast) && cast.PositionToActivate.LengthSquared() >= 1e-10f
            ? cast.PositionToActivate
            : null;
}
