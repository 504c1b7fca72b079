using System.Text.Json.Nodes;

namespace Vendral.Toolkit.Text;

public static class TextExtensions
{
    extension(ColorUtils)
    {
        /// <summary>From 0xRRGGBBAA.</summary>
        public static Colour FromHex(uint color) => Colour.Parse($"{color:X8}");
    }

    extension(Security)
    {
        /// <summary>The signature of a file: the random key, "-" and a digest of key, secret and the file's own.</summary>
        public static string GetMD5Hash(string randKey, string secret, byte[] file) =>
            Security.GetMD5Hash(randKey, secret, Security.DigestOf(file));
    }

    /// <summary>For a server that takes one value without a name.</summary>
    public static void AddRequestValue(this NetworkRequest request, JsonNode? parameters) =>
        request.AddRequestValue("", parameters);

    /// <summary>Reads "RRGGBB" or "RRGGBBAA", with or without "#"; fails for anything else.</summary>
    public static Colour ToColor(this string text) => Colour.Parse(text);

    /// <summary>The first letter large, all others small.</summary>
    public static string ToUpperFirst(this string? value) =>
        string.IsNullOrEmpty(value) ? "" : char.ToUpperInvariant(value[0]) + value[1..].ToLowerInvariant();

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
