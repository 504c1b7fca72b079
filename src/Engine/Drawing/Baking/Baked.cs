using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>A part of a drawing as pixels: its shapes, and their outline in white to be tinted.</summary>
sealed record Baked(string Name, Piece Fill, Piece Outline)
{
    public static Baked Read(BinaryReader file) => new(file.ReadString(), Piece.Read(file), Piece.Read(file));

    public void Write(BinaryWriter file)
    {
        file.Write(Name);
        Fill.Write(file);
        Outline.Write(file);
    }
}

/// <summary>Pixels and where they lie in their drawing.</summary>
sealed record Piece(SKRectI Place, uint[] Pixels)
{
    /// <summary>Leaves out rows and columns without any colour.</summary>
    public static Piece Trim(SKRectI place, ReadOnlySpan<uint> pixels)
    {
        var (width, height) = (place.Width, place.Height);
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }
        if (right == 0)
            return new(SKRectI.Create(place.Left, place.Top, 1, 1), [0]);
        var kept = new uint[(right - left) * (bottom - top)];
        for (var y = top; y < bottom; y++)
            pixels.Slice(y * width + left, right - left).CopyTo(kept.AsSpan((y - top) * (right - left)));
        return new(SKRectI.Create(place.Left + left, place.Top + top, right - left, bottom - top), kept);
    }

    public SKImage Picture() =>
        SKImage.FromPixelCopy(
            new SKImageInfo(Place.Width, Place.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            MemoryMarshal.AsBytes(Pixels.AsSpan())
        );

    public static Piece Read(BinaryReader file)
    {
        var place = SKRectI.Create(file.ReadInt32(), file.ReadInt32(), file.ReadInt32(), file.ReadInt32());
        var pixels = new uint[checked(place.Width * place.Height)];
        file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(pixels.AsSpan()));
        return new(place, pixels);
    }

    public void Write(BinaryWriter file)
    {
        file.Write(Place.Left);
        file.Write(Place.Top);
        file.Write(Place.Width);
        file.Write(Place.Height);
        file.Write(MemoryMarshal.AsBytes(Pixels.AsSpan()));
    }
}
