using System.Diagnostics;
using System.Globalization;
using Vendral.Game.Battle.Trials;

namespace Vendral.Desktop.Commands;

/// <summary>Lets battles fight themselves to their end, without a window.</summary>
static class FightBattle
{
    const string Usage =
        "battle [--seed N] [--act N] [--wave N] [--points N] [--level N] [--deck CARD,CARD...] [--runs N]";

    public static int Run(string[] args)
    {
        var setup = new TrialSetup();
        var runs = 0;
        for (var i = 0; i < args.Length; i += 2)
        {
            var value = i + 1 < args.Length ? args[i + 1] : "";
            var isNumber = int.TryParse(value, CultureInfo.InvariantCulture, out var number);
            switch (args[i])
            {
                case "--seed" when isNumber:
                    setup = setup with { Seed = number };
                    break;
                case "--act" when isNumber:
                    setup = setup with { Act = number };
                    break;
                case "--wave" when isNumber:
                    setup = setup with { Wave = number };
                    break;
                case "--points" when isNumber:
                    setup = setup with { Points = number };
                    break;
                case "--level" when isNumber:
                    setup = setup with { Level = number };
                    break;
                case "--runs" when isNumber:
                    runs = number;
                    break;
                case "--deck" when value != "":
                    setup = setup with { Deck = value.Split(',') };
                    break;
                default:
                    Console.Error.WriteLine(Usage);
                    return 2;
            }
        }
        try
        {
            return runs > 0 ? Compare(setup, runs) : Tell(setup);
        }
        catch (Exception e) when (e is ContentException or ArgumentException or TimeoutException)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    static int Tell(TrialSetup setup)
    {
        using var output = new StreamWriter(Console.OpenStandardOutput());
        using var battle = new BattleTrial(setup);
        _ = new BattleLog(battle.World, output.WriteLine);
        var watch = Stopwatch.StartNew();
        var result = battle.Run();
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{result} after {battle.Time:0.0} s"));
        TellSpeed(battle.Time, watch);
        return 0;
    }

    static int Compare(TrialSetup setup, int runs)
    {
        var watch = Stopwatch.StartNew();
        var series = TrialSeries.Fight(Enumerable.Range(setup.Seed, runs).Select(seed => setup with { Seed = seed }));
        Console.WriteLine(series.Summary);
        Console.WriteLine();
        foreach (var line in series.Table())
            Console.WriteLine(line);
        TellSpeed(series.Time, watch);
        return 0;
    }

    static void TellSpeed(float time, Stopwatch watch) =>
        Console.Error.WriteLine(
            $"{time / Loop.Step:0} frames, {time / watch.Elapsed.TotalSeconds:0} times as fast as real time"
        );
}
