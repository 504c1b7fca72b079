/*
 * Looks for leaks by repeating the same play and comparing sizes. Run opens one visit with a
 * filled hub, lets a player click through the screens for ten rounds and then fight battles in
 * tens. Measure takes the size after each round and each ten, following a forced collection. The
 * verdict compares the last size with the first of its series, so what the first pass loads
 * doesn't count as growth. All rounds and battles share one process, visit and player, and their
 * order matters.
 */
using System.Diagnostics;
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Flow;

namespace Vendral.Benchmarks;

/// <summary>
/// Whether memory grows while somebody plays on: ten times through all screens, then fifty battles. Time runs as fast
/// as it can, in a real window that shows each tenth frame.
/// </summary>
sealed class Growth : IMeasurement
{
    const int Rounds = 10;
    const int Battles = 50;
    const int FramesToAPicture = 10;

    /// <summary>Seconds of each battle, which is then won.</summary>
    const float Fight = 20;

    /// <summary>Clicks from the main menu to each screen.</summary>
    static readonly string[] ways =
    [
        "startBattleButton",
        "heroesButton",
        "heroesButton almanacButton",
        "heroesButton postsButton",
        "castleButton",
        "castleButton bonusesButton",
        "castleButton labTab",
        "shopButton",
        "shopButton chestsButton",
        "shopButton resourcesButton",
        "shopButton freeButton",
        "questsButton",
        "passButton",
        "calendarButton",
        "carouselButton",
        "openMine",
        "openTakings",
        "clansButton",
        "settingsButton",
        "settingsButton openLanguagesPanel",
    ];

    /// <param name="Process">Megabytes that it takes in all.</param>
    /// <param name="Objects">Megabytes of them, after a collection.</param>
    readonly record struct Size(long Process, double Objects);

    public void Run(Report report)
    {
        using var home = new Home();
        using var window = new Window("Benchmark");
        using var visit = new Visit(user: home.User);
        window.Show(visit.Stage.Context);
        // The stage advances without drawing of its own accord here, so the window is drawn from
        // the loop, in its Remove step, when the frame count divides by ten.
        Loop.At(
            FrameStep.Remove,
            () =>
            {
                if (Loop.Count % FramesToAPicture == 0)
                    window.Draw();
            }
        );
        visit.OpenHub(state =>
        {
            HubTour.PlayForAWeek(state);
            state.MetaState.LabPropertiesInfo.MainLab.SetOpenLabState(true);
        });
        HubTour.FillEntries();
        var player = new SensiblePlayer(visit);

        Console.WriteLine("                process MB  private MB  objects MB  textures  components  entities");
        // what is seen for the first time may stay
        var rounds = Enumerable.Range(1, Rounds).Select(round => GoRound(player, round)).ToList();
        var battles = Enumerable.Range(1, Battles / 10).Select(ten => FightTen(visit, player, ten)).ToList();

        report.AtMost("objects that nine more rounds leave behind", rounds[^1].Objects - rounds[0].Objects, 2, "MB");
        // The first entry is taken after ten battles and the last after fifty, which leaves forty
        // between them.
        report.AtMost("and forty more battles", battles[^1].Objects - battles[0].Objects, 2, "MB");
        report.AtMost("the process after them, against ten battles", Share(battles), 1.1, "times");
        using var process = Process.GetCurrentProcess();
        report.AtMost("memory of the process at its highest", process.PeakWorkingSet64 >> 20, 400, "MB");
        foreach (var error in visit.Errors)
            report.Fail(error);
    }

    /// <summary>
    /// The cast keeps the fraction: 420 MB after 400 gives 1.05, where whole numbers would give 1.
    /// </summary>
    static double Share(List<Size> sizes) => (double)sizes[^1].Process / sizes[0].Process;

    static Size GoRound(SensiblePlayer player, int round)
    {
        player.GoToHub();
        foreach (var way in ways)
        {
            // A way is a chain of clicks, so "castleButton labTab" opens the castle and then its
            // tab. Going back to the hub gives the next way the same starting point.
            Array.ForEach(way.Split(' '), player.Click);
            player.GoToHub();
        }
        return Measure($"round {round}");
    }

    static Size FightTen(Visit visit, SensiblePlayer player, int ten)
    {
        for (var battle = 0; battle < 10; battle++)
        {
            player.GoToBattle();
            visit.Stage.Run(Fight);
            // The win is decided from outside, so each battle lasts the same time however the
            // player's units fare.
            visit.Decide(BattleResult.Win);
            player.GoToHub();
        }
        return Measure($"{ten * 10} battles");
    }

    static Size Measure(string when)
    {
        // Garbage that merely waits for collection would look like growth, so a full, blocking and
        // compacting collection comes before any figure is read.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        using var process = Process.GetCurrentProcess();
        var size = new Size(process.WorkingSet64 >> 20, GC.GetTotalMemory(false) / 1e6);
        // Inactive nodes and the Limbo scene are counted too, as components kept there still take
        // memory.
        var components = Scenes.All.Append(Scenes.Limbo).Sum(scene => scene.Below<Component>(inactive: true).Count());
        Console.WriteLine(
            $"  {when, -12}{size.Process, 12}{process.PrivateMemorySize64 >> 20, 12}{size.Objects, 12:0.0}"
                + $"{Context.Current.Part<Pages>().Count, 10}{components, 12}{CardTable.World.Having<BattleEntity>().Count(), 10}"
        );
        return size;
    }
}
