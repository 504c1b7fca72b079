using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// The painted base on which a tin figure stands. It tells the side even to who sees no colours: ours are light and round,
/// theirs dark and pointed.
/// </summary>
public sealed class UnitBase : Graphic
{
    /// <summary>How much wider its picture is than the ground that the figure covers.</summary>
    const float Margin = 1.55f;

    /// <summary>What the picture has beside the rim, as a share of its width.</summary>
    const float Brink = 12 / 144f;

    const float FadeTime = 0.12f;

    /// <summary>From a child's to a giant's.</summary>
    public static readonly Vector2 Widths = new(1.1f, 3);

    Entity entity;
    SkeletonView? figure;
    Vector2 size;
    float alpha;

    public Sprite Ours { get; set; } = null!;
    public Sprite Theirs { get; set; } = null!;

    /// <summary>Covers the rim of ours as far as the skill of the figure is charged.</summary>
    public Sprite Filling { get; set; } = null!;

    /// <summary>From 0 to 1.</summary>
    public float Charge { get; set; }

    /// <summary>A figure may change sides.</summary>
    public Sprite Sprite => entity.Has<PlayerTag>() ? Ours : Theirs;

    /// <summary>Shows a new unit. Obstacles belong to nobody.</summary>
    public void Init(Entity entity, SkeletonView figure)
    {
        (this.entity, this.figure, alpha, Charge) = (entity, figure, 1, 0);
        size = Ours.Size * (Margin * figure.Footprint / Ours.Size.X);
        Show(!entity.Has<ObstacleData>());
    }

    /// <summary>One frame. Who falls is knocked off it, so the bases on the field are those of the living.</summary>
    public void UpdateView()
    {
        if (!On || !entity.Exists || !entity.IsDead())
            return;
        alpha -= Loop.Scaled.Delta / FadeTime;
        Show(alpha > 0);
    }

    public override void Draw(Pen pen)
    {
        var ground = Rect.Around(default, size * figure.Needed().Shrink);
        pen.Quad(Sprite, ground, Colour.Fade(alpha));
        if (Charge > 0 && Sprite == Ours)
            pen.Quad(Filling, ground, Colour.Fade(alpha), share: float.Lerp(Brink, 1 - Brink, Charge));
    }

    void Show(bool isShown) => (On, figure.Needed().HasShadow) = (isShown, !isShown);
}
