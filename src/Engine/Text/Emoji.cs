using System.Text;

namespace Vendral.Engine;

/// <summary>The emoji of which the content has a picture. It is named by its code points, like "2764-fe0f".</summary>
sealed class Emoji(IEnumerable<string> names)
{
    const string Atlas = "art/emoji";
    const string VariationSelector = "fe0f";

    /// <summary>No emoji begins below this character, and most letters do.</summary>
    const char First = '\u2000';

    readonly HashSet<string> names = [.. names];
    readonly int mostCodePoints = names.Select(name => name.Count('-') + 1).DefaultIfEmpty().Max();
    readonly Dictionary<string, Sprite> pictures = [];

    public Emoji()
        : this(Assets.Exists(Atlas) ? Assets.Load<Atlas>(Atlas).Needed().Names : []) { }

    public Sprite Picture(string name) =>
        pictures.TryGetValue(name, out var known)
            ? known
            : pictures[name] = Assets.Load<Sprite>($"{Atlas}#{name}").Needed();

    /// <summary>The longest one with which the text begins, and how many characters it takes.</summary>
    public (string Name, int Length)? Find(ReadOnlySpan<char> text)
    {
        if (text[0] < First)
            return null;
        (string Name, int Length)? found = null;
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
        return found is var (emoji, end) ? (emoji, end + TrailingLength(text[end..])) : null;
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
}
