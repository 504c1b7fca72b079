namespace Vendral.Engine;

/// <summary>Chooses where the lines of wrapped text end. The player's language has a say in it.</summary>
public sealed class LineBreaks
{
    // each outweighs what stands below it: a word is broken only where it must be, and so on down to uneven lines
    const double InWord = 1e7;
    const double Bound = 1e6;
    const double Poor = 1e5;
    const double Line = 1e2;

    const int LongestTie = 8;

    readonly List<int> ends = [];
    HashSet<string> ties = [];
    (double Cost, int First)[] ways = [];

    /// <summary>Takes the words that go with the next one, such as prepositions. Words of one letter always do.</summary>
    public void Tie(IEnumerable<string> words) => ties = new(words, StringComparer.OrdinalIgnoreCase);

    /// <summary>Some word of the last text was wider than a whole line.</summary>
    internal bool HasBrokenWord { get; private set; }

    /// <summary>The end of each line. A width of 0 wraps nothing. The list is used again.</summary>
    /// <param name="fills">Whether each line takes as much as it can, or all are as even as can be.</param>
    internal List<int> Find(ReadOnlySpan<Glyph> text, float width, bool fills)
    {
        ends.Clear();
        HasBrokenWord = false;
        if (width > 0)
            Wrap(text, width, fills);
        else
            for (var i = 0; i < text.Length; i++)
                if (text[i].Letter == '\n')
                    ends.Add(i + 1);
        if (ends is [] || ends[^1] < text.Length || text[^1].Letter == '\n')
            ends.Add(text.Length);
        return ends;
    }

    /// <summary>Finds the best way to each place in the text, by the best ways to those before it.</summary>
    void Wrap(ReadOnlySpan<Glyph> text, float width, bool fills)
    {
        if (ways.Length <= text.Length)
            ways = new (double, int)[2 * text.Length + 1];
        for (var end = 1; end <= text.Length; end++)
        {
            // a line never ends between two blanks: thousands of them would else be measured again at each
            if (end < text.Length && IsBlank(text[end - 1]) && IsBlank(text[end]))
            {
                ways[end] = (ways[end - 1].Cost + InWord, end - 1);
                continue;
            }
            var (best, room) = ((Cost: double.PositiveInfinity, First: end - 1), 0f);
            for (var first = end - 1; first >= 0 && (first == end - 1 || text[first].Letter != '\n'); first--)
            {
                // blanks may hang over the end of a line
                if (room > 0 || !IsBlank(text[first]) && text[first].Letter != '\n')
                    room += text[first].Width;
                if (room > width + .01f && first < end - 1)
                    break;
                // among equals the shortest last line wins, and so all lines before it are full
                var slack = fills ? 0 : 1 - room / width;
                if (ways[first].Cost + slack * slack is var cost && cost < best.Cost)
                    best = (cost, first);
            }
            ways[end] = (best.Cost + Line + (end < text.Length ? Rate(text, end - 1) : 0), best.First);
        }
        for (var end = text.Length; end > 0; end = ways[end].First)
        {
            ends.Add(end);
            HasBrokenWord |= end < text.Length && Rate(text, end - 1) >= InWord;
        }
        ends.Reverse();
    }

    static bool IsBlank(in Glyph glyph) => glyph.Letter is ' ' or '\t';

    /// <summary>How bad it is to end a line behind this glyph.</summary>
    double Rate(ReadOnlySpan<Glyph> text, int i) =>
        text[i].Letter switch
        {
            '\n' => 0,
            ' ' or '\t' when IsTied(text[..i], text[i + 1].Letter) || text[i + 1].Letter is '–' or '—' => Poor,
            ' ' or '\t' => 0,
            '\u00a0' => Bound,
            '-' or '–' or '—' when i > 0 && text[i - 1].Letter is not (' ' or '\n') => 0,
            _ => InWord,
        };

    /// <summary>Whether the last word of this text goes with the next one, as a number does with what it counts.</summary>
    bool IsTied(ReadOnlySpan<Glyph> text, char next)
    {
        if (text.Length > 0 && char.IsDigit(text[^1].Letter))
            return char.IsLetter(next);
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
