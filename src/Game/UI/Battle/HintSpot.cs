using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>An unseen button for the tutorial to point at, which is laid over whatever has none of its own.</summary>
public sealed class HintSpot : UIButton
{
    /// <summary>In the world's units, from where it lies.</summary>
    static readonly Rect site = new(-1.3f, -1.1f, 2.6f, 2.2f);

    /// <summary>So far figures must be from a site to hide nothing of it.</summary>
    const float Clearance = 2.5f;

    /// <summary>Virtual pixels round what lies on the screen.</summary>
    const float Margin = 12;

    /// <summary>The frame's own width, at the edge of the screen.</summary>
    const float Edge = 4;

    readonly LazyInject<CamerasController> cameras = new();
    Action? use;

    public UIButton Over(Rect area) =>
        OverScreen(area.Grow(Margin).Intersect(Rect.Between(default, Screen.Size).Grow(-Edge)), null);

    public UIButton OverFigure(UnitViewController figure, Action use)
    {
        var body = figure.GetSize();
        return OverField(figure.Star is { } star ? body.Union(star) : body, use);
    }

    /// <summary>The lower lanes first: the words stand above them. Null while there is none, or somebody stands before each.</summary>
    public UIButton? OverOneOf(IEnumerable<Vector2> sites, World world)
    {
        var figures = world.Having<UnitController>().Where(unit => unit.Has<UnitTag>() && !unit.Has<CastleTag>());
        var places = figures.Select(unit => unit.Get<Position>().Value).ToList();
        foreach (var point in sites.Reverse())
            if (places.TrueForAll(place => Vector2.Distance(place, point) > Clearance))
                return OverField(site.Move(point), null);
        return null;
    }

    protected override void Started() => Own(OnClick.Subscribe(_ => use?.Invoke()));

    HintSpot OverField(Rect area, Action? use) => OverScreen(cameras.Value.Main.ToScreen(area), use);

    HintSpot OverScreen(Rect area, Action? use)
    {
        (Node.World, Node.Size, this.use) = (area.Centre, area.Size / Canvas.Scale, use);
        return this;
    }
}
