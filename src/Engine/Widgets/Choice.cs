namespace Vendral.Engine;

/// <summary>One of several texts, chosen from a list that opens over everything else.</summary>
public class Choice : Button
{
    /// <summary>A row of the list.</summary>
    public sealed record Option(string Text, bool Enabled = true);

    const int ListOrder = 1000;
    const float MostRows = 6;

    int value;
    List<Option> options = [];
    Node? list;

    /// <summary>The row of the open list that Enter would take.</summary>
    int marked;

    /// <summary>Shows what is chosen.</summary>
    public Label Caption = null!;

    /// <summary>Copied for each option: a button with a label "text".</summary>
    public Node Row = null!;

    public Style? ListStyle;

    public event Action<int>? Changed;

    /// <summary>The list opened or closed.</summary>
    public event Action<bool>? Opened;

    public bool IsOpen => list is { Gone: false };

    public List<Option> Options
    {
        get => options;
        set
        {
            options = value;
            Close();
            SetQuietly(this.value);
        }
    }

    public int Value
    {
        get => value;
        set
        {
            var before = this.value;
            SetQuietly(value);
            if (this.value != before)
                Changed?.Invoke(this.value);
        }
    }

    public void SetQuietly(int value)
    {
        this.value = Math.Clamp(value, 0, Math.Max(0, options.Count - 1));
        Caption.Text = options.Count > 0 ? options[this.value].Text : "";
    }

    public override void Click(PointerEvent e)
    {
        base.Click(e);
        if (Usable && !IsOpen)
            Open();
        else
            Close();
    }

    /// <summary>Up and Down choose the neighbour; in the open list they only mark it, for Enter.</summary>
    public override bool Keyed(InputEvent.KeyDown key)
    {
        switch (key.Key)
        {
            case Key.Up or Key.Down when Usable:
                var next = Neighbour(IsOpen ? marked : value, key.Key == Key.Up ? -1 : 1);
                if (IsOpen)
                    Mark(next);
                else
                    Value = next;
                return true;
            case Key.Enter or Key.Space when IsOpen:
                Close();
                Value = marked;
                return true;
            case Key.Escape or Key.Tab when IsOpen:
                Close();
                return key.Key == Key.Escape;
            default:
                return base.Keyed(key);
        }
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        list!.Destroy();
        list = null;
        Opened?.Invoke(false);
    }

    protected override void Enabled()
    {
        base.Enabled();
        Screen.Reshaped += Close;
    }

    protected override void Disabled()
    {
        Screen.Reshaped -= Close;
        Close();
        base.Disabled();
    }

    /// <summary>Hangs below the control, or above it where the screen ends.</summary>
    void Open()
    {
        var height = Row.Size.Y;
        var size = new Vector2(Node.Size.X, Math.Min(options.Count, MostRows) * height + 8);
        list = new("list", Node, false);
        list.Add<Canvas>().Order = ListOrder;
        list.Add<Sizing>().Free = true;
        var outside = new Node("outside", list) { Size = new(10_000) };
        outside.Add<Image>();
        outside.Add<Button>().Clicked += () =>
        {
            if (!Input.IsSecondClick)
                Close();
        };
        var panel = new Node("panel", list) { Size = size };
        panel.Add<Panel>().Style = ListStyle;
        var below = Node.WorldRect.Bottom - size.Y * Canvas.Scale > 0;
        panel.Place = new(0, (below ? -1 : 1) * (Node.Size.Y + size.Y) / 2);
        var view = new Node("view", panel) { AnchorLow = default, AnchorHigh = Vector2.One };
        (view.Low, view.High) = (new(4), new(-4));
        view.Add<Image>();
        view.Add<Mask>();
        var rows = new Node("rows", view, false)
        {
            AnchorLow = new(0, 1),
            AnchorHigh = Vector2.One,
            Pivot = new(.5f, 1),
        };
        rows.Add<Column>().Fill = true;
        rows.Add<FitContent>().Width = false;
        view.Add(new Scroll { Content = rows });
        for (var i = 0; i < options.Count; i++)
            AddRow(rows, i);
        rows.Active = true;
        list.Active = true;
        Mark(value);
        Input.Focus = Node;
        Opened?.Invoke(true);
    }

    /// <summary>The next option that can be chosen; at the end the same one.</summary>
    int Neighbour(int from, int by)
    {
        for (var i = from + by; i >= 0 && i < options.Count; i += by)
            if (options[i].Enabled)
                return i;
        return from;
    }

    void Mark(int index)
    {
        marked = index;
        var scroll = list!.Below<Scroll>().First();
        foreach (var (i, row) in scroll.Content.Children.Index())
            row.Get<Toggle>()?.SetQuietly(i == index);
        Layout.Now();
        // the first row rests at the top, the last at the bottom, and all others are seen on the way
        scroll.At = new(0, 1 - index / Math.Max(1f, options.Count - 1));
    }

    void AddRow(Node rows, int index)
    {
        var row = Row.Copy(rows);
        row.Active = true;
        row.Below<Label>(true).First().Text = options[index].Text;
        var button = row.Need<Button>();
        button.Interactable = options[index].Enabled;
        button.Clicked += () =>
        {
            Close();
            Value = index;
        };
    }
}
