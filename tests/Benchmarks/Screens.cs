using Vendral.Desktop.Tests.Players;
using Vendral.Game.Data;
using Vendral.GameCore.UI.Routing;
using static Vendral.Benchmarks.Sitting;

namespace Vendral.Benchmarks;

/// <summary>
/// How long the game stands still between the click on an entry and the moment when the screen behind it, which nobody
/// has opened before, is in sight. The curtain that closes and opens between two pages moves, so it is no standing still.
/// </summary>
sealed class Screens : IMeasurement
{
    const int Slowest = 6;

    /// <summary>Seconds in the main menu before the first click.</summary>
    const float Idle = 5;

    /// <summary>Seconds, after which a screen that does not come is missing.</summary>
    const float Patience = 5;

    /// <summary>Seconds that a popup takes until it lies still.</summary>
    const float Arrival = .5f;

    const double OneFrame = 1000 / 60.0;

    /// <summary>What is clicked, one after another, from the main menu on.</summary>
    static readonly string[][] ways =
    [
        ["settingsButton", "openLanguagesPanel"],
        ["heroesButton", "guard"],
        ["heroesButton", "postsButton"],
        ["heroesButton", "almanacButton"],
        ["castleButton", "bonusesButton"],
        ["shopButton"],
        ["questsButton"],
        ["passButton", "showInfoAlertButton"],
        ["calendarButton"],
        ["carouselButton", "descriptionButton"],
        ["openMine"],
        ["openTakings"],
        ["offer16"],
        ["clansButton"],
        ["startBattleButton", "mainLeaguesButton"],
    ];

    public void Run(Report report)
    {
        using var home = new Home();
        var times = new Dictionary<string, double>();
        Sitting.Run(home.User, sitting => Visit(sitting, times));
        foreach (var (entry, time) in times.OrderByDescending(t => t.Value).Take(Slowest))
            report.AtMost($"behind \"{entry}\"", time, 100, "ms");
        report.Note($"the middle one of {times.Count}", times.Values.Order().ElementAt(times.Count / 2), "ms");
    }

    static async Task Visit(Sitting sitting, Dictionary<string, double> times)
    {
        await OpenFullHub();
        await Wait.Seconds(Idle, Loop.Real);
        foreach (var way in ways)
        {
            foreach (var entry in way)
            {
                var costs = await sitting.Measure(() => Open(entry));
                times.TryAdd(entry, costs.All.Select(c => c.Milliseconds).Where(time => time > OneFrame).Sum());
                // it comes to rest
                await Wait.Seconds(1, Loop.Real);
            }
            while (!IsAt(RoutKeys.Hub.hubBattlePage) || Find("settingsButton") == null)
            {
                Input.Feed(new InputEvent.KeyDown(Key.Escape, false, false));
                Input.Feed(new InputEvent.KeyUp(Key.Escape));
                await Wait.Seconds(1, Loop.Real);
            }
        }
    }

    static async Task Open(string entry)
    {
        var place = Find(entry)?.Node.WorldRect.Centre ?? throw new InvalidOperationException($"No {entry} to click.");
        var before = Controls.ToHashSet();
        Input.Feed(new InputEvent.Pressed(place));
        Input.Feed(new InputEvent.Released(place));
        var patience = Loop.Real.Now + Patience;
        await Wait.Until(() =>
            !before.IsSupersetOf(Controls) && !Get<IRouter>().IsLoadingActive || Loop.Real.Now > patience
        );
        if (Loop.Real.Now > patience)
            throw new TimeoutException($"Nothing opens behind {entry}.");
        // some grow or fade in, and draw most of themselves only then
        await Wait.Seconds(Arrival, Loop.Real);
    }

    static IEnumerable<Control> Controls => Scenes.All.SelectMany(scene => scene.Below<Control>());

    static Control? Find(string name) =>
        Controls.FirstOrDefault(control => control.Node.Name == name && control.Usable && Reach.Hits(control.Node));
}
