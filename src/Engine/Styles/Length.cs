using System.Globalization;

namespace Vendral.Engine;

/// <summary>
/// A length in a style, such as "9", ".1h+2" or "min(9, .28h)": in interface units, in widths or heights of the whole
/// box, or in per cent of what the length is a part of.
/// </summary>
delegate float Length(Vector2 box, float whole);

static class Lengths
{
    public static readonly Length None = (_, _) => 0;
    public static readonly Length One = (_, _) => 1;
    public static readonly Length Half = (_, whole) => whole / 2;

    /// <summary>Reads one length, or throws a <see cref="FormatException"/>.</summary>
    public static Length Read(string text)
    {
        text = text.Trim();
        if (text.StartsWith("min(") || text.StartsWith("max("))
        {
            if (!text.EndsWith(')') || text.Split(',') is not [var first, var second])
                throw No(text);
            var (a, b) = (Read(first[4..]), Read(second[..^1]));
            return text[1] == 'i'
                ? (box, whole) => Math.Min(a(box, whole), b(box, whole))
                : (box, whole) => Math.Max(a(box, whole), b(box, whole));
        }
        if (text.IndexOf('+') is > 0 and var plus)
        {
            var (a, b) = (Read(text[..plus]), Read(text[(plus + 1)..]));
            return (box, whole) => a(box, whole) + b(box, whole);
        }
        var unit = text.Length > 0 ? text[^1] : ' ';
        var digits = unit is 'w' or 'h' or '%' ? text[..^1] : text;
        if (!float.TryParse(digits, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            throw No(text);
        return unit switch
        {
            'w' => (box, _) => number * box.X,
            'h' => (box, _) => number * box.Y,
            '%' => (_, whole) => number / 100 * whole,
            _ => (_, _) => number,
        };
    }

    /// <summary>Reads lengths parted by blanks; what stands in brackets may hold blanks, too.</summary>
    public static Length[] ReadAll(string text) =>
        [.. text.Replace(", ", ",").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Read)];

    /// <summary>Left, top, right and bottom; two for the sides and for above and below; or one for all.</summary>
    public static Length[] ReadSides(string text) =>
        ReadAll(text) switch
        {
            [var all] => [all, all, all, all],
            [var x, var y] => [x, y, x, y],
            { Length: 4 } sides => sides,
            _ => throw new FormatException($"\"{text}\" are not one, two or four lengths"),
        };

    static FormatException No(string text) => new($"\"{text}\" is no length like 9, .1h, 50%, 1.3+.1h or min(9, .28h)");
}
