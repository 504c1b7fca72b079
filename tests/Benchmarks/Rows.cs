/*
 * Measures how long a layout takes after one label changes its text, in a small screen and in one
 * forty times as large. Change builds the screen, then flips the first text of its middle row and
 * lays out at once, over and over. Run compares the two medians as a ratio, so that target doesn't
 * depend on the speed of the machine.
 */
namespace Vendral.Benchmarks;

/// <summary>A change in one row costs that row: it is as quick among 2,000 elements as among 50.</summary>
sealed class Rows : IMeasurement
{
    const int ElementsOfRow = 10;
    /// <summary>
    /// An even number, so the delegate leaves the text as it found it and its next run starts
    /// alike.
    /// </summary>
    const int Changes = 1000;

    public void Run(Report report)
    {
        var (small, large) = (Change(5), Change(200));
        // From milliseconds for all the changes to microseconds for one.
        report.Note("a text changes in a screen of 50 elements", small.Median * 1000 / Changes, "µs");
        report.AtMost("the same among 2,000 elements, against that", large.Median / small.Median, 1.5, "times");
        report.AtMost("garbage of the change", large.Garbage / Changes, 0, "bytes");
    }

    static Costs Change(int rows)
    {
        using var game = new Context();
        var screen = new Node("screen") { Size = new(600, 390) };
        screen.Add(new Column { Fill = true });
        screen.Add(new FitContent { Width = false });
        for (var i = 0; i < rows; i++)
        {
            var row = new Node("row", screen).Add<Row>().Node;
            row.Add<Sizing>().Preferred = new(600, 20);
            // Starts at 1 because the row's own node counts as one of the ten: 5 rows give 50
            // elements, 200 give 2,000.
            for (var j = 1; j < ElementsOfRow; j++)
                new Node("text", row).Add(new Label { Text = "Tin" }).Node.Add<FitContent>();
        }
        var texts = screen.Children[rows / 2].Children;
        var first = texts[0].Get<Label>()!;
        return Cost.OfEach(
            50,
            () =>
            {
                for (var i = 0; i < Changes; i++)
                {
                    var before = texts[^1].Place;
                    first.Text = first.Text == "Tin" ? "Tin Meadow" : "Tin";
                    Layout.Now();
                    // The last text has to move when the first grows or shrinks; otherwise the
                    // layout did nothing and its time would mean nothing.
                    if (texts[^1].Place == before)
                        throw new InvalidOperationException("The row did not follow its text.");
                }
            }
        );
    }
}
