namespace Vendral.GameCore.Core;

public static class StringExtensions
{
    /// <summary>Breaks a text at blanks into lines of about so many characters.</summary>
    public static string Wrap(this string text, int max)
    {
        var charCount = 0;
        var lines = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .GroupBy(word => CharCount(word, max, ref charCount) / max)
            .Select(line => string.Join(' ', line));
        return string.Join('\n', lines);
    }

    /// <summary>Counts on to the end of a word, from the start of the next line where it does not fit.</summary>
    static int CharCount(string word, int max, ref int charCount)
    {
        var used = charCount % max;
        if (used + word.Length + 1 >= max)
            charCount += max - used;
        return charCount += word.Length + 1;
    }
}
