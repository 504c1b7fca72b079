using System.Globalization;

namespace Vendral.Engine;

/// <summary>The emoji of which the content has a picture. It is named by its code points, like "2764-fe0f".</summary>
sealed class Emoji(IEnumerable<string> names)
{
    const string Atlas = "art/emoji";
    const char VariationSelector = '\uFE0F';

    /// <summary>By their first characters, and the longest first.</summary>
    readonly Dictionary<char, (string Written, string Name)[]> known = names
        .Select(name => (Written: Write(name), Name: name))
        .OrderByDescending(emoji => emoji.Written.Length)
        .GroupBy(emoji => emoji.Written[0])
        .ToDictionary(group => group.Key, group => group.ToArray());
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
        foreach (var (written, name) in known.GetValueOrDefault(text[0], []))
            if (text.StartsWith(written))
                return (name, written.Length + TrailingLength(text[written.Length..]));
        return null;
    }

    /// <summary>Without a selector at the end, which many programs leave out.</summary>
    static string Write(string name) =>
        string.Concat(name.Split('-').Select(point => char.ConvertFromUtf32(int.Parse(point, NumberStyles.HexNumber))))
            .TrimEnd(VariationSelector);

    /// <summary>Selectors, joiners and skin tones that no picture has would stand behind it as empty boxes.</summary>
    static int TrailingLength(ReadOnlySpan<char> text)
    {
        var length = 0;
        foreach (var rune in text.EnumerateRunes())
        {
            if (rune.Value is not (VariationSelector or 0x200D or (>= 0x1F3FB and <= 0x1F3FF)))
                break;
            length += rune.Utf16SequenceLength;
        }
        return length;
    }
}
