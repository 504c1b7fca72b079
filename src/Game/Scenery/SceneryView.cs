using System.Numerics;
using SkiaSharp;

namespace Vendral.Game.Scenery;

/// <summary>
/// A stage behind the figures, as wide as any window, centred on its object, with the lower edge of the screen at its
/// lower edge. Its clouds sway on their strings.
/// </summary>
public sealed class SceneryView : Graphic
{
    static readonly (float X, float Y, float Size)[] clouds =
    [
        (120, 74, .75f),
        (228, 70, .8f),
        (438, 58, .7f),
        (563, 76, 1),
        (693, 64, .75f),
        (790, 74, .85f),
    ];

    Sprite[] layers = [];
    Sprite? cloud;

    public SceneryView() => Touchable = false;

    /// <summary>The stage's palette by its id. It is painted when it is first seen or prepared.</summary>
    public string Location
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Release();
        }
    } = "";

    /// <summary>Has the three lanes of a battle. Set it before it is seen.</summary>
    public bool Lanes { get; set; } = true;

    /// <summary>Ends when all of it is painted.</summary>
    public Task Prepare()
    {
        Load();
        return Task.WhenAll(layers.Append(cloud!).Select(l => l.Prepare()));
    }

    public override void Draw(Pen pen)
    {
        if (Location == "")
            return;
        Load();
        Paint(pen, layers[0]);
        foreach (var (x, y, size) in clouds)
            Cloud(pen, x, y, size);
        Paint(pen, layers[1]);
        Paint(pen, layers[2]);
    }

    protected override void Destroyed() => Release();

    void Load()
    {
        if (layers.Length > 0)
            return;
        var (sky, far, near, cloud) = Context.Current.Part<Stages>().Paint(Location, Lanes);
        (layers, this.cloud) = ([sky, far, near], cloud);
    }

    void Paint(Pen pen, Sprite layer)
    {
        var low = new Vector2(-Landscape.Width / 2, Node.Rect.Bottom);
        pen.Quad(layer, Matrix3x2.CreateScale(layer.Size) * Matrix3x2.CreateTranslation(low), Colour);
    }

    void Cloud(Pen pen, float x, float y, float size)
    {
        // hung high above, so that it hardly turns
        var sway = .022f * MathF.Sin((float)Loop.Real.Now * .5f + x);
        var place = new Vector2(x - Landscape.Width / 2, Node.Rect.Bottom + Landscape.Height - y);
        pen.Quad(
            cloud!,
            Matrix3x2.CreateScale(cloud!.Size * size)
                * Matrix3x2.CreateTranslation(Stages.CloudFoot * -size)
                * Matrix3x2.CreateRotation(sway, new(0, 160))
                * Matrix3x2.CreateTranslation(place),
            Colour
        );
    }

    void Release()
    {
        foreach (var layer in layers)
            layer.Dispose();
        cloud?.Dispose();
        (layers, cloud) = ([], null);
    }
}

/// <summary>Paints stages on worker threads.</summary>
sealed class Stages
{
    static readonly Vector2 cloudSize = new(110, 196);

    /// <summary>Where a cloud stands in its picture.</summary>
    public static readonly Vector2 CloudFoot = new(52, 6);

    readonly DataSet palettes = new("config");

    public (Sprite Sky, Sprite Far, Sprite Near, Sprite Cloud) Paint(string location, bool hasLanes)
    {
        var palette =
            palettes.Get<Palette>(location) ?? throw new FormatException($"there is no scenery \"{location}\"");
        var size = new Vector2(Landscape.Width, Landscape.Height);
        return (
            Picture("sky", size, b => Landscape.Sky(b, palette)),
            Picture("far", size, b => Landscape.Far(b, palette)),
            Picture("near", size, b => Landscape.Near(b, palette, hasLanes)),
            Picture(
                "cloud",
                cloudSize,
                b => b.At(CloudFoot.X, cloudSize.Y - CloudFoot.Y, 1, () => Landscape.Cloud(b, palette))
            )
        );

        Sprite Picture(string layer, Vector2 size, Action<Brush> paint) =>
            new($"{location} {layer}", size, scale => Task.Run(() => Draw(size, scale, paint)));
    }

    static SKImage Draw(Vector2 size, float scale, Action<Brush> paint)
    {
        using var surface = SKSurface.Create(
            new SKImageInfo((int)MathF.Ceiling(size.X * scale), (int)MathF.Ceiling(size.Y * scale))
        );
        surface.Canvas.Clear();
        surface.Canvas.Scale(scale);
        paint(new(surface.Canvas));
        return surface.Snapshot();
    }
}
