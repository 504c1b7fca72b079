using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Something that is written over the battlefield for a moment, and rises.</summary>
public interface IRising
{
    /// <summary>All that it covers from now on, in the units of the interface.</summary>
    Rect Ahead { get; }
}

/// <summary>Tells where nothing is written over the battlefield, so that numbers, labels and bars keep apart.</summary>
public sealed class FieldSpace : Component
{
    /// <summary>Bars walk on with their figures.</summary>
    const float BarMargin = 7;

    readonly LazyInject<CrowdController> crowd = new();
    readonly LazyInject<CamerasController> cameras = new();
    readonly List<Rect> bars = [];
    double barsNoted = -1;

    public List<DamageInfoItem> Numbers { get; } = [];
    public List<Rewards.UnitRewardItem> Labels { get; } = [];

    /// <summary>Where a point of the world is seen, from the middle of the screen.</summary>
    public Vector2 ToLocal(Vector2 point) => Node.ToLocal(cameras.Value.WorldToScreenPoint(point));

    public bool HasBar(Rect area)
    {
        NoteBars();
        foreach (var bar in bars)
            if (bar.Overlaps(area))
                return true;
        return false;
    }

    public bool HasNumber(Rect area) => Crosses(Numbers, area);

    public bool HasLabel(Rect area) => Crosses(Labels, area);

    static bool Crosses<T>(List<T> all, Rect area)
        where T : IRising
    {
        foreach (var one in all)
            if (one.Ahead.Overlaps(area))
                return true;
        return false;
    }

    void NoteBars()
    {
        if (barsNoted == Loop.Real.Now)
            return;
        barsNoted = Loop.Real.Now;
        bars.Clear();
        var (seen, margin) = (crowd.Value.Bars, new Vector2(BarMargin, 0));
        for (var i = 0; i < seen.Count; i++)
            bars.Add(Rect.Between(ToLocal(seen[i].Low) - margin, ToLocal(seen[i].High) + margin));
    }
}
