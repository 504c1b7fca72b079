/*
 * Fills a scrolling list with rows, among them shelves that scroll on their own, and reports
 * position, speed and clicks. Created copies the prototypes and sets up the jumps to both ends,
 * and Add makes each item clickable.
 */
namespace Vendral.Desktop.Gallery;

/// <summary>A list whose shelves are lists themselves, moved by the same finger.</summary>
public sealed class GalleryLists : Component
{
    readonly Scroll list = null!;
    readonly Node row = null!;
    readonly Node shelf = null!;
    readonly Node tile = null!;
    readonly Label state = null!;
    readonly Label clicked = null!;
    readonly Button toTop = null!;
    readonly Button toEnd = null!;

    protected override void Created()
    {
        for (var i = 1; i <= 24; i++)
        {
            // Each sixth entry is a shelf: 6, 12, 18 and 24 hold twelve tiles each, and the other
            // twenty are plain rows.
            if (i % 6 != 0)
            {
                Add(row, list.Content, $"Row {i}");
                continue;
            }
            var content = shelf.Copy(list.Content).Need<Scroll>().Content;
            for (var j = 1; j <= 12; j++)
                Add(tile, content, $"{i}.{j}");
        }
        // At.Y is 1 at the top and 0 at the end, so it is turned round to read as progress: 0.75
        // shows 25%.
        list.Changed += () => state.Text = $"At {1 - list.At.Y:0%}, {Math.Abs(list.Speed.Y):0} units a second";
        toTop.Clicked += () => list.GoTo(Vector2.UnitY, .6f).On(Loop.Real);
        toEnd.Clicked += () => list.GoTo(Vector2.Zero, .6f).On(Loop.Real);
    }

    void Add(Node prototype, Node parent, string text) =>
        prototype.Copy(parent, text).Need<Button>().Clicked += () => clicked.Text = $"Clicked: {text}";
}
