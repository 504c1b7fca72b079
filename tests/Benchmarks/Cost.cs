using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vendral.Benchmarks;

/// <summary>
/// What the calling thread spends: time, and bytes of garbage. On Linux the time is the thread's own, so waiting and
/// other programs do not count.
/// </summary>
readonly record struct Cost(double Milliseconds, long Bytes)
{
    const int ThreadClock = 3;

    /// <summary>Long enough for the compiler to come back to hot code.</summary>
    static readonly TimeSpan warmUp = TimeSpan.FromSeconds(1.5);

    /// <summary>The reading so far; only differences mean something.</summary>
    public static Cost Now => new(ThreadMilliseconds(), GC.GetAllocatedBytesForCurrentThread());

    public static Cost operator -(Cost a, Cost b) => new(a.Milliseconds - b.Milliseconds, a.Bytes - b.Bytes);

    public static Cost Of(Action work)
    {
        var before = Now;
        work();
        return Now - before;
    }

    /// <summary>Warms the work up, then measures each of some runs.</summary>
    public static Costs OfEach(int runs, Action work)
    {
        for (var time = Stopwatch.StartNew(); time.Elapsed < warmUp; )
            work();
        return new([.. Enumerable.Range(0, runs).Select(_ => Of(work))]);
    }

    static double ThreadMilliseconds() =>
        OperatingSystem.IsLinux() && ReadClock(ThreadClock, out var time) == 0
            ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
            : Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int ReadClock(int clock, out Time time);

    readonly record struct Time(long Seconds, long Nanoseconds);
}

/// <summary>The costs of many runs or frames.</summary>
sealed record Costs(IReadOnlyList<Cost> All)
{
    /// <summary>Milliseconds that half of them stay below.</summary>
    public double Median => All.Select(c => c.Milliseconds).Order().ElementAt(All.Count / 2);

    /// <summary>For short, even work: all above it is the doing of other programs.</summary>
    public double Best => All.Min(c => c.Milliseconds);

    public double Worst => All.Max(c => c.Milliseconds);

    /// <summary>Bytes of one, on average.</summary>
    public double Garbage => All.Average(c => c.Bytes);
}
