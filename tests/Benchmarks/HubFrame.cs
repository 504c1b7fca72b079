namespace Vendral.Benchmarks;

/// <summary>The main menu with all its entries, while the player does nothing.</summary>
sealed class HubFrame : IMeasurement
{
    public void Run(Report report)
    {
        var costs = Frames.InWindow(600, Sitting.OpenFullHub, warmUp: 600);
        report.AtMost("a frame", costs.Median, 2, "ms");
        // a countdown writes its label once a second
        report.AtMost("garbage of 19 frames in 20", costs.All.Select(c => c.Bytes).Order().ElementAt(570), 0, "bytes");
        report.Note("on average, with clocks and saves", costs.Garbage, "bytes");
    }
}
