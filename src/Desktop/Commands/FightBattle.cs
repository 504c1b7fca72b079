/*
 * Builds the battle command and turns its options into a TrialSetup, where a value left out stays
 * that of a new setup. One run goes through Tell, which writes the battle's log and result; more
 * go through Compare, which prints a summary and a table over a series of seeds. In both cases
 * Prepare builds a battle first, so that a value it rejects reaches the caller as a
 * WrongValueException. The exit code is 0 whoever wins.
 */
using System.CommandLine;
using System.Diagnostics;
using System.Globalization;
using Vendral.Game.Battle.Trials;

namespace Vendral.Desktop.Commands;

/// <summary>Lets battles fight themselves to their end, without a window.</summary>
static class FightBattle
{
    const int MostRuns = 1_000_000;

    public static Command Command()
    {
        var usual = new TrialSetup();
        var seed = CommandLine.Number("--seed", "The same seed gives the same battle", usual.Seed, least: 0);
        var act = CommandLine.Number("--act", "The act of the storyline", usual.Act, least: 1);
        var wave = CommandLine.Number("--wave", "The battle of that act", usual.Wave, least: 1);
        var points = CommandLine.Number(
            "--points",
            "Arena points; they choose the opponent's deck",
            usual.Points,
            least: 0
        );
        var level = CommandLine.Number("--level", "Of the player's cards", usual.Level, least: 1);
        var deck = new Option<string>("--deck") { Description = "The player's cards", HelpName = "CARD,CARD..." };
        var player = new Option<string>("--player")
        {
            Description =
                "Who plays: one who thinks, one who drags all onto the middle lane, a slow beginner, or nobody",
            DefaultValueFactory = _ => Word(usual.Player),
        }.AcceptOnlyFromAmong([.. Enum.GetValues<PlayerKind>().Select(Word)]);
        var runs = CommandLine.Number("--runs", "More than one are summed up, card by card", 1, least: 1, MostRuns);
        var profile = CommandLine.Profile();
        var command = new Command("battle", "A battle that fights itself, told line by line")
        {
            seed,
            act,
            wave,
            points,
            level,
            deck,
            player,
            runs,
            profile,
        };
        command.SetAction(line =>
            Run(
                usual with
                {
                    Seed = line.GetValue(seed),
                    Act = line.GetValue(act),
                    Wave = line.GetValue(wave),
                    Points = line.GetValue(points),
                    Level = line.GetValue(level),
                    Deck = line.GetValue(deck)?.Split(',') ?? usual.Deck,
                    Player = Enum.Parse<PlayerKind>(line.GetRequiredValue(player), ignoreCase: true),
                    Profile = line.GetValue(profile),
                },
                line.GetValue(runs)
            )
        );
        return command;
    }

    /// <summary>
    /// The option accepts and shows these lower-case words, and Command reads them back with
    /// ignoreCase; kinds that differ only in case would become one word.
    /// </summary>
    static string Word(PlayerKind kind) => kind.ToString().ToLowerInvariant();

    static int Run(TrialSetup setup, int runs)
    {
        if (runs == 1)
            return Tell(setup);
        // a wrong value is told once, and not by every core
        Prepare(setup).Dispose();
        return Compare(setup, runs);
    }

    /// <summary>
    /// Command bounds seed, act, wave, points and level from below only; what BattleTrial then
    /// refuses with an ArgumentException becomes a wrong value of the command line here.
    /// </summary>
    static BattleTrial Prepare(TrialSetup setup)
    {
        try
        {
            return new(setup);
        }
        catch (ArgumentException e)
        {
            throw new WrongValueException(e.Message);
        }
    }

    static int Tell(TrialSetup setup)
    {
        using var output = new StreamWriter(Console.OpenStandardOutput());
        // Declared after the output and so disposed before it, while the log can still be written
        // to.
        using var battle = Prepare(setup);
        _ = new BattleLog(battle.World, output.WriteLine);
        // Started after Prepare, so that building the battle does not count.
        var watch = Stopwatch.StartNew();
        var result = battle.Run();
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{result} after {battle.Time:0.0} s"));
        // both streams may lead to one place, where the speed would stand in the middle of a line
        output.Flush();
        TellSpeed(battle.Time, watch);
        return 0;
    }

    static int Compare(TrialSetup setup, int runs)
    {
        var watch = Stopwatch.StartNew();
        // Run 0 keeps the given seed and each further one lies Rng.Apart beyond the last, so the
        // same options give the same seeds, and --runs 1 fights the first battle of the series.
        var series = TrialSeries.Fight(
            Enumerable.Range(0, runs).Select(run => setup with { Seed = setup.Seed + run * Rng.Apart })
        );
        Console.WriteLine(series.Summary);
        Console.WriteLine();
        foreach (var line in series.Table())
            Console.WriteLine(line);
        TellSpeed(series.Time, watch);
        return 0;
    }

    /// <summary>
    /// Goes to the error stream, because the speed changes from run to run, while the standard
    /// output of one seed can be compared. A battle of 90 s fought in 0.5 s is 180 times as fast.
    /// </summary>
    static void TellSpeed(float time, Stopwatch watch) =>
        Console.Error.WriteLine(
            $"{time / Loop.Step:0} frames, {time / watch.Elapsed.TotalSeconds:0} times as fast as real time"
        );
}
