using System.Globalization;

namespace Vendral.Clans.Chat;

/// <summary>What a player wrote: never markup, never more than a box can hold, and nothing that breaks its lines.</summary>
public sealed class EmojiText : Label
{
    const char Nothing = '\u200B';

    string whole = "";

    /// <summary>A bubble is as wide as its words would be in one line, and even lines would leave half of it empty.</summary>
    public EmojiText() => Fills = true;

    /// <summary>Longer text ends in dots.</summary>
    public int MaxSymbols { get; set; } = 600;

    public override string Text
    {
        get => whole;
        set
        {
            if (whole == value)
                return;
            whole = value ?? "";
            base.Text = string.Concat(Shorten(whole, MaxSymbols).Select(Plain));
        }
    }

    /// <summary>The dots count, and no character is cut in two.</summary>
    public static string Shorten(string text, int maxSymbols)
    {
        const string dots = "...";
        return text.Length <= maxSymbols ? text : Field.Cut(text, Math.Max(0, maxSymbols - dots.Length)) + dots;
    }

    /// <summary>A caret stands at the same index in both texts, so each character has one in its place.</summary>
    static char Plain(char letter) =>
        char.GetUnicodeCategory(letter) switch
        {
            UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => ' ',
            // it joins the parts of emoji
            UnicodeCategory.Format when letter != '\u200D' => Nothing,
            _ => letter,
        };
}
