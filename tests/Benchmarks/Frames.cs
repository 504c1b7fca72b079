using Vendral.Desktop;

namespace Vendral.Benchmarks;

/// <summary>Measures whole pictures in a real window: input, frames, drawing and the hand-over to the screen.</summary>
static class Frames
{
    /// <summary>Pictures that bake, fill caches and wake the compiler.</summary>
    const int WarmUp = 240;

    /// <summary>
    /// Opens a window on a game that keeps its files in memory, lets <paramref name="show"/> bring it to what is to be
    /// measured, and answers the main thread's cost of each of the pictures that follow.
    /// </summary>
    public static Costs InWindow(int pictures, Func<Task> show, int warmUp = WarmUp)
    {
        var costs = new List<Cost>(warmUp + pictures);
        var shown = Task.CompletedTask;
        var last = default(Cost);
        using var window = new Window("Benchmark");
        window.Drawn += () =>
        {
            if (shown.IsCompleted)
                costs.Add(Cost.Now - last);
            if (costs.Count == warmUp + pictures || shown.IsFaulted)
                Device.Quit();
            last = Cost.Now;
        };
        window.Run(
            () => new(),
            () =>
            {
                Modules.Add();
                Servers.Open();
                shown = show();
                last = Cost.Now;
            }
        );
        shown.GetAwaiter().GetResult();
        return new(costs[warmUp..]);
    }
}
