namespace Vendral.Engine;

/// <summary>Shows text. Markup counts only when it is rich, so what players write stays as they wrote it.</summary>
public class Label : Graphic, INeedsRoom
{
    /// <summary>From one size to the next, where a word is too wide.</summary>
    const float Step = .95f;

    static readonly TextStyle plain = new();

    readonly TextBlock block = new();
    readonly TextBlock measure = new();
    string text = "";
    TextStyle style = plain;
    ControlState state;
    bool? caps;
    bool rich;
    bool wrap;
    Vector2 room;
    float shrink = 1;
    TextStyle? shown;
    (TextStyle, float, Align, bool, bool) shownFrom;

    public Label() => Touchable = false;

    public virtual string Text
    {
        get => text;
        set => Set(ref text, value ?? "");
    }

    public TextStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>The state of the control that the text stands on, where its style has looks for it.</summary>
    public ControlState State
    {
        get => state;
        set
        {
            if (state == value)
                return;
            state = value;
            if (style.Name.Length > 0)
                Style = Styles.Text(style.Name, value);
        }
    }

    /// <summary>Whether all letters are shown as capitals: as its style says, until the label says it for itself.</summary>
    public bool Caps
    {
        get => caps ?? style.Caps;
        set => Set(ref caps, value);
    }

    public bool Rich
    {
        get => rich;
        set => Set(ref rich, value);
    }

    /// <summary>Goes on in the next line instead of beyond the rectangle.</summary>
    public bool Wrap
    {
        get => wrap;
        set => Set(ref wrap, value);
    }

    /// <summary>Whether each line takes as much as it can, so that words do not move while more are written.</summary>
    public bool Fills { get; set; }

    /// <summary>Where the text stands in the rectangle.</summary>
    public Align Align { get; set; } = Align.Centre;

    /// <summary>Makes the letters smaller, down to this share, rather than let them leave the rectangle.</summary>
    public float Smallest { get; set; } = .6f;

    /// <summary>The room that the text takes, wrapped at a width above 0.</summary>
    public Vector2 Wanted(float width = 0)
    {
        measure.Set(text, Caps == style.Caps ? style : style with { Caps = Caps }, width, rich);
        return measure.Size;
    }

    /// <summary>A text that shall fit its content asks for room; any other keeps the size that it was given.</summary>
    public Need Needs(int axis)
    {
        if (Node.Get<FitContent>() is not { } fit || !fit.Fits(axis))
            return new(-1, -1, -1);
        return new(-1, axis == 0 ? MathF.Ceiling(Wanted().X) : Wanted(wrap ? Node.Size.X : 0).Y, -1);
    }

    /// <summary>The box of a character in own units, measured from the pivot; behind the last one, where a caret stands.</summary>
    public Rect Glyph(int index)
    {
        LayOut();
        return block.Glyph(index).Move(UpperLeft());
    }

    /// <summary>The character before which a caret at this point, in own units, would stand.</summary>
    public int IndexAt(Vector2 point)
    {
        LayOut();
        return block.IndexAt(point - UpperLeft());
    }

    public override void Draw(Pen pen)
    {
        if (text.Length == 0 || Colour.A <= 0)
            return;
        LayOut();
        // white leaves the style's own colour
        block.Colour = Colour with { A = 1 } == Colour.White ? null : Colour with { A = 1 };
        pen.Text(block, UpperLeft(), Colour.A);
    }

    /// <summary>Runs after each new layout of the text.</summary>
    protected virtual void LaidOut(TextBlock block) { }

    void LayOut()
    {
        if (room != Node.Size)
            (room, shrink) = (Node.Size, 1);
        block.Set(text, Shown(), wrap ? room.X : 0, rich);
        var over = Math.Max(wrap ? 0 : block.Size.X / room.X, block.Size.Y / room.Y);
        if (shrink == 1 && over > 1.001f && room is { X: > 0, Y: > 0 } && Smallest < 1)
        {
            shrink = Math.Max(Smallest, wrap ? MathF.Sqrt(1 / over) : 1 / over);
            block.Set(text, Shown(), wrap ? room.X : 0, rich);
            // smaller letters are read more easily than a word in two parts
            while (block.HasBrokenWord && shrink > Smallest)
            {
                shrink = Math.Max(Smallest, shrink * Step);
                block.Set(text, Shown(), wrap ? room.X : 0, rich);
            }
        }
        LaidOut(block);
    }

    Vector2 UpperLeft()
    {
        var (rect, size) = (Node.Rect, block.Size);
        var x = (int)Align % 3 / 2f;
        var y = (int)Align / 3 / 2f;
        return new(rect.Left + (rect.Width - size.X) * x, rect.Top - (rect.Height - size.Y) * y);
    }

    /// <summary>The style at the size and alignment of this label.</summary>
    TextStyle Shown()
    {
        if (shown != null && shownFrom == (style, shrink, Align, Caps, Fills))
            return shown;
        shownFrom = (style, shrink, Align, Caps, Fills);
        return shown = style with
        {
            Size = style.Size * shrink,
            Align = (int)Align % 3 / 2f,
            Caps = Caps,
            Fills = Fills,
        };
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        shrink = 1;
        if (Node != null)
            Layout.Touch(Node);
    }
}
