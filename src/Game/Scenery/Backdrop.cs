/*
 * Holds the pictures of a stage as sprites: three strips from back to front and a cloud or
 * lantern. The constructor chooses the palette by location and the hour by wave, and gives each
 * sprite a function that paints it at a given scale. Prepare names the sizes that are wanted, and
 * the function leads to Draw, which runs the Landscape painters on a worker thread. Dispose
 * releases the four sprites made here; the weather's belongs to the hour.
 */
using SkiaSharp;

namespace Vendral.Game.Scenery;

/// <summary>The pictures of one stage, painted on worker threads. Each layer holds only the rows in which it is seen.</summary>
sealed class Backdrop : IDisposable
{
    /// <summary>Where a cloud stands in its picture.</summary>
    public static readonly Vector2 CloudFoot = new(52, 36);

    /// <summary>
    /// CloudFoot.Y counts from the lower edge: the origin lies at row 246 - 36 = 210, just where
    /// the strings in Landscape begin at -210.
    /// </summary>
    static readonly Vector2 cloudSize = new(110, 246);

    /// <param name="Bottom">The row of the landscape at which it ends.</param>
    public readonly record struct Strip(Sprite Sprite, float Bottom);

    public Backdrop(string location, int wave, bool hasLanes)
    {
        var palette =
            Context.Current.Part<Palettes>().All.Get<Palette>(location)
            ?? throw new FormatException($"there is no scenery \"{location}\"");
        // Hours repeat: of three, wave 4 gets the one at index 1. There must be at least one.
        Hour = palette.Hours[wave % palette.Hours.Length];
        var margin = hasLanes ? Landscape.Margin : 0;
        Sky = Layer("sky", -margin, Landscape.SkyEnd, b => Landscape.Sky(b, palette, Hour));
        Far = Layer("far", Landscape.FarTop, Landscape.FarEnd, Lit(b => Landscape.Far(b, palette)));
        Near = Layer(
            "near",
            Landscape.NearTop,
            Landscape.Height + margin,
            Lit(b => Landscape.Near(b, palette, hasLanes))
        );
        Cloud = Picture(
            "cloud",
            cloudSize,
            new(CloudFoot.X, cloudSize.Y - CloudFoot.Y),
            Hour.HasLanterns ? Landscape.Lantern : b => Landscape.Cloud(b, palette, Hour)
        );

        // The delegates run in the order in which they are added, and Light blends with what is
        // there, so it has to follow the shapes. The sky is left out, as Landscape.Sky takes the
        // hour itself.
        Action<StageBrush> Lit(Action<StageBrush> paint) => paint + (b => Landscape.Light(b, Hour));

        // The origin moves the row at top to the picture's first row: Far starts at 64, so its
        // origin is -64.
        Strip Layer(string name, float top, float bottom, Action<StageBrush> paint) =>
            new(
                Picture(
                    name,
                    new(Landscape.Width, bottom - top),
                    new(0, -top),
                    hasLanes ? paint + Landscape.Vignette : paint
                ),
                bottom
            );

        Sprite Picture(string name, Vector2 size, Vector2 origin, Action<StageBrush> paint) =>
            new($"{location} {name}", size, scale => Draw(size, origin, scale, paint));
    }

    public Hour Hour { get; }
    public Strip Sky { get; }
    public Strip Far { get; }
    public Strip Near { get; }

    /// <summary>Or a lantern.</summary>
    public Sprite Cloud { get; }

    Sprite[] Layers => [Sky.Sprite, Far.Sprite, Near.Sprite];

    /// <param name="scale">Virtual pixels to a unit of the landscape.</param>
    public Task Prepare(float scale) =>
        Task.WhenAll([
            .. Layers.Select(layer => layer.Prepare(layer.Size.X * scale, layer.Size.X * scale)),
            Cloud.Prepare(.7f * cloudSize.X * scale, cloudSize.X * scale),
            Hour.Weather?.Sprite.Prepare(.6f * Hour.Weather.Size * scale, Hour.Weather.Size * scale)
                ?? Task.CompletedTask,
        ]);

    public void Dispose()
    {
        foreach (var layer in Layers)
            layer.Dispose();
        Cloud.Dispose();
    }

    static Task<SKImage> Draw(Vector2 size, Vector2 origin, float scale, Action<StageBrush> paint)
    {
        // sprites ask for sizes in coarse steps, but no stage is seen larger than the screen, and these are megabytes
        scale = Math.Min(scale, Canvas.Scale * Screen.Sharpness);
        return Task.Run(() =>
        {
            var (width, height) = ((int)MathF.Ceiling(size.X * scale), (int)MathF.Ceiling(size.Y * scale));
            using var surface = SKSurface.Create(new SKImageInfo(width, height));
            surface.Canvas.Clear();
            // Rounding up changes the scale a little: 110 units at 1.25 give 138 pixels, not
            // 137.5. Scaling by the rounded size makes the drawing fill the picture exactly.
            surface.Canvas.Scale(width / size.X, height / size.Y);
            surface.Canvas.Translate(origin.X, origin.Y);
            paint(new(surface.Canvas));
            return surface.Snapshot();
        });
    }

    sealed class Palettes
    {
        public readonly DataSet All = new("config");
    }
}
