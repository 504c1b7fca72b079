/*
 * Times the first sight of the program over five fresh starts. The measuring process starts itself
 * again in an empty folder and notes when each "seen" line arrives: the first once the window
 * exists, the second after its first picture. Run then takes the middle time of each.
 */
using System.Diagnostics;
using Vendral.Desktop;

namespace Vendral.Benchmarks;

/// <summary>From the start of a process, with nothing baked yet, to the curtain and to the gallery's first picture.</summary>
sealed class Opening : IMeasurement
{
    const string Seen = "seen";

    public void Run(Report report)
    {
        if (Home.Given != null)
        {
            Open();
            return;
        }
        var starts = Enumerable.Range(0, 5).Select(_ => Start()).ToList();
        // Both lines are needed, since Middle reads times by position. A start that failed early
        // has fewer.
        if (starts.Any(times => times.Count != 2))
        {
            report.Fail("The gallery did not open. Is there a display?");
            return;
        }
        report.AtMost("to the curtain, the middle one of five starts", Middle(0), .7, "s");
        report.AtMost("to the gallery", Middle(1), 1.5, "s");

        // Sorts the five times and takes index 2, so one slow start doesn't spoil the figure.
        double Middle(int picture) => starts.Select(times => times[picture]).Order().ElementAt(starts.Count / 2);
    }

    /// <summary>The seconds at which a new process said that something is to be seen.</summary>
    List<double> Start()
    {
        using var home = new Home();
        var time = Stopwatch.StartNew();
        using var process = home.StartAgain(this);
        var times = new List<double>();
        // Reading ends with null when the child closes its output, which also ends the wait.
        while (process.StandardOutput.ReadLine() is { } line)
            if (line == Seen)
                times.Add(time.Elapsed.TotalSeconds);
        return times;
    }

    static void Open()
    {
        using var window = new Window("Benchmark");
        Console.WriteLine(Seen);
        window.Drawn += () =>
        {
            Console.WriteLine(Seen);
            Device.Quit();
        };
        window.Run(
            () => new(),
            () =>
            {
                Modules.Add();
                Servers.Open();
                Templates.Build("ui/gallery/Gallery");
            }
        );
    }
}
