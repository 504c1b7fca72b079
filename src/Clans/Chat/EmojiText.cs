using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Vendral.Clans.Chat;

/// <summary>What a player wrote: never markup, never more than a box can hold, and its emoji as pictures.</summary>
public sealed class EmojiText : Label
{
    string whole = "";
    EmojiTextString shown = new("", []);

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
            shown = Processor.Process(Shorten(whole, MaxSymbols));
            base.Text = shown.ResultString;
        }
    }

    static EmojiTextStringProcessor Processor => Context.Current.Part<EmojiTextStringProcessor>();

    /// <summary>The dots count, and no character is cut in two.</summary>
    public static string Shorten(string text, int maxSymbols)
    {
        const string dots = "...";
        if (text.Length <= maxSymbols)
            return text;
        var kept = Math.Max(0, maxSymbols - dots.Length);
        return text[..(kept > 0 && char.IsHighSurrogate(text[kept - 1]) ? kept - 1 : kept)] + dots;
    }

    public override void Draw(Pen pen)
    {
        base.Draw(pen);
        foreach (var (index, name) in shown.EmojisByIndex)
        {
            var box = Glyph(index);
            var side = box.Width * 1.05f;
            var square = Matrix3x2.CreateScale(side) * Matrix3x2.CreateTranslation(box.Centre - new Vector2(side / 2));
            pen.Quad(Processor.GetSpriteByName(name), square, Colour.White.Fade(Colour.A), default);
        }
    }
}
