using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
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

    readonly Vector2[] places = new Vector2[Most * 4];
    readonly Vector2[] pixels = new Vector2[Most * 4];
    readonly uint[] colours = new uint[Most * 4];

    public int Count { get; private set; }

    public bool IsFull => Count == Most;

    /// <summary>The lower left corner and the two edges that begin there, in the window's pixels.</summary>
    public void Add(Vector2 corner, Vector2 right, Vector2 up, SKRect region, uint colour)
    {
        var at = Count++ * 4;
        var place = places.AsSpan(at, 4);
        (place[0], place[1], place[2], place[3]) = (corner, corner + right, corner + right + up, corner + up);
        var pixel = pixels.AsSpan(at, 4);
        pixel[0] = new(region.Left, region.Bottom);
        pixel[1] = new(region.Right, region.Bottom);
        pixel[2] = new(region.Right, region.Top);
        pixel[3] = new(region.Left, region.Top);
        Vector128.Create(colour).CopyTo(colours, at);
    }

    /// <summary>The paint holds the page; each piece is tinted in its own colour.</summary>
    public void Draw(SKCanvas canvas, SKPaint paint)
    {
        if (Count == 0)
            return;
        fixed (
            Vector2* place = places,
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
        void* places,
        void* pixels,
        uint* colours,
        int cornerCount,
        ushort* corners
    );

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, SKBlendMode mode, nint paint);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_unref")]
    private static partial void FreeVertices(nint vertices);
}
