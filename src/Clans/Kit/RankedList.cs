using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Kit;

/// <summary>
/// Any number of equally high rows, of which only those in sight exist. While the player's own is out of sight, a mark
/// at that edge stands for it.
/// </summary>
public sealed class RankedList : Component
{
    const float Gap = 3;

    /// <summary>The end counts as reached so many rows before it.</summary>
    const int RowsAhead = 2;
    const float ScrollTime = .3f;

    readonly Scroll scroll = null!;
    readonly Node loader = null!;
    readonly EdgeAnchoredMark topEdgeMark = null!;
    readonly EdgeAnchoredMark bottomEdgeMark = null!;
    readonly string rowTemplate = "";
    readonly float rowHeight = 38;

    /// <summary>An item lies in the row at its index modulo their number, so a step of the list binds one row.</summary>
    readonly List<(Node Row, int Index)> rows = [];
    Action<Node, int>? bind;
    int count;

    /// <summary>The player has scrolled to the last rows.</summary>
    public event Block? EndReached;

    /// <summary>Of the player's own row: null for none, the number of rows or more for one that is not loaded yet.</summary>
    public int? OwnIndex { get; set; }

    public IEnumerable<TopMarkController> Marks => Node.Below<TopMarkController>(inactive: true);

    /// <summary>A wheel turns behind the last row.</summary>
    public bool IsLoading
    {
        get => loader.Active;
        set
        {
            loader.Active = value;
            Measure();
        }
    }

    float Pitch => rowHeight + Gap;
    float Top => scroll.Content.Place.Y;
    float Bottom => Top + scroll.Node.Size.Y;

    /// <summary>The list stays where it is scrolled to.</summary>
    public void Show<TRow>(int itemCount, Action<TRow, int> showItem)
        where TRow : Component
    {
        (count, bind) = (itemCount, (row, index) => showItem(row.Need<TRow>(), index));
        Unbind();
        Measure();
    }

    public void Clear()
    {
        (count, OwnIndex) = (0, null);
        Unbind();
        Measure();
        scroll.Stop();
        scroll.Content.Place = scroll.Content.Place with { Y = 0 };
        topEdgeMark.Hide(force: true);
        bottomEdgeMark.Hide(force: true);
    }

    /// <summary>Until it stands in the middle. While it is not loaded, to the last row that is.</summary>
    public void ScrollToOwn()
    {
        var hidden = scroll.Content.Size.Y - scroll.Node.Size.Y;
        if (OwnIndex is not { } own || hidden <= 0)
            return;
        var top = (Math.Min(own, count) + .5f) * Pitch - scroll.Node.Size.Y / 2;
        scroll.GoTo(new(0, 1 - Math.Clamp(top / hidden, 0, 1)), ScrollTime).On(Loop.Real);
    }

    protected override void Created()
    {
        scroll.Changed += OnScroll;
        foreach (var mark in Marks)
            mark.Node.Need<Button>().Clicked += ScrollToOwn;
    }

    protected override void LateUpdate()
    {
        PlaceRows();
        var middle = (OwnIndex + .5f) * Pitch;
        Toggle(topEdgeMark, middle < Top);
        Toggle(bottomEdgeMark, middle > Bottom || OwnIndex >= count);
    }

    static void Toggle(EdgeAnchoredMark mark, bool isWanted)
    {
        if (isWanted == mark.Showed)
            return;
        if (isWanted)
            mark.Show();
        else
            mark.Hide();
    }

    void OnScroll()
    {
        PlaceRows();
        if (count > 0 && Bottom >= (count - RowsAhead) * Pitch)
            EndReached.SafeInvoke();
    }

    void Measure()
    {
        scroll.Content.SetSize(1, count * Pitch + Gap + (IsLoading ? 2 * Pitch : 0));
        loader.Place = new(0, -count * Pitch - Pitch / 2);
    }

    void Unbind()
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i] = (rows[i].Row, -1);
            rows[i].Row.Active = i < count;
        }
    }

    void PlaceRows()
    {
        var inSight = Math.Min(count, (int)(scroll.Node.Size.Y / Pitch) + 2);
        while (rows.Count < inSight)
            rows.Add((BuildRow(), -1));
        var shown = Math.Min(count, rows.Count);
        var first = Math.Clamp((int)(Top / Pitch), 0, count - shown);
        for (var index = first; index < first + shown; index++)
        {
            var (row, boundTo) = rows[index % rows.Count];
            if (boundTo == index)
                continue;
            rows[index % rows.Count] = (row, index);
            row.Place = new(0, -(index * Pitch + Gap + rowHeight / 2));
            bind.Needed()(row, index);
        }
    }

    Node BuildRow()
    {
        var row = Templates.Build(rowTemplate, scroll.Content);
        (row.Name, row.AnchorLow, row.AnchorHigh, row.Pivot) = ("row", new(0, 1), new(1, 1), new(.5f));
        row.Extra = new(-4 * Gap, rowHeight);
        return row;
    }
}

/// <summary>Name and place of the player or his clan, at an edge of a list.</summary>
public sealed class TopMarkController : Component
{
    readonly Label nameText = null!;
    readonly Label placeText = null!;

    public void SetClan(Clan clan, long place) => Show(clan.Title, place);

    public void SetUser(IPlayerProfile profile, long place) => Show(profile.ShownNickname, place);

    void Show(string name, long place) => (nameText.Text, placeText.Text) = (name, ValidateHelper.PlaceToString(place));
}
