/*
 * Holds part of a picture as four floats per pixel, so that layers can be shaded and blended
 * before they are rounded to bytes. Of draws a picture into such a buffer, Cover takes its alpha
 * out as a mask, and Picture packs the result. Over and Atop blend through Join, which lines up
 * two areas by their bounds, given in the same pixel coordinates.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>A piece of a picture with room for fine shades. Colours are multiplied by their alpha.</summary>
sealed class Pixels(SKRectI bounds) : IDisposable
{
    readonly Scratch<Vector4> room = new(bounds.Width * bounds.Height);

    public SKRectI Bounds => bounds;
    public Span<Vector4> Colours => room.Span;

    public void Dispose() => room.Dispose();

    /// <summary>Draws what lies within the bounds, in pixels.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Pixels Of(SKPicture picture, SKRectI bounds, float scale)
    {
        using var surface = Surfaces.New(bounds.Width, bounds.Height, null);
        // The bounds are already in pixels, so the shift comes before the scale; the other way
        // round it would be scaled too.
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPicture(picture);
        using var drawn = surface.PeekPixels();
        var bytes = drawn.GetPixelSpan<uint>();
        var pixels = new Pixels(bounds);
        var colours = pixels.Colours;
        // One index serves both, so the rows of the surface must follow each other without gaps.
        for (var i = 0; i < colours.Length; i++)
            colours[i] = new Vector4(bytes[i] & 255, bytes[i] >> 8 & 255, bytes[i] >> 16 & 255, bytes[i] >> 24) / 255;
        return pixels;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Cover Cover()
    {
        var cover = new Cover(bounds.Width, bounds.Height);
        var colours = Colours;
        // A copy: the mask stays the same when the colours are shaded later.
        for (var i = 0; i < colours.Length; i++)
            cover[i] = colours[i].W;
        return cover;
    }

    public void Over(Pixels top) => Join(top.Bounds, (below, i) => top.Colours[i] + below * (1 - top.Colours[i].W));

    /// <summary>Lays a colour over it in the form of a shape.</summary>
    public void Over(Cover shape, SKRectI place, Vector3 colour) =>
        Join(place, (below, i) => new Vector4(colour, 1) * shape[i] + below * (1 - shape[i]));

    /// <summary>Colours only what is there already.</summary>
    public void Atop(Cover shape, SKRectI place, Vector3 colour, float alpha) =>
        Join(place, (below, i) => Vector4.Lerp(below, new(colour * below.W, below.W), shape[i] * alpha));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Piece Picture()
    {
        var colours = Colours;
        using var packed = new Scratch<uint>(colours.Length);
        var bytes = packed.Span;
        for (var i = 0; i < bytes.Length; i++)
        {
            // Unclamped, a value above 1 would spill into the next channel's bits. The half
            // rounds, as the cast cuts off: .5 becomes 128.
            var c = Vector4.Clamp(colours[i], default, Vector4.One) * 255 + new Vector4(.5f);
            bytes[i] = (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (uint)c.W << 24;
        }
        return Piece.Trim(bounds, bytes);
    }

    /// <summary>
    /// The place must lie within the bounds, as nothing is clipped: a column too far would land in
    /// the next row. The index i runs through the place alone, so the layer must be exactly that
    /// size. With bounds 50 wide from (10, 20) and a place from (12, 21), i = 0 meets pixel 1 * 50
    /// + 2 = 52.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Join(SKRectI place, Func<Vector4, int, Vector4> join)
    {
        var colours = Colours;
        var i = 0;
        for (var y = place.Top - bounds.Top; y < place.Bottom - bounds.Top; y++)
        for (var x = place.Left - bounds.Left; x < place.Right - bounds.Left; x++, i++)
            colours[y * bounds.Width + x] = join(colours[y * bounds.Width + x], i);
    }
}
