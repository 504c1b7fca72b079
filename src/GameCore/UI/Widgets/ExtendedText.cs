using System.Globalization;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>
/// One line for names that players chose. It ends in "..." where it is too long even in the smallest letters, which by
/// themselves are no smaller.
/// </summary>
public sealed class ExtendedText : Label
{
    const string Dots = "...";

    /// <summary>More than any box holds. Each letter that is dropped costs a measuring, and a server may send any length.</summary>
    const int MostCharacters = 200;

    string whole = "";
    (string Text, float Width, TextStyle Style) fitted;

    public ExtendedText() => Smallest = 1;

    /// <summary>All of it, whatever is seen.</summary>
    public override string Text
    {
        get => whole;
        set => whole = value ?? "";
    }

    /// <summary>What is seen at the present width.</summary>
    public string UpdatedText
    {
        get
        {
            Shorten();
            return base.Text;
        }
    }

    public override void Draw(Pen pen)
    {
        Shorten();
        base.Draw(pen);
    }

    void Shorten()
    {
        var width = Node.Size.X;
        if (fitted == (whole, width, Style))
            return;
        fitted = (whole, width, Style);
        var line = string.Concat(whole.Take(MostCharacters).Select(c => char.IsControl(c) ? ' ' : c));
        base.Text = line;
        // where letters begin, so that none is cut in two
        var starts = StringInfo.ParseCombiningCharacters(line);
        for (var kept = starts.Length - 1; kept >= 0 && Wanted().X * Smallest > width; kept--)
            base.Text = line[..starts[kept]].TrimEnd() + Dots;
    }
}
