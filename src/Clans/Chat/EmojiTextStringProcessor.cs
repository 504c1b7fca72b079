using System.Globalization;
using System.Text;

namespace Vendral.Clans.Chat;

/// <param name="ResultString">As long as the text was, so that a caret stands at the same index in both.</param>
/// <param name="EmojisByIndex">Where a square is kept free, and for which picture.</param>
public readonly record struct EmojiTextString(string ResultString, (int Index, string Name)[] EmojisByIndex);

/// <summary>Finds the emoji of which there is a picture. A picture is named by its code points, like "2764-fe0f".</summary>
public sealed class EmojiTextStringProcessor
{
    const string AtlasPath = "art/emoji";
    const string VariationSelector = "fe0f";
    const char Placeholder = '\uFFFC';
    const char Nothing = '\u200B';

    /// <summary>No emoji begins below this code point, and most letters do.</summary>
    const int FirstSymbol = 0x2000;

    readonly HashSet<string> names;
    readonly int mostCodePoints;
    readonly Dictionary<string, Sprite> sprites = [];

    public EmojiTextStringProcessor()
        : this(Assets.Load<Atlas>(AtlasPath).Needed().Names) { }

    public EmojiTextStringProcessor(IEnumerable<string> spriteNames)
    {
        names = [.. spriteNames];
        mostCodePoints = names.Max(name => name.Count('-')) + 1;
    }

    public Sprite GetSpriteByName(string name) =>
        sprites.TryGetValue(name, out var known)
            ? known
            : sprites[name] = Assets.Load<Sprite>($"{AtlasPath}#{name}").Needed();

    public EmojiTextString Process(string text)
    {
        var result = new StringBuilder(text.Length);
        List<(int, string)> emojis = [];
        while (result.Length < text.Length)
        {
            var rest = text.AsSpan(result.Length);
            Rune.DecodeFromUtf16(rest, out var rune, out var length);
            if (rune.Value >= FirstSymbol && LongestEmoji(rest) is var (name, taken))
            {
                emojis.Add((result.Length, name));
                result.Append(Placeholder).Append(Nothing, taken + TrailingLength(rest[taken..]) - 1);
            }
            else if (StandIn(rune) is { } standIn)
                result.Append(standIn, length);
            else
                result.Append(rest[..length]);
        }
        return new(result.ToString(), [.. emojis]);
    }

    (string Name, int Length)? LongestEmoji(ReadOnlySpan<char> text)
    {
        (string, int)? found = null;
        var (name, taken) = ("", 0);
        for (var count = 0; count < mostCodePoints && taken < text.Length; count++)
        {
            Rune.DecodeFromUtf16(text[taken..], out var rune, out var length);
            (name, taken) = (count == 0 ? $"{rune.Value:x}" : $"{name}-{rune.Value:x}", taken + length);
            if (names.Contains(name))
                found = (name, taken);
            else if (count == 0 && names.Contains($"{name}-{VariationSelector}"))
                found = ($"{name}-{VariationSelector}", taken);
        }
        return found;
    }

    /// <summary>Selectors, joiners and skin tones that no picture has would stand behind it as empty boxes.</summary>
    static int TrailingLength(ReadOnlySpan<char> text)
    {
        var length = 0;
        foreach (var rune in text.EnumerateRunes())
        {
            if (rune.Value is not (0xFE0F or 0x200D or (>= 0x1F3FB and <= 0x1F3FF)))
                break;
            length += rune.Utf16SequenceLength;
        }
        return length;
    }

    /// <summary>For what would break lines, turn the text round or pass for a picture. Null for all else.</summary>
    static char? StandIn(Rune rune) =>
        rune.Value is Placeholder or 0xFFFD
            ? '?'
            : Rune.GetUnicodeCategory(rune) switch
            {
                UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => ' ',
                UnicodeCategory.Format => Nothing,
                _ => null,
            };
}
