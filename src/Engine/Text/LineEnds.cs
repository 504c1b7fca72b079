namespace Vendral.Engine;

/// <summary>Where lines of wrapped text end well, which the player's language has a say in.</summary>
public sealed class LineEnds
{
    const int LongestTie = 8;

    HashSet<string> ties = [];

    /// <summary>Takes the words that go with the next one, such as prepositions. Words of one letter always do.</summary>
    public void Tie(IEnumerable<string> words) => ties = new(words, StringComparer.OrdinalIgnoreCase);

    /// <summary>How well a line would end behind this glyph.</summary>
    internal LineEnd After(ReadOnlySpan<Glyph> all, int i) =>
        all[i].Letter switch
        {
            ' ' or '\t' when IsTied(all[..i]) || i + 1 < all.Length && all[i + 1].Letter is '–' or '—' => LineEnd.Poor,
            ' ' or '\t' => LineEnd.Good,
            '-' or '–' or '—' when i > 0 && all[i - 1].Letter is not (' ' or '\n') => LineEnd.Good,
            _ => LineEnd.None,
        };

    internal bool AnyWithin(ReadOnlySpan<Glyph> text)
    {
        for (var i = 0; i < text.Length - 1; i++)
            if (After(text, i) != LineEnd.None)
                return true;
        return false;
    }

    /// <summary>Whether the last word of this text goes with the next one.</summary>
    bool IsTied(ReadOnlySpan<Glyph> text)
    {
        Span<char> word = stackalloc char[LongestTie];
        var length = 0;
        while (length < text.Length && char.IsLetterOrDigit(text[^(length + 1)].Letter))
        {
            if (++length > LongestTie)
                return false;
            word[^length] = text[^length].Letter;
        }
        return length == 1 || length > 1 && ties.GetAlternateLookup<ReadOnlySpan<char>>().Contains(word[^length..]);
    }
}

enum LineEnd
{
    None,

    /// <summary>For want of another: it parts a word from the one that it goes with, or leaves a dash to the next line.</summary>
    Poor,
    Good,
}
