/*
 * Checks the vertical and horizontal infinite lists on a small layout that the constructor writes
 * to a temporary folder, before it makes the stage on that folder and builds the template. Open
 * connects a list to a Rows adapter, which records the nodes the list binds and unbinds. Tests
 * scroll with Pull or ToIndex, run the stage and then ask Rows what is in the window. A window is
 * 200 long and a plain row 20, so ten rows fit, which is where pairs such as 0 and 9 come from.
 */
using Vendral.GameCore.UI.Lists;

namespace Vendral.GameCore.Tests;

public sealed class InfiniteScrollTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;

    public InfiniteScrollTests()
    {
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "ui")).FullName, "list.xml"),
            """
            <Node anchor="fill">
              <Scroll is="VerticalInfiniteController" name="down" x="-150" size="100 200">
                <Node name="content" anchor="top left right"/>
                <Template name="templates"><Image anchor="left right" size="0 20"/></Template>
                <Template name="templates"><Image anchor="left right" size="0 50"/></Template>
              </Scroll>
              <Scroll is="HorizontalInfiniteController" name="right" x="150" size="200 100" Scroll.x="true" Scroll.y="false">
                <Node name="content" anchor="left top bottom"/>
                <Template name="templates"><Image anchor="top bottom" size="20 0"/></Template>
                <Template name="templates"><Image anchor="top bottom" size="50 0"/></Template>
              </Scroll>
            </Node>
            """
        );
        stage = new(content: folder);
        Templates.Know(typeof(BaseInfiniteController).Assembly);
        var canvas = new Node("canvas");
        canvas.Add<Canvas>();
        Templates.Build("ui/list", canvas);
    }

    public void Dispose()
    {
        // The stage goes first, since its content lies in the folder deleted here.
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("down")]
    [InlineData("right")]
    public void Only_rows_near_the_window_exist(string name)
    {
        var (list, rows) = Open(name, 10_000);
        Assert.Equal((0, 9), rows.Seen());
        // These are distinct nodes: ten in view and some spare ones. At the end no more than 45
        // have been made after a journey of thousands of rows, so nodes are used again.
        Assert.InRange(rows.Made, 15, 25);

        list.ToIndex(5000);
        stage.Run(.1f);
        Assert.Equal((5000, 5009), rows.Seen());

        // 40 pulls of 150 are 6000, or 300 rows of 20, well beyond the 100 asked for; the way back
        // is twice as long.
        for (var i = 0; i < 40; i++)
            Pull(name, 150);
        Assert.InRange(rows.Seen().First, 5100, 9000);
        for (var i = 0; i < 80; i++)
            Pull(name, -150);
        Assert.InRange(rows.Seen().First, 100, 4900);

        // Only two rows lie from 9998 on, so the list stops at its end with 9990 at the start of
        // the window.
        list.ToIndex(9_998);
        stage.Run(.1f);
        Assert.Equal((9990, 9999), rows.Seen());
        Assert.InRange(rows.Made, 15, 45);
        Assert.InRange(rows.Items.Count, 15, 45);
        Assert.Empty(stage.Errors);
    }

    [Theory]
    [InlineData("down")]
    [InlineData("right")]
    public void The_list_springs_back_at_its_ends_and_follows_what_there_is(string name)
    {
        var (list, rows) = Open(name, 30);
        Pull(name, -150);
        stage.Run(2);
        Assert.Equal((0, 9), rows.Seen());
        // Five pulls of 190 make 950, while 30 rows leave only 600 - 200 = 400 to scroll, so the
        // list is pulled past its end.
        for (var i = 0; i < 5; i++)
            Pull(name, 190);
        stage.Run(3);
        Assert.Equal((20, 29), rows.Seen());

        // The count changes without a call to the list, which has to follow by itself: of 25 rows
        // the last ten are 15 to 24, and three rows do not fill the window.
        rows.Count = 31;
        stage.Run(.1f);
        Assert.Contains(30, rows.Items.Keys);
        rows.Count = 25;
        stage.Run(3);
        Assert.Equal((15, 24), rows.Seen());
        rows.Count = 3;
        stage.Run(3);
        Assert.Equal((0, 2), rows.Seen());

        list.Reset();
        stage.Run(1);
        Assert.Equal((0, 2), rows.Seen());
        Assert.Equal(3, rows.Items.Count);
        // Index 3 is just past the last row, and such a jump must leave the rows alone.
        list.ToIndex(3);
        Assert.Equal(3, rows.Items.Count);
    }

    [Fact]
    public void An_open_list_stays_where_it_is_and_an_emptied_one_waits_to_be_opened()
    {
        var (list, rows) = Open("down", 100);
        // Setting the adapter has already opened the list, so this start index is ignored.
        list.Initiate(50);
        stage.Run(.1f);
        Assert.Equal((0, 9), rows.Seen());

        list.ForceUnloadItems();
        stage.Run(.1f);
        Assert.Empty(rows.Items);

        list.Initiate(50);
        stage.Run(.1f);
        Assert.Equal((50, 59), rows.Seen());
    }

    [Fact]
    public void Rows_of_each_kind_have_their_own_length()
    {
        var (list, rows) = Open("down", 100);
        rows.IsTall = index => index % 2 == 1;
        list.Reset();
        stage.Run(.1f);

        // Y grows upwards, so each top is the one before less that row's length: 0 - 20, -20 - 50,
        // -70 - 20, -90 - 50.
        Assert.Equal([0, -20, -70, -90, -140], Enumerable.Range(0, 5).Select(i => Top(rows.Items[i])));

        static float Top(Node row) => MathF.Round(row.Place.Y + row.Size.Y / 2);
    }

    (BaseInfiniteController List, Rows Rows) Open(string name, int count)
    {
        var list = stage[name].Get<BaseInfiniteController>()!;
        var rows = new Rows(list) { Count = count };
        list.Adapter = rows;
        stage.Run(.1f);
        return (list, rows);
    }

    [Fact]
    public void Rows_of_an_earlier_adapter_are_not_used_again()
    {
        var (list, first) = Open("down", 100);
        // This is a copy, because unbinding removes rows from Items.
        var old = first.Items.Values.ToList();

        list.Adapter = new Rows(list) { Count = 100 };

        Assert.All(old, row => Assert.True(row.Gone));
    }

    [Fact]
    public void An_owner_can_deal_out_all_rows_one_by_one_without_scrolling()
    {
        var (list, rows) = Open("down", 40);
        List<int> dealt = [];

        while (rows.Items.Count > 0)
        {
            var index = rows.Items.Keys.Min();
            // The next row is added before the first is returned, so Items runs empty only when no
            // rows are left; near the end the call adds nothing.
            list.ForceAddNext();
            list.ForceReturnItem(rows.Items[index], index);
            dealt.Add(index);
            stage.Run(.05f);
        }

        Assert.Equal(Enumerable.Range(0, 40), dealt);
        Assert.False(list.ForceAddNext());
    }

    /// <summary>Pulls later rows into the window, or earlier ones below 0.</summary>
    void Pull(string name, float by) => stage.Drag(name, name == "down" ? new(0, by) : new(-by, 0));

    sealed class Rows(BaseInfiniteController list) : InfiniteAdapter
    {
        readonly HashSet<Node> made = [];

        public int Count;
        public Func<int, bool> IsTall = _ => false;
        public Dictionary<int, Node> Items { get; } = [];
        public int Made => made.Count;

        public override bool IsValidIndex(int index) => index >= 0 && index < Count;

        public override int GetTypeByIndex(int index) => IsTall(index) ? 1 : 0;

        public override void BindItem(Node item, int index, int type)
        {
            made.Add(item);
            // Add throws when an index that is still bound is bound again.
            Items.Add(index, item);
        }

        public override void UnbindItem(Node item, int index, int type) => Items.Remove(index);

        /// <summary>The rows that are wholly in the window.</summary>
        public (int First, int Last) Seen()
        {
            // The window is grown by 1 so that rounding does not shut out a row at the edge. Min
            // and Max throw when no row is wholly in view.
            var window = list.Node.WorldRect.Grow(1);
            var seen = Items.Where(i =>
                window.Contains(i.Value.WorldRect.Low) && window.Contains(i.Value.WorldRect.High)
            );
            return (seen.Min(i => i.Key), seen.Max(i => i.Key));
        }
    }
}
