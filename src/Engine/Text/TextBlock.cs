using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>A text that is shaped, wrapped and measured once and then drawn in many frames.</summary>
public sealed class TextBlock
{
    /// <summary>From one size to the next, for text that is changing its size.</summary>
    const float Step = 1.25f;

    /// <summary>In pixels; larger letters are stretched.</summary>
    const float Largest = 400;

    string text = "";
    TextStyle? style;
    float width;
    bool rich;
    readonly List<Glyph> glyphs = [];
    readonly List<Line> lines = [];
    float lastScale;

    /// <summary>In interface units, after <see cref="Set"/>.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>The number of characters, markup not counted.</summary>
    public int Length { get; private set; }

    /// <summary>A line ends within a word, since that is wider than the text may be.</summary>
    public bool HasBrokenWord { get; private set; }

    /// <summary>Used in place of the style's colour; changing it lays nothing out.</summary>
    public Colour? Colour { get; set; }

    /// <summary>
    /// Lays the text out again where anything differs. A width of 0 or less never wraps. Markup counts only when rich:
    /// what players write is drawn letter by letter. Emoji become pictures, rich or not.
    /// </summary>
    public void Set(string text, TextStyle style, float width, bool rich = false)
    {
        width = Math.Max(0, width);
        if (text == this.text && width == this.width && rich == this.rich && style == this.style)
            return;
        (this.text, this.style, this.width, this.rich) = (text, style, width, rich);
        glyphs.Clear();
        Length = Context.Current.Part<Shaper>().Shape(text, style, rich, glyphs);
        Wrap(style);
    }

    /// <summary>
    /// The box of a character, from the upper left corner of the text, y upwards (so mostly negative). Behind the last
    /// one it is an empty box where a caret would stand. It begins where the character does: one that is read from right
    /// to left has a negative width.
    /// </summary>
    public Rect Glyph(int index)
    {
        foreach (var line in lines)
            for (var i = line.First; i < line.End; i++)
                if (glyphs[i].Index >= index)
                    return new(
                        glyphs[i].Start,
                        -line.Bottom,
                        glyphs[i].Index == index ? glyphs[i].End - glyphs[i].Start : 0,
                        line.Height
                    );
        if (lines.Count == 0)
            return default;
        var last = lines[^1];
        return new(last.End > last.First ? glyphs[last.End - 1].End : last.X, -last.Bottom, 0, last.Height);
    }

    /// <summary>The character before which a caret at this point would stand.</summary>
    public int IndexAt(Vector2 point)
    {
        for (var l = 0; l < lines.Count; l++)
        {
            var line = lines[l];
            if (-point.Y > line.Bottom && l < lines.Count - 1)
                continue;
            var (nearest, distance) = (Length, float.PositiveInfinity);
            for (var i = line.First; i < line.End; i++)
                if (Math.Abs(point.X - glyphs[i].Start) is var other && other < distance)
                    (nearest, distance) = (glyphs[i].Index, other);
            // behind the end of a wrapped line the caret stays on that line
            var isBehind = l == lines.Count - 1 && Math.Abs(point.X - Glyph(Length).X) < distance;
            return isBehind ? Length : nearest;
        }
        return 0;
    }

    /// <summary>Draws all outlines, then all faces, so that no outline lies on its neighbour.</summary>
    internal void Draw(Pen pen, Vector2 upperLeft, float alpha)
    {
        if (style == null)
            return;
        // one that grows or shrinks makes do with a few sizes, and gets its own when it comes to rest
        var scale = pen.Scale;
        var baked =
            lastScale == 0 || lastScale == scale ? scale : MathF.Pow(Step, MathF.Ceiling(MathF.Log(scale, Step)));
        lastScale = scale;
        var stamps = Context.Current.Part<Stamps>();
        if (style.Outline > 0)
            Print(outlines: true);
        Print(outlines: false);

        void Print(bool outlines)
        {
            foreach (var line in lines)
            foreach (ref readonly var glyph in CollectionsMarshal.AsSpan(glyphs)[line.First..line.End])
            {
                if (!outlines && glyph.Picture is { } picture)
                    pen.Quad(picture, PictureIn(line, glyph).Move(upperLeft), Engine.Colour.White.Fade(alpha));
                if (glyph.Face == null || glyph.Letter == ' ')
                    continue;
                var pixels = Math.Clamp(MathF.Round(glyph.Size * baked * 4) / 4, 1, Largest);
                var foot = upperLeft + new Vector2(glyph.X + glyph.Shift.X, -line.Baseline - glyph.Shift.Y);
                var (place, between) = pen.Letter(foot, glyph.Size / pixels, baked == scale && pixels < Largest);
                var kind = new Stamps.Kind(glyph.Face, glyph.Id, pixels, between);
                var colour = glyph.Colour ?? Colour ?? style.Colour;
                if (outlines)
                    (kind, colour) = (kind with { Outline = style.Outline, Drop = style.Drop }, style.Ink);
                else if (style.Shine)
                    (kind, colour) = (kind with { Shine = colour with { A = 1 } }, new(1, 1, 1, colour.A));
                if (pen.Notes is { } notes)
                    notes.Add(kind);
                else if (stamps.Find(kind) is { } stamp)
                    pen.Print(stamp, place, colour.Fade(alpha));
            }
        }
    }

    /// <summary>A little larger than the letters beside it, or it would look smaller.</summary>
    static Rect PictureIn(in Line line, in Glyph glyph)
    {
        var side = glyph.Size * 1.05f;
        return new(glyph.X + (glyph.Width - side) / 2, -line.Bottom + (line.Height - side) / 2, side, side);
    }

    void Wrap(TextStyle style)
    {
        lines.Clear();
        var all = CollectionsMarshal.AsSpan(glyphs);
        var (first, top, widest) = (0, 0f, 0f);
        var breaks = Context.Current.Part<LineBreaks>();
        foreach (var end in breaks.Find(all, width, style.Fills))
        {
            var (x, size, right, last) = (0f, 0f, 0f, end);
            // blanks that end the line take no room on its left, either
            while (last > first && all[last - 1].Letter == ' ')
                last--;
            for (int i = first, next; i < end; i = next)
            {
                next = i + 1;
                while (all[i].IsRightToLeft && next < last && all[next].IsRightToLeft)
                    next++;
                for (var k = next - 1; k >= i; k--)
                {
                    all[k].X = x;
                    x += all[k].Width;
                    size = Math.Max(size, all[k].Size);
                    if (all[k].Letter is not (' ' or '\t'))
                        right = x;
                }
            }
            if (end == first)
                size = style.Size;
            var height = size * style.Leading;
            // puts the middle of the capitals into the middle of the line
            var baseline = top + height / 2 + size * .3555f;
            top += height;
            lines.Add(new(first, end, right, baseline, top, height));
            widest = Math.Max(widest, right);
            first = end;
        }
        HasBrokenWord = breaks.HasBrokenWord;
        Size = new(widest, top);
        foreach (ref var line in CollectionsMarshal.AsSpan(lines))
        {
            line.X = (widest - line.X) * style.Align;
            foreach (ref var glyph in all[line.First..line.End])
                glyph.X += line.X;
        }
    }

    /// <summary>X is its width until the text is aligned, then its left end.</summary>
    record struct Line(int First, int End, float X, float Baseline, float Bottom, float Height);
}
