using System.Globalization;

namespace Vendral.GameCore.Core;

public static class StringExtensions
{
    /// <summary>The first letter large, all others small.</summary>
    public static string ToUpperFirst(this string? value) =>
        string.IsNullOrEmpty(value) ? "" : char.ToUpperInvariant(value[0]) + value[1..].ToLowerInvariant();

    /// <summary>Breaks a text at blanks into lines of about so many characters.</summary>
    public static string Wrap(this string text, int max)
    {
        var count = 0;
        var lines = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .GroupBy(word =>
            {
                var used = count % max;
                if (used + word.Length + 1 >= max)
                    count += max - used;
                count += word.Length + 1;
                return count / max;
            })
            .Select(line => string.Join(' ', line));
        return string.Join('\n', lines);
    }
}

/// <summary>Reads numbers that people wrote; what is none is 0.</summary>
public static class ParseExtensions
{
    public static int IntParse(string? text) => int.TryParse(text, out var value) ? value : 0;

    /// <summary>Takes a decimal point or a decimal comma, and no group signs: "1,5" is never 15.</summary>
    public static float FloatParse(string? text) =>
        float.TryParse(text?.Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : 0;
}
