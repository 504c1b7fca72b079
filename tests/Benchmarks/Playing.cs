/*
 * Times the first battles of a fresh process. Run starts the program again in an empty home; the
 * child plays, measures and reports, and the parent passes on its output and exit code. Play goes
 * from hub to battle twice and measures the pictures of the first fight and its end screen. Fight
 * drags cards at a steady pace through input events, as if by hand, and LookAround adds the
 * upgrades panel and a pause.
 */
using System.Diagnostics;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Battle;
using static Vendral.Benchmarks.Sitting;
using BattleClock = Vendral.Game.Battle.Systems.BattleTimer;

namespace Vendral.Benchmarks;

/// <summary>
/// The first battles of a process that has compiled and baked nothing yet. Battle is pressed as soon as the hub is
/// there, and cards are dragged as a player drags them.
/// </summary>
sealed class Playing : IMeasurement
{
    const int Cards = 24;

    public void Run(Report report)
    {
        if (Home.Given is { } user)
        {
            Sitting.Run(user, sitting => Play(sitting, report));
            return;
        }
        using var home = new Home();
        using var process = home.StartAgain(this);
        // its first line is the name of the measurement once more
        process.StandardOutput.ReadLine();
        // Read to the end before waiting: a child that fills the pipe while nobody reads would
        // never exit.
        Console.Write(process.StandardOutput.ReadToEnd());
        process.WaitForExit();
        if (process.ExitCode != 0)
            report.Fail("The first battles missed a target.");
    }

    static async Task Play(Sitting sitting, Report report)
    {
        await OpenHub();
        var first = await EnterBattle();
        var fight = await sitting.Measure(Fight);
        // Five seconds on the real clock cover the end screen, which is measured apart from the
        // fight.
        var end = await sitting.Measure(() => Wait.Seconds(5, Loop.Real));
        Get<BattleManager>().EndBattle();
        await Wait.Until(() => IsAt(RoutKeys.Hub.hubBattlePage));
        // The same process enters again, so this figure shows what the first battle left ready.
        var next = await EnterBattle();
        using var process = Process.GetCurrentProcess();

        report.AtMost("from the first press of Battle to the battle", first, 4, "s");
        report.AtMost("from the next press", next, 2, "s");
        report.Note("half of the first battle's pictures", fight.Median, "ms");
        report.AtMost("the worst of them, until the castles have fallen", fight.Worst, 16, "ms");
        report.AtMost("the worst while the end screen opens and counts", end.Worst, 16, "ms");
        report.AtMost("memory of the process at its highest", process.PeakWorkingSet64 >> 20, 400, "MB");
    }

    /// <summary>With a look at the upgrades, a pause, a mana rush halfway, and a win.</summary>
    static async Task Fight()
    {
        var world = Get<IGameController>().World;
        for (var card = 0; card < Cards; card++)
        {
            await Wait.Seconds(1);
            // At card 12 the clock is set forward to 89 instead of being played up to there.
            if (card == Cards / 2)
                world.Having<BattleClock>().First().Get<BattleClock>().ElapsedTime = 89;
            foreach (var pool in world.Having<ManaPool>())
                pool.Get<ManaPool>().AddValue(3);
            // Healed before every card, so that no castle falls and ends the battle before all the
            // cards are played.
            foreach (var castle in world.Having<CastleTag>())
                castle.Set(new Health(4000));
            // Slots go round by four and lanes by three, so twelve cards cover each pairing once
            // and 24 cover it twice.
            await Drag(card % 4, card % 3);
            if (card == Cards / 4)
                await LookAround();
        }
        // With the cards played, the enemy's main castle is emptied to bring about the win; the
        // battle itself then has to set the result awaited below.
        foreach (var castle in world.Having<MainEnemyCastleTag>())
            castle.Get<Health>().SetValue(0);
        await Wait.Until(() => Get<BattleState>().BattleInfo!.BattleResult.Value != BattleResult.None);
    }

    static async Task LookAround()
    {
        await Wait.Seconds(1);
        var button = Scenes.All.SelectMany(s => s.Below<Control>()).First(c => c.Node.Name == "upgradesButton");
        await Wait.NextFrame();
        Input.Feed(new InputEvent.Pressed(button.Node.WorldRect.Centre));
        Input.Feed(new InputEvent.Released(button.Node.WorldRect.Centre));
        // closes the panel, then pauses and goes on
        for (var press = 0; press < 3; press++)
        {
            await Wait.Seconds(1, Loop.Real);
            // Before the first two presses the pause must not be there, before the third it must.
            // Escape thus closes the panel, opens the pause and leaves it, and a step that fails
            // stops the measurement.
            if (IsAt(RoutKeys.Battle.pause) != (press == 2))
                throw new InvalidOperationException("The panel or the pause has not opened.");
            Input.Feed(new InputEvent.KeyDown(Key.Escape, false, false));
            Input.Feed(new InputEvent.KeyUp(Key.Escape));
        }
    }

    static async Task Drag(int slot, int line)
    {
        var from = Node.Find<SpawnBuildingsContainer>()!
            .Node.Below<SpawnBuildingController>()
            .ElementAt(slot)
            .Node.WorldRect.Centre;
        // The lane's first building point lies in the world, while input wants a place on the
        // screen.
        var to = Get<CamerasController>()
            .WorldToScreenPoint(Get<LocationsController>().Lines[line].BuildingPoints[0].World);
        // what this measurement costs itself falls into other frames than what the game does for the card
        await Wait.NextFrame();
        Input.Feed(new InputEvent.Pressed(from));
        // Fifteen moves, one a frame; the last has i / 15f = 1 and ends exactly on the target
        // before the release.
        for (var i = 1; i <= 15; i++)
        {
            Input.Feed(new InputEvent.Moved(Vector2.Lerp(from, to, i / 15f)));
            await Wait.NextFrame();
        }
        Input.Feed(new InputEvent.Released(to));
    }
}
