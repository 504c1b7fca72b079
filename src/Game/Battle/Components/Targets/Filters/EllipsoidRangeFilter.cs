using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Within the skill's Range to the sides and EllipsoidRange up and down, from the invoker's foot.</summary>
public sealed class EllipsoidRangeFilter : TargetFilter<EllipsoidRangeFilterTask>
{
    protected override EllipsoidRangeFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class EllipsoidRangeFilterTask : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        Reach.Of(skill, invoker).Contains(target.Get<Position>());
}

/// <summary>The ground that a skill reaches from where its owner stands.</summary>
public readonly record struct Reach(Vector2 Centre, float Sideways, float Upwards)
{
    static readonly Vector2 toFoot = new(0, -1);

    public static Reach Of(Entity skill, Entity invoker) =>
        new(invoker.Get<Position>() + toFoot, skill.Get<Range>(), skill.Get<EllipsoidRange>());

    public bool Contains(Vector2 place) => PositionUtils.InRangeEllipsoid(Centre, place, Sideways, Upwards);
}
