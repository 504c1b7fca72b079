namespace Vendral.Toolkit.Text;

public static class TextExtensions
{
    extension(ColorUtils)
    {
        /// <summary>From 0xRRGGBBAA.</summary>
        public static Colour FromHex(uint color) => Colour.Parse($"{color:X8}");
    }

    /// <summary>Reads "RRGGBB" or "RRGGBBAA", with or without "#"; fails for anything else.</summary>
    public static Colour ToColor(this string text) => Colour.Parse(text);

    /// <summary>The first letter large, all others small.</summary>
    public static string ToUpperFirst(this string? value) =>
        string.IsNullOrEmpty(value) ? "" : char.ToUpperInvariant(value[0]) + value[1..].ToLowerInvariant();
}
