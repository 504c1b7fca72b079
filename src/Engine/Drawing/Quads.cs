using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// The pieces of one page that wait to be drawn together. They are kept apart from the call that draws them, so that
/// another way to the graphics card can take its place.
/// </summary>
sealed unsafe partial class Quads
{
    /// <summary>Larger batches are no faster.</summary>
    const int Most = 2048;

    static readonly ushort[] corners = Corners();

    readonly SKPoint[] places = new SKPoint[Most * 4];
    readonly SKPoint[] pixels = new SKPoint[Most * 4];
    readonly uint[] colours = new uint[Most * 4];

    public int Count { get; private set; }

    public bool IsFull => Count == Most;

    /// <summary>The matrix brings the unit square, whose origin is the lower left, to the window's pixels.</summary>
    public void Add(in Matrix3x2 square, in SKRect region, uint colour)
    {
        var at = Count++ * 4;
        var (x, y) = (square.M31, square.M32);
        places[at] = new(x, y);
        places[at + 1] = new(x + square.M11, y + square.M12);
        places[at + 2] = new(x + square.M11 + square.M21, y + square.M12 + square.M22);
        places[at + 3] = new(x + square.M21, y + square.M22);
        pixels[at] = new(region.Left, region.Bottom);
        pixels[at + 1] = new(region.Right, region.Bottom);
        pixels[at + 2] = new(region.Right, region.Top);
        pixels[at + 3] = new(region.Left, region.Top);
        colours.AsSpan(at, 4).Fill(colour);
    }

    /// <summary>The paint holds the page; each piece is tinted in its own colour.</summary>
    public void Draw(SKCanvas canvas, SKPaint paint)
    {
        if (Count == 0)
            return;
        fixed (
            SKPoint* place = places,
                pixel = pixels
        )
        fixed (uint* colour = colours)
        fixed (ushort* corner = corners)
        {
            var vertices = MakeVertices(SKVertexMode.Triangles, Count * 4, place, pixel, colour, Count * 6, corner);
            DrawVertices(canvas.Handle, vertices, SKBlendMode.Modulate, paint.Handle);
            FreeVertices(vertices);
        }
        Count = 0;
        GC.KeepAlive(canvas);
        GC.KeepAlive(paint);
    }

    static ushort[] Corners()
    {
        ReadOnlySpan<int> two = [0, 1, 2, 0, 2, 3];
        var all = new ushort[Most * 6];
        for (var i = 0; i < all.Length; i++)
            all[i] = (ushort)(i / 6 * 4 + two[i % 6]);
        return all;
    }

    // the wrapper of these calls takes only arrays of the exact length, which would be a new one for every batch

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_make_copy")]
    private static partial nint MakeVertices(
        SKVertexMode mode,
        int count,
        SKPoint* places,
        SKPoint* pixels,
        uint* colours,
        int cornerCount,
        ushort* corners
    );

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, SKBlendMode mode, nint paint);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_unref")]
    private static partial void FreeVertices(nint vertices);
}
