namespace Vendral.Engine;

/// <summary>
/// The root of a part of the interface: as large as the screen, in units of two virtual pixels. One inside another
/// only has a place of its own in the order, while it is on.
/// </summary>
public sealed class Canvas : Component, IScreen
{
    /// <summary>Virtual pixels to an interface unit.</summary>
    public const float Scale = 2;

    static List<Canvas> Shown => Context.Current.Part<CanvasList>().Shown;

    /// <summary>The higher, the later it is drawn; equal ones follow the tree.</summary>
    public int Order { get; set; }

    /// <summary>All that are active, back to front.</summary>
    internal static IReadOnlyList<Canvas> BackToFront()
    {
        var shown = Shown;
        // few, and nearly always in order already
        for (var i = 1; i < shown.Count; i++)
        for (var j = i; j > 0 && Compare(shown[j - 1], shown[j]) > 0; j--)
            (shown[j - 1], shown[j]) = (shown[j], shown[j - 1]);
        return shown;
    }

    protected override void Created() => Fit();

    protected override void Enabled()
    {
        Fit();
        Shown.Add(this);
        Screen.Resized += Fit;
    }

    protected override void Disabled()
    {
        Shown.Remove(this);
        Screen.Resized -= Fit;
    }

    void Fit()
    {
        if (Node.Parent?.Above<Canvas>() != null)
            return;
        Node.AnchorLow = Node.AnchorHigh = Node.Pivot = Node.Place = default;
        Node.Scale = new(Scale);
        Node.Size = Screen.Size / Scale;
    }

    static int Compare(Canvas a, Canvas b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : Follows(a.Node, b.Node);

    /// <summary>Above 0 where a comes after b in the tree.</summary>
    static int Follows(Node a, Node b)
    {
        var (up, down) = (a.Level, b.Level);
        var deeper = up - down;
        for (; up > down; up--)
            a = a.Parent!;
        for (; down > up; down--)
            b = b.Parent!;
        if (a == b)
            return deeper;
        for (; a.Parent != b.Parent; b = b.Parent!)
            a = a.Parent!;
        return a.Index - b.Index;
    }

    sealed class CanvasList
    {
        public readonly List<Canvas> Shown = [];
    }
}
