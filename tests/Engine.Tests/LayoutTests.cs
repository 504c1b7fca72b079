namespace Vendral.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(Align.UpperLeft, 100, "5,195,20,30 30,195,40,30")] // x, y of the upper left corner, width, height
    [InlineData(Align.LowerRight, 100, "30,35,20,30 55,35,40,30")]
    [InlineData(Align.UpperLeft, 45, "5,195,10,30 20,195,20,30")] // too narrow: both shrink towards their least
    public void A_row_places_its_children(Align align, float width, string expected)
    {
        var row = Box("row", null, width, 200);
        row.Add<Row>();
        (row.Get<Row>()!.Padding, row.Get<Row>()!.Gap, row.Get<Row>()!.Align) = (new(5, 5, 5, 5), 5, align);
        Box("a", row, 20, 30);
        Box("hidden", row, 20, 30).Active = false;
        Box("b", row, 40, 30);

        Layout.Now();

        Assert.Equal(expected, Places(row));
    }

    [Fact]
    public void Flexible_children_share_what_is_left()
    {
        var column = Box("column", null, 50, 100);
        column.Add<Column>().Fill = true;
        Box("head", column, 10, 20);
        Box("body", column, 10, 10).Add<Sizing>().Flexible = new(-1, 1);

        Layout.Now();

        Assert.Equal("0,100,50,20 0,80,50,80", Places(column));
    }

    [Fact]
    public void Cells_fill_lines_from_the_corner()
    {
        var cells = Box("cells", null, 70, 100);
        cells.Add<Cells>();
        (cells.Get<Cells>()!.Cell, cells.Get<Cells>()!.Gap) = (new(30, 20), new(5, 5));
        for (var i = 0; i < 3; i++)
            Box($"{i}", cells, 1, 1);

        Layout.Now();

        Assert.Equal("0,100,30,20 35,100,30,20 0,75,30,20", Places(cells));
    }

    [Fact]
    public void Content_that_grows_moves_only_what_lies_round_it()
    {
        var list = Box("list", null, 100, 0);
        list.Add<Column>();
        list.Add<FitContent>().Width = false;
        var rows = Enumerable.Range(0, 1000).Select(i => Row(list, $"{i}")).ToArray();
        Layout.Now();
        Assert.Equal(10_000, list.Size.Y);
        foreach (var row in rows)
            row.Get<Counting>()!.Asked = 0;

        rows[500].Children[0].Size = new(20, 30);
        Layout.Now();

        Assert.Equal(10_020, list.Size.Y);
        Assert.Equal(1, rows.Sum(r => r.Get<Counting>()!.Asked > 0 ? 1 : 0));

        static Node Row(Node list, string name)
        {
            var row = Box(name, list, 100, 10);
            row.Add<Counting>();
            Box("item", row, 10, 10);
            return row;
        }
    }

    [Fact]
    public void A_stretched_group_follows_its_parent()
    {
        var parent = Box("parent", null, 100, 100);
        var row = new Node("row", parent) { AnchorLow = default, AnchorHigh = Vector2.One };
        row.Add<Row>().Align = Align.Right;
        Box("item", row, 10, 10);
        Layout.Now();

        parent.Size = new(200, 100);
        Layout.Now();

        Assert.Equal("190,55,10,10", Places(row));
    }

    static Node Box(string name, Node? parent, float width, float height) =>
        new(name, parent) { Pivot = default, Size = new(width, height) };

    static string Places(Node group)
    {
        var origin = group.WorldRect.Low;
        return string.Join(
            ' ',
            group
                .Children.Where(c => c.Active)
                .Select(c => c.WorldRect.Move(-origin))
                .Select(r => FormattableString.Invariant($"{r.Left:0.#},{r.Top:0.#},{r.Width:0.#},{r.Height:0.#}"))
        );
    }

    sealed class Counting : Row
    {
        public int Asked;

        public override Need Needs(int axis)
        {
            Asked++;
            return base.Needs(axis);
        }
    }
}
