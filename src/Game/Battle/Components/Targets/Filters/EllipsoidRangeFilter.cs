using Vendral.Game.Battle.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Within the skill's <see cref="Range"/> to the sides and <see cref="EllipsoidRange"/> up and down, from the foot of
/// the invoker.
/// </summary>
public sealed class EllipsoidRangeFilter : TargetFilter<EllipsoidRangeFilterTask>
{
    protected override EllipsoidRangeFilterTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class EllipsoidRangeFilterTask : TargetFilterTask
{
    static readonly Vector2 ToFoot = new(0, -1);

    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        PositionUtils.InRangeEllipsoid(
            invoker.Get<Position>() + ToFoot,
            target.Get<Position>(),
            skill.Get<Range>(),
            skill.Get<EllipsoidRange>()
        );
}
