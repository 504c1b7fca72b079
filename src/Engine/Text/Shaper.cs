using System.Globalization;

namespace Vendral.Engine;

/// <summary>A shaped letter, or what stands in its place.</summary>
struct Glyph
{
    /// <summary>Its first character's place in the text, markup not counted.</summary>
    public int Index;
    public char Letter;

    /// <summary>Null for pictures and line ends.</summary>
    public Fonts.Face? Face;
    public Sprite? Picture;

    /// <summary>So are its neighbours of the same kind: the first of them stands on the right.</summary>
    public bool IsRightToLeft;
    public ushort Id;
    public float Size;
    public Colour? Colour;
    public float Width;
    public Vector2 Shift;

    /// <summary>Its left edge, from the left edge of the text.</summary>
    public float X;

    /// <summary>Where a caret before it stands, and one behind it.</summary>
    public readonly float Start => IsRightToLeft ? X + Width : X;
    public readonly float End => IsRightToLeft ? X : X + Width;
}

/// <summary>Turns text into glyphs, in the order in which they are read.</summary>
sealed class Shaper : IDisposable
{
    /// <summary>Of accents on one letter. What players write could else cover the lines above and below.</summary>
    const int MostMarks = 3;

    readonly Fonts fonts = Context.Current.Part<Fonts>();
    readonly Emoji emoji = Context.Current.Part<Emoji>();
    readonly HarfBuzzSharp.Buffer buffer = new();
    readonly Stack<Colour?> colours = [];
    readonly Stack<float> sizes = [];
    int markup;

    /// <summary>Returns the number of characters that are not markup.</summary>
    public int Shape(string text, TextStyle style, bool rich, List<Glyph> glyphs)
    {
        colours.Clear();
        colours.Push(null);
        sizes.Clear();
        sizes.Push(style.Size);
        markup = 0;
        var face = fonts[style.Font];
        var letters = style.Caps ? text.ToUpperInvariant() : text;
        var from = 0;
        for (var at = rich ? text.IndexOf('<') : -1; at >= 0; at = text.IndexOf('<', at + 1))
        {
            var (colour, size) = (colours.Peek(), sizes.Peek());
            var length = Markup(text.AsSpan(at));
            if (length == 0)
                continue;
            Shape(letters, from, at, face, size, colour, glyphs);
            markup += length;
            from = at + length;
        }
        Shape(letters, from, text.Length, face, sizes.Peek(), colours.Peek(), glyphs);
        return text.Length - markup;
    }

    public void Dispose() => buffer.Dispose();

    /// <summary>Carries out the markup at the beginning of the text and tells its length, or 0 where there is none.</summary>
    int Markup(ReadOnlySpan<char> text)
    {
        var end = text.IndexOf('>');
        if (end < 0)
            return 0;
        var tag = text[1..end];
        if (tag.StartsWith("color=#") && Colour.TryParse(tag[6..], out var colour))
            colours.Push(colour);
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], CultureInfo.InvariantCulture, out var size))
            sizes.Push(Math.Clamp(size, 1, 200));
        else if (tag is "/color" && colours.Count > 1)
            colours.Pop();
        else if (tag is "/size" && sizes.Count > 1)
            sizes.Pop();
        else
            return 0;
        return end + 1;
    }

    void Shape(string text, int from, int to, Fonts.Face face, float size, Colour? colour, List<Glyph> glyphs)
    {
        while (from < to)
        {
            var end = from;
            (string Name, int Length)? found = null;
            while (end < to && text[end] != '\n' && (found = emoji.Find(text.AsSpan(end, to - end))) == null)
                end++;
            Letters(text, from, end, face, size, colour, glyphs);
            if (end < to)
                glyphs.Add(
                    new()
                    {
                        Index = end - markup,
                        Letter = text[end],
                        Picture = found is var (name, _) ? emoji.Picture(name) : null,
                        Size = size,
                        Width = found == null ? 0 : size,
                    }
                );
            from = end + (found?.Length ?? 1);
        }
    }

    /// <summary>Shapes by itself what is read from right to left, the blanks between its words included.</summary>
    void Letters(string text, int from, int to, Fonts.Face face, float size, Colour? colour, List<Glyph> glyphs)
    {
        while (from < to)
        {
            var first = from;
            while (first < to && !IsRightToLeft(text[first]))
                first++;
            if (first > from)
                Letters(text, from, first, face, size, colour, glyphs, isRightToLeft: false);
            from = first;
            for (var i = first; i < to && (IsRightToLeft(text[i]) || !char.IsLetterOrDigit(text[i])); i++)
                if (IsRightToLeft(text[i]))
                    from = i + 1;
            if (from > first)
                Letters(text, first, from, face, size, colour, glyphs, isRightToLeft: true);
        }
    }

    /// <summary>Hebrew, Arabic and their neighbours.</summary>
    static bool IsRightToLeft(char letter) =>
        letter is (>= '\u0590' and <= '\u08FF') or (>= '\uFB1D' and <= '\uFDFF') or (>= '\uFE70' and <= '\uFEFC')
        && !char.IsDigit(letter);

    /// <param name="isReplaced">What this font lacks, too, stays so: two fonts could send a letter to and fro for ever.</param>
    void Letters(
        string text,
        int from,
        int to,
        Fonts.Face face,
        float size,
        Colour? colour,
        List<Glyph> glyphs,
        bool isRightToLeft,
        bool isReplaced = false
    )
    {
        buffer.ClearContents();
        buffer.AddUtf16(text.AsSpan(), from, to - from);
        buffer.Direction = isRightToLeft ? HarfBuzzSharp.Direction.RightToLeft : HarfBuzzSharp.Direction.LeftToRight;
        buffer.GuessSegmentProperties();
        face.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        var scale = size / Fonts.Face.Unit;
        var first = glyphs.Count;
        var missing = false;
        var marks = 0;
        for (var i = 0; i < infos.Length; i++)
        {
            var at = (int)infos[i].Cluster;
            missing |= infos[i].Codepoint == 0;
            marks = places[i].XAdvance == 0 ? marks + 1 : 0;
            if (marks > MostMarks)
                continue;
            glyphs.Add(
                new()
                {
                    Index = at - markup,
                    Letter = text[at],
                    Face = face,
                    IsRightToLeft = isRightToLeft,
                    Id = (ushort)infos[i].Codepoint,
                    Size = size,
                    Colour = colour,
                    Width = infos[i].Codepoint == 0 ? size * Fonts.Face.BoxWidth : places[i].XAdvance * scale,
                    Shift = new(places[i].XOffset * scale, -places[i].YOffset * scale),
                }
            );
        }
        if (isRightToLeft)
            glyphs.Reverse(first, glyphs.Count - first);
        if (missing && !isReplaced)
            Replace(text, first, to, face, glyphs);
    }

    /// <summary>
    /// Shapes anew, in another font, the letters that the first one lacks, and neighbours together, since they may join.
    /// A letter whose accent it lacks stays.
    /// </summary>
    void Replace(string text, int first, int to, Fonts.Face face, List<Glyph> glyphs)
    {
        var shaped = glyphs.GetRange(first, glyphs.Count - first);
        glyphs.RemoveRange(first, shaped.Count);
        for (int i = 0, next; i < shaped.Count; i = next)
        {
            var letter = shaped[i];
            next = Next(i);
            if (Instead(i) is not { } other)
            {
                glyphs.AddRange(shaped[i..next]);
                continue;
            }
            while (next < shaped.Count && Instead(next) == other)
                next = Next(next);
            var (from, end) = (letter.Index + markup, next < shaped.Count ? shaped[next].Index + markup : to);
            Letters(text, from, end, other, letter.Size, letter.Colour, glyphs, letter.IsRightToLeft, isReplaced: true);
        }

        int Next(int i)
        {
            var next = i + 1;
            while (next < shaped.Count && shaped[next].Index == shaped[i].Index)
                next++;
            return next;
        }

        Fonts.Face? Instead(int i)
        {
            var at = shaped[i].Index + markup;
            return shaped[i].Id != 0
                ? null
                : fonts.Instead(face, char.IsSurrogatePair(text, at) ? char.ConvertToUtf32(text, at) : text[at]);
        }
    }
}
