namespace Vendral.GameCore.UI.Lists;

/// <summary>
/// Fills the scroll view on its object with rows of which only those near the window exist; the others wait to be used
/// again. Rows may differ in kind and length, and the list may grow at either end while it is shown.
/// </summary>
public abstract class BaseInfiniteController(int axis) : Component
{
    /// <summary>A row that exists. Places are counted along the list, from where it was opened. One that was taken away keeps its room.</summary>
    readonly record struct Item(Node? Node, int Type, float Start, float End);

    /// <summary>One for each kind of row.</summary>
    protected readonly Node[] templates = [];
    readonly float gap;

    /// <summary>Free room before the first row.</summary>
    readonly float startOverscroll;

    /// <summary>Without it, the list waits for its owner to say where it begins.</summary>
    readonly bool initOnStart = true;

    /// <summary>Rows exist from one window before the window to this many after its beginning.</summary>
    readonly float reactSizeValue = 2;

    readonly List<Item> items = [];
    readonly Dictionary<int, Stack<Node>> pools = [];
    InfiniteAdapter? adapter;
    Node? rows;
    int minIndex;

    /// <summary>Rows up to this one were asked for, and stay however far they are from the window.</summary>
    int forcedIndex = int.MinValue;

    /// <summary>Where the next row joins while there is none.</summary>
    float edge;

    /// <summary>It has been opened, and follows its adapter.</summary>
    public bool Initiated { get; private set; }

    /// <summary>What the rows show. Another one opens the list at its beginning.</summary>
    public InfiniteAdapter? Adapter
    {
        get => adapter;
        set
        {
            if (adapter == value)
                return;
            DestroyItems();
            adapter = value;
            adapter?.Controller = this;
            if (initOnStart || Initiated)
                ToIndex(0);
        }
    }

    public Scroll Scroll => Node.Need<Scroll>();

    float Window => (Scroll.View ?? Node).Size[axis];

    /// <summary>The beginning of the window along the list.</summary>
    float Offset
    {
        get => Scroll.Content.Place[axis] * Sign;
        set => Scroll.Content.Place = With(Scroll.Content.Place, value * Sign);
    }

    /// <summary>The content goes up, or to the left.</summary>
    int Sign => axis == 1 ? 1 : -1;

    /// <summary>Opens the list at a row, unless it is open.</summary>
    public void Initiate(int index)
    {
        if (!Initiated)
            ToIndex(index);
    }

    /// <summary>Shows all anew from the beginning, in new rows.</summary>
    public void Reset()
    {
        DestroyItems();
        ToIndex(0);
    }

    /// <inheritdoc cref="Invalidate"/>
    public void ForceUpdateElements() => Invalidate();

    /// <summary>Adds the next row wherever it lies; false when there is none.</summary>
    public bool ForceAddNext()
    {
        var next = minIndex + items.Count;
        if (adapter is not { } shown || !shown.IsValidIndex(next))
            return false;
        forcedIndex = next;
        AddLast(shown);
        Fill(shown);
        return true;
    }

    /// <summary>Takes a row away and leaves its place empty, for an owner that has moved it out of sight.</summary>
    public void ForceReturnItem(Node item, int index)
    {
        var place = items.FindIndex(shown => shown.Node == item);
        if (place < 0 || minIndex + place != index)
            throw new ArgumentException($"{item.Path} is not row {index} of this list.", nameof(item));
        UnloadItem(adapter.Needed(), items[place], index);
        items[place] = items[place] with { Node = null };
    }

    /// <summary>Follows what the adapter has now within the call, instead of at the end of the frame.</summary>
    public void Invalidate()
    {
        if (Initiated && adapter != null)
            Fill(adapter);
    }

    /// <summary>Opens the list at a row, or as near to it as its end allows.</summary>
    public void ToIndex(int index)
    {
        if (adapter is not { } shown || index != 0 && !shown.IsValidIndex(index))
            return;
        ForceUnloadItems();
        (minIndex, Initiated) = (index, true);
        Fill(shown);
        if (items.Count == 0 || shown.IsValidIndex(minIndex + items.Count))
            return;
        Offset = Math.Max(items[0].Start - startOverscroll, Math.Min(Offset, items[^1].End - Window));
        Fill(shown);
    }

    public void ToTop() => ToIndex(0);

    /// <summary>Gives all rows back. The list stays empty until it is opened again.</summary>
    public void ForceUnloadItems()
    {
        UnloadItems();
        Scroll.Stop();
        (edge, Offset, Initiated) = (0, -startOverscroll, false);
    }

    protected override void LateUpdate() => Invalidate();

    void Fill(InfiniteAdapter adapter)
    {
        var (from, to) = (Offset - Window * (reactSizeValue - 1), Offset + Window * reactSizeValue);
        while (items.Count > 0 && (IsBeyond(to) || !adapter.IsValidIndex(minIndex + items.Count - 1)))
            RemoveLast(adapter);
        while (items.Count > 0 && items[0].End < from)
            RemoveFirst(adapter);
        // the list may have lost more than the rows that existed
        while (items.Count == 0 && minIndex > 0 && !adapter.IsValidIndex(minIndex - 1))
            minIndex--;
        while ((items.Count > 0 ? items[^1].End : edge) <= to && adapter.IsValidIndex(minIndex + items.Count))
        {
            AddLast(adapter);
            if (items[0].End < from)
                RemoveFirst(adapter);
        }
        while ((items.Count > 0 ? items[0].Start : edge) >= from && adapter.IsValidIndex(minIndex - 1))
        {
            AddFirst(adapter);
            if (items[^1].Start > to)
                RemoveLast(adapter);
        }
        Bound();
    }

    bool IsBeyond(float end) => items[^1].Start > end && minIndex + items.Count - 1 > forcedIndex;

    void AddLast(InfiniteAdapter adapter)
    {
        var start = items.Count > 0 ? items[^1].End : edge;
        var (node, type) = GetItemByIndex(adapter, minIndex + items.Count);
        items.Add(new(node, type, start, start + Length(node)));
        Place(node, start);
    }

    void AddFirst(InfiniteAdapter adapter)
    {
        var end = items.Count > 0 ? items[0].Start : edge;
        var (node, type) = GetItemByIndex(adapter, --minIndex);
        var start = end - Length(node);
        items.Insert(0, new(node, type, start, end));
        Place(node, start);
    }

    void RemoveFirst(InfiniteAdapter adapter)
    {
        edge = items[0].End;
        UnloadItem(adapter, items[0], minIndex++);
        items.RemoveAt(0);
    }

    void RemoveLast(InfiniteAdapter adapter)
    {
        edge = items[^1].Start;
        UnloadItem(adapter, items[^1], minIndex + items.Count - 1);
        items.RemoveAt(items.Count - 1);
    }

    (Node Node, int Type) GetItemByIndex(InfiniteAdapter adapter, int index)
    {
        var type = adapter.GetTypeByIndex(index);
        var node = pools.TryGetValue(type, out var free) && free.TryPop(out var used) ? used : Make(adapter, type);
        adapter.SetupParent(node, Rows);
        node.Active = true;
        adapter.BindItem(node, index, type);
        // only such a row takes its length from what it shows
        if (node.Get<FitContent>() != null || node.Get<KeepAspect>() != null)
            Layout.Now();
        return (node, type);
    }

    Node Make(InfiniteAdapter adapter, int type) => adapter.InstantiateTemplate(templates[type], Rows);

    /// <summary>Holds the rows: without length, and as broad as the content.</summary>
    Node Rows =>
        rows ??= new("rows", Scroll.Content)
        {
            AnchorLow = default,
            AnchorHigh = axis == 1 ? Vector2.UnitX : Vector2.UnitY,
        };

    void UnloadItem(InfiniteAdapter adapter, Item item, int index)
    {
        if (item.Node is not { Gone: false })
            return;
        adapter.UnbindItem(item.Node, index, item.Type);
        item.Node.Active = false;
        if (!pools.TryGetValue(item.Type, out var free))
            pools[item.Type] = free = [];
        free.Push(item.Node);
    }

    void UnloadItems()
    {
        while (items.Count > 0)
            RemoveLast(adapter.Needed());
        forcedIndex = int.MinValue;
    }

    /// <summary>Rows carry what their adapter wired into them, so no other may get them.</summary>
    void DestroyItems()
    {
        UnloadItems();
        foreach (var spare in pools.Values.SelectMany(pool => pool))
            spare.Destroy();
        pools.Clear();
    }

    /// <summary>Rows without any would never fill the window.</summary>
    float Length(Node node) => Math.Max(1, node.Size[axis]) + gap;

    void Place(Node node, float start)
    {
        var (pivot, size) = (node.Pivot[axis], node.Size[axis]);
        node.Place = With(node.Place, axis == 1 ? (pivot - 1) * size - start : pivot * size + start);
    }

    /// <summary>
    /// Lets the content reach from the first row that exists to the last, so that the view springs back where the list
    /// really ends. Its pivot stays where the list was opened, and the rows with it.
    /// </summary>
    void Bound()
    {
        if (rows == null)
            return;
        var (low, high) = items.Count > 0 ? (items[0].Start - startOverscroll, items[^1].End) : (edge, edge);
        var length = Math.Max(high - low, .001f);
        var pivot = (axis == 1 ? high : -low) / length;
        var content = Scroll.Content;
        content.Pivot = With(content.Pivot, pivot);
        content.SetSize(axis, length);
        (rows.AnchorLow, rows.AnchorHigh) = (With(rows.AnchorLow, pivot), With(rows.AnchorHigh, pivot));
    }

    Vector2 With(Vector2 vector, float along)
    {
        vector[axis] = along;
        return vector;
    }
}

public sealed class VerticalInfiniteController() : BaseInfiniteController(1);

public sealed class HorizontalInfiniteController() : BaseInfiniteController(0);

/// <summary>For trying out a list before it has an adapter: fifteen rows, from its templates in turn.</summary>
public abstract class SimpleInfiniteController(int axis) : BaseInfiniteController(axis)
{
    protected override void Started() => Adapter = new SimpleAdapter(templates.Length);

    sealed class SimpleAdapter(int types) : InfiniteAdapter
    {
        public override bool IsValidIndex(int index) => index is >= 0 and < 15;

        public override int GetTypeByIndex(int index) => index % types;

        public override void BindItem(Node item, int index, int type) => item.Name = $"Item_{index}";
    }
}

public sealed class SimpleHorizontalInfiniteController() : SimpleInfiniteController(0);

/// <summary>Says what rows there are and what they show.</summary>
public abstract class InfiniteAdapter
{
    /// <summary>The list that it serves.</summary>
    public BaseInfiniteController? Controller { get; internal set; }

    /// <summary>Which template a row is made from.</summary>
    public virtual int GetTypeByIndex(int index) => 0;

    public abstract bool IsValidIndex(int index);

    public virtual Node InstantiateTemplate(Node template, Node parent) => template.Copy(parent);

    /// <summary>Before each binding: brings back a row that was moved elsewhere.</summary>
    public virtual void SetupParent(Node item, Node parent)
    {
        if (item.Parent != parent)
            item.MoveTo(parent);
    }

    public abstract void BindItem(Node item, int index, int type);

    /// <summary>The row goes out of sight, and is bound to another index later.</summary>
    public virtual void UnbindItem(Node item, int index, int type) { }
}
