using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// Shows a skeleton, standing on the object's place; a unit of the object is one of the drawing. Its pictures are baked
/// when it is first drawn, so without a window it only moves.
/// </summary>
public sealed class SkeletonView : Graphic
{
    /// <summary>Further figures fade part by part: in such a throng nobody sees where these overlap.</summary>
    const int MostFading = 2;

    public static readonly Colour Ink = Colour.Parse("2B1838");

    /// <summary>What the light of a hit adds to its drawing.</summary>
    static readonly Colour lit = Colour.White.Fade(.4f);

    public Skeleton Skeleton { get; } = new();

    /// <summary>Moves the figure by itself; without a clock its owner tells it when.</summary>
    public Clock? Auto { get; set; }

    /// <summary>The colour of its contour: another one marks the figure.</summary>
    public Colour Outline { get; set; } = Ink;

    /// <summary>Lit up, for the moment of a hit. Drawing and contour stay in sight, so that a crowd is no lump.</summary>
    public bool Flash { get; set; }

    /// <summary>Bends or lifts the picture alone: points and shadow stay where the pose has them.</summary>
    public Matrix3x2 Sway { get; set; } = Matrix3x2.Identity;

    /// <summary>Shows it smaller, about its feet, with the same pictures; its points stay where they are.</summary>
    public float Shrink { get; set; } = 1;

    /// <summary>Off while it stands on something that is drawn for it.</summary>
    public bool HasShadow { get; set; } = true;

    /// <summary>How wide the ground is on which it stands, in the world.</summary>
    public float Footprint => Skeleton.Look is { } look ? look.Rig.Shadow * look.Scale * Node.ToWorld.M11 : 0;

    /// <summary>What it may cover in the world, whatever its pose.</summary>
    public Rect Bounds
    {
        get
        {
            var frame = Skeleton.Look?.Frame ?? default;
            if (Skeleton.Flip < 0)
                frame = frame with { X = -frame.Right };
            var (a, b) = (Vector2.Transform(frame.Low, Node.ToWorld), Vector2.Transform(frame.High, Node.ToWorld));
            return Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
        }
    }

    public override bool Overlaps => true;

    public override void Draw(Pen pen)
    {
        if (Skeleton.Look is not { } look)
            return;
        var area = pen.To.GetDeterminant() * Skeleton.Flip;
        var scale = MathF.Sqrt(Math.Abs(area));
        if (pen.Notes != null)
        {
            if (pen.IsSeen(look.Frame, 0))
                pen.Notes.Add(look, Skeleton.Skin, scale, area < 0);
            return;
        }
        var parts = look.Parts(Skeleton.Skin, scale * look.Scale, area < 0, pen.Waits);
        var tint = Skeleton.Tint * Colour;
        var isFading = tint.A < 1;
        // a figure may fall or strike beyond its drawing, but not far
        if (isFading)
            pen.Push(
                tint.A,
                asOne: !pen.IsThronged && pen.Layers < MostFading,
                within: look.Frame.Grow(look.Frame.Width)
            );
        tint = tint with { A = 1 };
        if (Shrink != 1)
            pen.To = Matrix3x2.CreateScale(Shrink) * pen.To;
        if (HasShadow && look.Rig.Shadow > 0)
            DrawShadow(pen, look);
        if (!Sway.IsIdentity)
            pen.To = Sway * pen.To;
        for (var i = look.HasContour ? 0 : parts.Length / 2; i < parts.Length; i++)
            DrawPart(pen, parts[i], i < parts.Length / 2 ? Outline * tint : tint);
        for (var i = parts.Length / 2; Flash && i < parts.Length; i++)
            DrawPart(pen, parts[i], lit, Blend.Add);
        if (isFading)
            pen.Pop();
    }

    void DrawPart(Pen pen, in Costume.Part part, Colour colour, Blend blend = Blend.Normal) =>
        pen.Quad(part.Sprite, part.Square * Skeleton.Joint(part.Bone), colour, blend);

    /// <summary>The shadow follows the body and grows longer when it lies down.</summary>
    void DrawShadow(Pen pen, Look look)
    {
        var lying = 1 + .7f * Math.Abs(Skeleton.Joint(0).M12) / look.Scale;
        var size = GroundShadow.Margin * look.Rig.Shadow * look.Scale * new Vector2(lying, .24f);
        var under = new Vector2(.6f * (Skeleton.Point("hit-slot")?.X ?? 0), 0);
        pen.Quad(Context.Current.Part<GroundShadow>().Sprite, Rect.Around(under, size), GroundShadow.Colour);
    }

    protected override void Update()
    {
        if (Auto is { } clock)
            Skeleton.Update(clock.Delta);
    }
}
