using Vendral.Game.Battle.Views;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Something that is written over the battlefield for a moment, and rises.</summary>
public interface IRising
{
    /// <summary>All that it covers from now on, in the units of the interface.</summary>
    Rect Ahead { get; }
}

/// <summary>Tells where nothing is written over the battlefield, so that numbers, labels, bars and faces keep apart.</summary>
public sealed class FieldSpace : Component
{
    /// <summary>Bars walk on with their figures.</summary>
    const float BarMargin = 7;

    /// <summary>With all that hangs from it: the wave's bar and title, or a boss's health.</summary>
    const float Valance = 64;

    readonly LazyInject<CrowdController> crowd = new();
    readonly LazyInject<CamerasController> cameras = new();
    readonly List<Rect> bars = [];
    readonly List<Rect> faces = [];
    FieldButtons? hammers;
    BombWarning? bombs;
    double noted = -1;

    public List<DamageInfoItem> Numbers { get; } = [];
    public List<Rewards.UnitRewardItem> Labels { get; } = [];

    /// <param name="hammers">A number on or beside one of them would read like its price.</param>
    public void Init(FieldButtons hammers, BombWarning bombs) => (this.hammers, this.bombs) = (hammers, bombs);

    /// <summary>Where a point of the world is seen, from the middle of the screen.</summary>
    public Vector2 ToLocal(Vector2 point) => Node.ToLocal(cameras.Value.WorldToScreenPoint(point));

    public Rect ToLocal(Rect area) => Rect.Between(ToLocal(area.Low), ToLocal(area.High));

    public bool HasBar(Rect area)
    {
        Note();
        return Crosses(bars, area);
    }

    /// <summary>Or a hammer, or the name of who throws a bomb.</summary>
    public bool HasFace(Rect area)
    {
        Note();
        return Crosses(faces, area);
    }

    public bool HasNumber(Rect area) => Crosses(Numbers, area);

    /// <summary>Or what hangs below the valance.</summary>
    public bool HasLabel(Rect area) => area.Top > Node.Size.Y / 2 - Valance || Crosses(Labels, area);

    static bool Crosses(List<Rect> all, Rect area)
    {
        foreach (var one in all)
            if (one.Overlaps(area))
                return true;
        return false;
    }

    static bool Crosses<T>(List<T> all, Rect area)
        where T : IRising
    {
        foreach (var one in all)
            if (one.Ahead.Overlaps(area))
                return true;
        return false;
    }

    void Note()
    {
        if (noted == Loop.Real.Now)
            return;
        noted = Loop.Real.Now;
        bars.Clear();
        var (seen, margin) = (crowd.Value.Bars, new Vector2(BarMargin, 0));
        for (var i = 0; i < seen.Count; i++)
            bars.Add(Rect.Between(ToLocal(seen[i].Low) - margin, ToLocal(seen[i].High) + margin));
        faces.Clear();
        foreach (var face in crowd.Value.Faces)
            faces.Add(ToLocal(face));
        if (hammers == null || bombs == null)
            return;
        foreach (var bomb in bombs.Marks)
            Cover(bomb.Words, beside: 0);
        foreach (var hammer in hammers.Buttons)
        {
            var button = hammer.Button.Node.WorldRect;
            Cover(button, beside: button.Width);
            if (hammer.Selected)
                Cover(hammer.Panel.WorldRect, beside: 0);
        }
    }

    /// <param name="seen">On the screen.</param>
    /// <param name="beside">How much is kept free on both sides of it.</param>
    void Cover(Rect seen, float beside) =>
        faces.Add(
            Rect.Between(
                Node.ToLocal(seen.Low - new Vector2(beside, 0)),
                Node.ToLocal(seen.High + new Vector2(beside, 0))
            )
        );
}
