/*
 * Holds a colour as four floats, reads it from text and turns it into text, Skia's colours or a
 * packed integer. TryParse does the reading, and Parse turns its false into an exception. Mixing,
 * fading and multiplying clamp nothing; the byte conversions round and clamp, while SKColorF gets
 * the channels as they are.
 */
using System.Globalization;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>A colour with straight alpha, each channel from 0 to 1.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(0, 0, 0, 0);

    /// <summary>Reads "RRGGBB" or "RRGGBBAA", with or without a leading "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        colour = White;
        var hex = text.Trim().TrimStart('#');
        if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.HexNumber, null, out var bits))
            return false;
        // Opaque alpha is added as the lowest byte, so one unpacking serves both lengths: FFC53D
        // becomes FFC53DFF.
        if (hex.Length == 6)
            bits = (bits << 8) | 0xFF;
        colour = new((bits >> 24) / 255f, ((bits >> 16) & 255) / 255f, ((bits >> 8) & 255) / 255f, (bits & 255) / 255f);
        return true;
    }

    public static Colour Parse(string text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"\"{text}\" is no colour like #FFC53D");

    public static Colour Mix(Colour a, Colour b, float share) =>
        new(a.R + (b.R - a.R) * share, a.G + (b.G - a.G) * share, a.B + (b.B - a.B) * share, a.A + (b.A - a.A) * share);

    public Colour Fade(float alpha) => this with { A = A * alpha };

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static implicit operator SKColor(Colour c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    public static implicit operator SKColorF(Colour c) => new(c.R, c.G, c.B, c.A);

    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    /// <summary>Faded, as 0xAARRGGBB. It is asked for every quad, so all channels are worked at once.</summary>
    internal uint Packed(float alpha)
    {
        // Blue comes first because lane 0 ends in the lowest byte.
        var channels = Vector128.Create(B, G, R, A * alpha) * 255 + Vector128.Create(.5f);
        // Clamped before packing, as a value above 255 would spill into the next channel's bits.
        var bytes = Vector128.ConvertToInt32Native(Vector128.ClampNative(channels, default, Vector128.Create(255f)));
        return (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
    }

    /// <summary>
    /// The cast cuts off fractions, so the added half rounds: 0.5 gives 127.5 + 0.5 = 128.
    /// </summary>
    static byte Byte(float channel) => (byte)Math.Clamp(channel * 255 + .5f, 0, 255);
}
