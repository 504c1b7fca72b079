/*
 * Times whole starts of the game, seen from another process. Run plays two roles: without a given
 * folder it prepares a home, starts itself again and holds the stopwatch; with one it plays until
 * the hub is usable and says so on standard output. That one line is the signal between the two.
 */
using System.Diagnostics;
using Vendral.Desktop;
using Vendral.Desktop.Commands;
using Vendral.Desktop.Tours;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Benchmarks;

/// <summary>From the start of a process to the first picture of a main menu that takes clicks.</summary>
sealed class HubStart : IMeasurement
{
    const string Usable = "usable";
    const int Runs = 5;
    const double Target = 2.5;

    public void Run(Report report)
    {
        if (Home.Given is { } folder)
        {
            PlayUntilHub(folder);
            return;
        }
        using var home = new Home();
        // This first visit sets up the player's folder, so that the timed starts find a saved
        // game.
        using (var visit = new Visit(user: home.User))
        {
            visit.OpenHub();
            Device.Quit();
        }
        report.AtMost("usable hub, nothing baked or compiled ahead", Best(home, isCold: true), Target, "s");
        report.AtMost("usable hub, with what the last start left", Best(home, isCold: false), Target, "s");
    }

    /// <summary>The best of some: other programs only ever add time.</summary>
    double Best(Home home, bool isCold) =>
        Enumerable
            .Range(0, Runs)
            .Min(_ =>
            {
                // A cold start deletes what was baked before every run. The warm runs come
                // afterwards and find what the last cold one left.
                if (isCold)
                    Array.ForEach(["art", StartProfile.Profile], new FileStore(home.User).Delete);
                return Measure(home);
            });

    double Measure(Home home)
    {
        var time = Stopwatch.StartNew();
        using var game = home.StartAgain(this);
        while (game.StandardOutput.ReadLine() is { } line)
            if (line == Usable)
            {
                var seconds = time.Elapsed.TotalSeconds;
                // The child has to be gone before the next run deletes from or starts in the same
                // folder.
                game.WaitForExit();
                return seconds;
            }
        throw new NoWindowException("The game ended before its main menu was there.");
    }

    static void PlayUntilHub(string folder) =>
        Play.Run(
            () => Templates.Build("ui/App", Scenes.Persistent),
            folder,
            drawn: () =>
            {
                // Pictures without the hub, or with a route still loading, don't count as usable.
                if (Node.Find<HubCanvas>() == null || Visit.Get<IRouter>().IsLoadingActive)
                    return;
                Console.WriteLine(Usable);
                Device.Quit();
            }
        );
}
