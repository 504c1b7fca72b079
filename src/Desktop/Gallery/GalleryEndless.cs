/*
 * Shows a vertical and a horizontal list of 10,000 rows each, both fed by the nested Numbers
 * adapter. The buttons send both lists to the same index, and LateUpdate counts the row labels
 * that exist at the moment.
 */
using Vendral.GameCore.UI.Lists;

namespace Vendral.Desktop.Gallery;

/// <summary>Long lists in both directions, and how many of their rows there are at a time.</summary>
public sealed class GalleryEndless : Component
{
    const int Rows = 10_000;

    /// <summary>
    /// Indexes start at 0 and the labels at 1, so the buttons read "To 1", "To 5001" and "To
    /// 10000".
    /// </summary>
    static readonly int[] jumps = [0, Rows / 2, Rows - 1];

    readonly VerticalInfiniteController list = null!;
    readonly HorizontalInfiniteController strip = null!;
    readonly Button[] jump = [];
    readonly Label count = null!;

    protected override void Created()
    {
        list.Adapter = new Numbers(headings: true);
        strip.Adapter = new Numbers(headings: false);
        // The strip starts in the middle, with rows on both sides of it.
        strip.Initiate(jumps[1]);
        foreach (var (button, index) in jump.Zip(jumps))
        {
            button.Node.Below<Label>(true).First().Text = $"To {index + 1}";
            button.Clicked += () =>
            {
                list.ToIndex(index);
                strip.ToIndex(index);
            };
        }
    }

    protected override void LateUpdate()
    {
        // Rows are known by the "No." that BindItem writes; if that text changes, this test has to
        // change with it.
        var exist = Node.Below<Label>(true).Count(l => l.Text.StartsWith("No."));
        count.Text = $"{exist} of {2 * Rows} rows exist";
    }

    sealed class Numbers(bool headings) : InfiniteAdapter
    {
        public override bool IsValidIndex(int index) => index is >= 0 and < Rows;

        /// <summary>
        /// With headings, type 1 falls on indexes 0, 50, 100 and so on, which read "No. 1", "No.
        /// 51" and "No. 101".
        /// </summary>
        public override int GetTypeByIndex(int index) => headings && index % 50 == 0 ? 1 : 0;

        public override void BindItem(Node item, int index, int type) =>
            item.Below<Label>(true).First().Text = $"No. {index + 1}";
    }
}
