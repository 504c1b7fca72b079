/*
 * Keeps a mask as a grid of floats, row by row, and derives widened, blurred and shifted masks
 * from it. Grow, Blur and Move each build a new grid of the same size from shifted layers of this
 * one, which stays as it was; they count on the new grid starting at 0, and the caller disposes of
 * it. Their layers pass through Join, which clips them and hands matching rows to Add or Reach.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>How much a shape covers of each pixel, from 0 to 1.</summary>
sealed class Cover(int width, int height) : IDisposable
{
    readonly Scratch<float> pixels = new(width * height);

    public ref float this[int pixel] => ref pixels.Span[pixel];

    public void Dispose() => pixels.Dispose();

    /// <summary>
    /// The shape with a round border of this many pixels. Its edge is as soft as the shape's own, where moved copies
    /// over each other would give it steps.
    /// </summary>
    public Cover Grow(float by)
    {
        var grown = new Cover(width, height);
        // The highest offer wins, not the sum. With by at 1.5, a full pixel gives 1 - .5 = .5 two
        // pixels to the side; at (2, 2) the rest is 1.5 - 2.83, below -1, where even a full pixel
        // has nothing to give.
        var reach = (int)MathF.Ceiling(by);
        for (var dy = -reach; dy <= reach; dy++)
        for (var dx = -reach; dx <= reach; dx++)
            if (by - MathF.Sqrt(dx * dx + dy * dy) is > -1 and var left)
                grown.Join(this, dx, dy, left, Reach);
        return grown;
    }

    public Cover Blur(float sigma)
    {
        // Sigma must be above 0, or the only weight would be 0 / 0. A sigma of 2 reaches 5 pixels,
        // so 11 weights.
        var reach = (int)MathF.Ceiling(sigma * 2.5f);
        var weights = new float[reach * 2 + 1];
        for (var i = 0; i < weights.Length; i++)
            weights[i] = MathF.Exp(-(i - reach) * (i - reach) / (2 * sigma * sigma));
        // Dividing by the sum keeps the inside of a wide shape at 1. What lies beyond the grid
        // counts as 0.
        var sum = weights.Sum();
        using var across = new Cover(width, height);
        var both = new Cover(width, height);
        // Rows first, then columns: 11 weights take 22 layers instead of 121.
        for (var i = 0; i < weights.Length; i++)
            across.Join(this, i - reach, 0, weights[i] / sum, Add);
        for (var i = 0; i < weights.Length; i++)
            both.Join(across, 0, i - reach, weights[i] / sum, Add);
        return both;
    }

    /// <summary>Blurred, then moved.</summary>
    public Cover Cast(float sigma, float dx, float dy)
    {
        using var blurred = Blur(sigma);
        return blurred.Move(dx, dy);
    }

    public Cover Move(float dx, float dy)
    {
        var moved = new Cover(width, height);
        // Floor keeps the fraction from 0 up to 1 for negative moves too: -1.25 becomes -2 and
        // .75, so a quarter lands at -2 and the rest at -1.
        var (x, y) = ((int)MathF.Floor(dx), (int)MathF.Floor(dy));
        var (right, down) = (dx - x, dy - y);
        moved.Join(this, x, y, (1 - right) * (1 - down), Add);
        moved.Join(this, x + 1, y, right * (1 - down), Add);
        moved.Join(this, x, y + 1, (1 - right) * down, Add);
        moved.Join(this, x + 1, y + 1, right * down, Add);
        return moved;
    }

    /// <summary>The shape in white.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Piece Picture(SKPointI corner)
    {
        using var room = new Scratch<uint>(width * height);
        var bytes = room.Span;
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] = (uint)(this[i] * 255 + .5f) * 0x01010101;
        return Piece.Trim(SKRectI.Create(corner.X, corner.Y, width, height), bytes);
    }

    delegate void Joining(ReadOnlySpan<float> from, Span<float> to, float by);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Join(Cover from, int dx, int dy, float by, Joining joining)
    {
        // Columns that overlap after the shift; none are left once it is as wide as the grid.
        var length = width - Math.Abs(dx);
        for (var y = Math.Max(0, dy); y < Math.Min(height, height + dy) && length > 0; y++)
            joining(
                from.pixels.Span.Slice((y - dy) * width + Math.Max(0, -dx), length),
                pixels.Span.Slice(y * width + Math.Max(0, dx), length),
                by
            );
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Add(ReadOnlySpan<float> from, Span<float> to, float weight)
    {
        var a = MemoryMarshal.Cast<float, Vector<float>>(from);
        var b = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < b.Length; i++)
            b[i] += a[i] * weight;
        // The casts drop an incomplete last vector, so its pixels follow singly.
        for (var i = b.Length * Vector<float>.Count; i < to.Length; i++)
            to[i] += from[i] * weight;
    }

    /// <summary>What pixels get of those that the shape at least touches, with so much of the border left over.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Reach(ReadOnlySpan<float> from, Span<float> to, float left)
    {
        var a = MemoryMarshal.Cast<float, Vector<float>>(from);
        var b = MemoryMarshal.Cast<float, Vector<float>>(to);
        var more = new Vector<float>(left);
        for (var i = 0; i < b.Length; i++)
        {
            // Without the test for above 0, empty pixels would offer the border as well and fill
            // the whole grid.
            var gives = Vector.Min(a[i] + more, Vector<float>.One);
            b[i] = Vector.Max(b[i], Vector.ConditionalSelect(Vector.GreaterThan(a[i], default), gives, default));
        }
        for (var i = b.Length * Vector<float>.Count; i < to.Length; i++)
            if (from[i] > 0)
                to[i] = Math.Max(to[i], Math.Min(from[i] + left, 1));
    }
}
