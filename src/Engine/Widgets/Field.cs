using System.Globalization;
using System.Text;

namespace Vendral.Engine;

/// <summary>
/// Text that the player writes: with a caret, a selection, the clipboard and composed text. It is one line, which goes on
/// in the next one if its label wraps.
/// </summary>
public class Field : Control, IClick, IDrag, ITyping
{
    const double DoubleClick = .35;

    string text = "";
    string composed = "";
    int caret;
    int anchor;
    Vector2 shift;
    double clicked = double.NegativeInfinity;

    /// <summary>Shows what is written.</summary>
    public Label Label = null!;

    /// <summary>Seen while nothing is written.</summary>
    public Graphic? Hint;

    /// <summary>At most so many characters; 0 sets no limit.</summary>
    public int Limit;

    public bool ReadOnly;

    public event Action<string>? Changed;

    /// <summary>Enter was pressed; <see cref="Ended"/> follows.</summary>
    public event Action<string>? Submitted;

    public event Action<string>? Ended;

    /// <summary>True while Enter raises its two events.</summary>
    public bool Submitting { get; private set; }

    public string Text
    {
        get => text;
        set
        {
            value = Clean(value ?? "");
            if (Limit > 0)
                value = Cut(value, Limit);
            if (text == value)
                return;
            text = value;
            caret = anchor = LetterAt(text, caret);
            ShowText();
            Changed?.Invoke(text);
        }
    }

    /// <summary>The first and the last selected place; equal where nothing is selected.</summary>
    public (int From, int To) Selection => (Math.Min(caret, anchor), Math.Max(caret, anchor));

    public string Selected => text[Selection.From..Selection.To];

    public bool HasFocus => Input.Focus == Node;

    public Rect Caret
    {
        get
        {
            var at = CaretBox(caret + composed.Length);
            var to = Label.Node.ToWorld;
            return Rect.Between(Vector2.Transform(at.Low, to), Vector2.Transform(at.High, to));
        }
    }

    /// <summary>Characters behind the caret's place that are still being put together.</summary>
    internal int Composing => composed.Length;

    /// <summary>When the caret last moved.</summary>
    internal double Moved { get; private set; }

    protected override bool IsSelected => HasFocus;

    public void SelectAll()
    {
        (anchor, caret) = (0, text.Length);
        KeepCaretSeen();
    }

    public override void Down(PointerEvent e)
    {
        base.Down(e);
        caret = anchor = IndexAt(e);
        KeepCaretSeen();
    }

    /// <summary>A double click selects the word.</summary>
    public virtual void Click(PointerEvent e)
    {
        if (Loop.Real.Now - clicked < DoubleClick && caret == anchor)
        {
            anchor = text.AsSpan(0, caret).LastIndexOf(' ') + 1;
            caret = text.IndexOf(' ', caret) is >= 0 and var end ? end : text.Length;
        }
        clicked = Loop.Real.Now;
    }

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e) { }

    public void Drag(PointerEvent e)
    {
        caret = IndexAt(e);
        KeepCaretSeen();
    }

    public void End(PointerEvent e) { }

    public override void Unfocused()
    {
        composed = "";
        anchor = caret;
        ShowText();
        base.Unfocused();
        Ended?.Invoke(text);
    }

    public virtual void Typed(string typed)
    {
        composed = "";
        Replace(typed);
    }

    public void Composed(string part)
    {
        if (ReadOnly || !Usable)
            return;
        if (part.Length > 0 && caret != anchor)
            Replace("");
        composed = part;
        ShowText();
    }

    public override bool Keyed(InputEvent.KeyDown key)
    {
        switch (key.Key)
        {
            case Key.Escape:
                Input.Focus = null;
                return true;
            case Key.Enter:
                Submit();
                return true;
            case Key.Left:
                MoveCaret(key.Control ? WordBefore() : Before(caret), key.Shift, isArrow: true);
                return true;
            case Key.Right:
                MoveCaret(key.Control ? WordBehind() : Behind(caret), key.Shift, isArrow: true);
                return true;
            case Key.Up when Label.Wrap:
                MoveCaret(InLine(-1), key.Shift);
                return true;
            case Key.Down when Label.Wrap:
                MoveCaret(InLine(1), key.Shift);
                return true;
            case Key.Home:
                MoveCaret(0, key.Shift);
                return true;
            case Key.End:
                MoveCaret(text.Length, key.Shift);
                return true;
            case Key.Backspace:
                Erase(key.Control ? WordBefore() : Before(caret));
                return true;
            case Key.Delete:
                Erase(key.Control ? WordBehind() : Behind(caret));
                return true;
            case Key.A when key.Control:
                SelectAll();
                return true;
            case Key.C when key.Control:
                Copy();
                return true;
            case Key.X when key.Control:
                Copy();
                Replace("");
                return true;
            case Key.V when key.Control:
                Replace(Input.Clipboard ?? "");
                return true;
            default:
                return key.Key != Key.Tab && !key.Control;
        }
    }

    protected override void Created()
    {
        if (Label.Node.Get<FieldMarks>() == null)
            Label.Node.Add(new FieldMarks(this));
        Label.Align = Label.Wrap ? Align.UpperLeft : Align.Left;
        Label.Smallest = 1;
        Label.Fills = true;
        ShowText();
    }

    /// <summary>Puts text in the place of the selection.</summary>
    void Replace(string part)
    {
        if (ReadOnly || !Usable)
            return;
        var (from, to) = Selection;
        part = Clean(part);
        if (Limit > 0)
            part = Cut(part, Math.Max(0, Limit - (text.Length - (to - from))));
        var next = text[..from] + part + text[to..];
        caret = anchor = from + part.Length;
        if (next == text)
        {
            ShowText();
            return;
        }
        text = next;
        ShowText();
        Changed?.Invoke(text);
    }

    void Erase(int until)
    {
        if (caret == anchor)
            caret = until;
        Replace("");
    }

    void Copy()
    {
        if (caret != anchor)
            Input.Clipboard = Selected;
    }

    void Submit()
    {
        Submitting = true;
        try
        {
            Submitted?.Invoke(text);
            Input.Focus = null;
        }
        finally
        {
            Submitting = false;
        }
    }

    void MoveCaret(int to, bool select, bool isArrow = false)
    {
        var (from, until) = Selection;
        // an arrow only gives a selection up, at its end on that side
        caret =
            select || from == until || !isArrow ? to
            : to < caret || to == 0 ? from
            : until;
        if (!select)
            anchor = caret;
        KeepCaretSeen();
    }

    void ShowText()
    {
        Label.Text = composed.Length == 0 ? text : text.Insert(caret, composed);
        Hint?.Node.Active = Label.Text.Length == 0;
        KeepCaretSeen();
    }

    /// <summary>Long text slides behind its window.</summary>
    void KeepCaretSeen()
    {
        Moved = Loop.Real.Now;
        if (Label.Node is not { Parent: { } window, ActiveInTree: true })
            return;
        var (at, rect) = (CaretBox(caret + composed.Length), Label.Node.Rect);
        if (Label.Wrap)
            shift.Y = Slide(
                shift.Y,
                rect.Top - at.Top,
                rect.Top - at.Bottom,
                Label.Wanted(rect.Width).Y,
                window.Size.Y
            );
        else
            shift.X = Slide(
                shift.X,
                at.Centre.X - rect.Left - 2,
                at.Centre.X - rect.Left + 2,
                Label.Wanted().X + 2,
                window.Size.X
            );
        Label.Node.Place = new(-shift.X, Label.Wrap ? shift.Y : Label.Node.Place.Y);
    }

    /// <summary>By the least way that brings what lies between these two into a window, which does not leave the text.</summary>
    static float Slide(float shift, float from, float to, float text, float window) =>
        Math.Clamp(Math.Clamp(shift, to - window, Math.Max(to - window, from)), 0, Math.Max(0, text - window));

    /// <summary>The place over or under the caret.</summary>
    int InLine(int down)
    {
        var at = CaretBox(caret);
        return IndexAt(at.Centre - new Vector2(0, down * Label.Glyph(caret).Height));
    }

    int IndexAt(PointerEvent e) => IndexAt(e.In(Label.Node));

    /// <summary>A picture in the place of a letter may name its middle, and means its end.</summary>
    int IndexAt(Vector2 point)
    {
        var index = Label.IndexAt(point);
        var letter = LetterAt(text, index);
        return letter < index ? Behind(letter) : letter;
    }

    internal Rect CaretBox(int index)
    {
        var (glyph, height) = (Label.Glyph(index), Label.Style.Size * 1.2f);
        var line = Label.Wrap ? glyph : Label.Node.Rect;
        return new(glyph.Left - .5f, line.Centre.Y - height / 2, 1, height);
    }

    int Before(int at) => LetterAt(text, at - 1);

    int Behind(int at) => at + StringInfo.GetNextTextElementLength(text, at);

    int WordBefore()
    {
        var at = caret;
        while (at > 0 && text[at - 1] == ' ')
            at--;
        while (at > 0 && text[at - 1] != ' ')
            at--;
        return at;
    }

    int WordBehind()
    {
        var at = caret;
        while (at < text.Length && text[at] != ' ')
            at++;
        while (at < text.Length && text[at] == ' ')
            at++;
        return at;
    }

    /// <summary>Half a character, as broken programs leave on the clipboard, would go out garbled.</summary>
    static string Clean(string text) =>
        string.Concat(
            text.EnumerateRunes()
                .Select(rune => rune.Value is '\n' or '\t' ? new(' ') : rune)
                .Where(rune => !Rune.IsControl(rune) && rune != Rune.ReplacementChar)
        );

    /// <summary>At most so long, and no letter or emoji cut through.</summary>
    public static string Cut(string text, int length) => text[..LetterAt(text, length)];

    /// <summary>Where the letter at this place begins. Its accents belong to it, as do all parts of an emoji.</summary>
    static int LetterAt(string text, int place)
    {
        for (var start = 0; start < text.Length; )
        {
            var next = start + StringInfo.GetNextTextElementLength(text, start);
            if (next > place)
                return start;
            start = next;
        }
        return text.Length;
    }
}

/// <summary>Draws the selection over a field's text, half transparent, or the caret, and a line under composed text.</summary>
sealed class FieldMarks(Field field) : Graphic
{
    const double Blink = .5;

    public override void Draw(Pen pen)
    {
        if (!field.HasFocus)
            return;
        var (from, to) = field.Selection;
        if (from != to)
        {
            DrawSelection(pen, from, to);
        }
        else if ((Loop.Real.Now - field.Moved) % (2 * Blink) < Blink)
        {
            pen.Box(Styles.Get("caret"), field.CaretBox(from + field.Composing));
        }
        if (field.Composing == 0)
            return;
        var (first, last) = (field.CaretBox(from), field.CaretBox(from + field.Composing));
        pen.Box(Styles.Get("caret"), new(first.X, first.Y, last.X - first.X, 1));
    }

    /// <summary>A box for each line on which it lies.</summary>
    void DrawSelection(Pen pen, int from, int to)
    {
        var start = field.CaretBox(from);
        for (var i = from + 1; i <= to; i++)
        {
            var box = field.CaretBox(i);
            var isWrapped = box.Y != start.Y;
            if (!isWrapped && i < to)
                continue;
            var right = isWrapped ? field.Label.Glyph(i - 1).Right : box.Right;
            var (left, width) = (Math.Min(start.X, right), Math.Abs(right - start.X));
            pen.Box(Styles.Get("marked"), new(left, start.Y, width, start.Height));
            start = box;
        }
    }
}
