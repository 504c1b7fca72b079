using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>The view of a castle or tower, which can show how far it reaches.</summary>
public sealed class CastleController : UnitView
{
    readonly RangeViewController rangeView = null!;

    public void SetRangeViewActive(bool value) => rangeView.Node.Active = value;

    public override void Disable()
    {
        SetRangeViewActive(false);
        base.Disable();
    }
}

/// <summary>The ground that the base skill reaches: a stretch of the lane, or an oval.</summary>
public sealed class RangeViewController : Graphic
{
    /// <summary>Of a stretch of the lane.</summary>
    const float LineHeight = 1.6f;

    public override void Draw(Pen pen)
    {
        var unit = Node.Above<UnitView>().Needed().Entity;
        var skill = unit.Try<Skills>(out var skills) ? skills.BaseSkill : default;
        if (!skill.Try<Range>(out var range))
            return;
        var isLimited = skill.Has<LimitedByLineTag>();
        var height =
            skill.Try<EllipsoidRange>(out var ellipsoid) ? 2 * ellipsoid
            : isLimited ? LineHeight
            : 2 * range;
        pen.Box(
            Styles.Get(isLimited ? "range.line" : "range"),
            Rect.Around(default, new Vector2(2 * range, height) / Node.Scale)
        );
    }
}
