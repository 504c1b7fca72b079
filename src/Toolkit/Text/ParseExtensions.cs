using System.Globalization;

namespace Vendral.Toolkit.Text;

/// <summary>Reads numbers that people wrote; what is none is 0.</summary>
public static class ParseExtensions
{
    public static int IntParse(string? text) => TryIntParse(text, out var value) ? value : 0;

    public static float FloatParse(string? text) => TryFloatParse(text, out var value) ? value : 0;

    public static bool TryIntParse(string? text, out int value) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out value);

    /// <summary>Takes a decimal point or a decimal comma, and no group signs: "1,5" is never 15.</summary>
    public static bool TryFloatParse(string? text, out float value) =>
        float.TryParse(text?.Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
