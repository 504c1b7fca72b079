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

    public void Close()
    {
        if (!IsOpen)
            return;
        list!.Destroy();
        list = null;
        Opened?.Invoke(false);
    }

    protected override void Disabled()
    {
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
        outside.Add<Button>().Clicked += Close;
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
        Opened?.Invoke(true);
    }

    void AddRow(Node rows, int index)
    {
        var row = Row.Copy(rows);
        row.Active = true;
        row.Below<Label>(true).First().Text = options[index].Text;
        var button = row.Get<Button>()!;
        button.Interactable = options[index].Enabled;
        (button as Toggle)?.SetQuietly(index == value);
        button.Clicked += () =>
        {
            Close();
            Value = index;
        };
    }
}
