using System.CommandLine;
using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>
/// Whether thinking pays from the first to the last act: the same battles are fought by one who thinks and by one who
/// does not look. Also how long they last, whether the stage stands empty, whether every card is worth its mana, and
/// whether it pays to build a deck. The battles are other ones each time.
/// </summary>
sealed class Balance : IMeasurement, ITakesOptions
{
    const int FirstBoss = 5;

    /// <summary>So many waves.</summary>
    const int BossEvery = 5;

    /// <summary>Seconds of a battle that is neither over at once nor drags on.</summary>
    const float Shortest = 90;
    const float Longest = 200;

    int battles;
    int seed;
    int? threads;
    string? content;
    StoryStage[] stages = [];

    public string? Read(string[] options)
    {
        var count = new Option<int>("--battles") { DefaultValueFactory = _ => 100 };
        var chosen = new Option<int[]>("--stages") { AllowMultipleArgumentsPerToken = true };
        var start = new Option<int>("--seed") { DefaultValueFactory = _ => Random.Shared.Next(1_000_000) };
        var (cores, folder) = (new Option<int?>("--threads"), new Option<string>("--content"));
        var line = new Command(nameof(Balance)) { count, chosen, start, cores, folder }.Parse(options);
        var usage =
            $"Options: --battles N, --stages N N... (1 to {StoryStage.All.Length}), --seed N, --threads N, --content FOLDER";
        if (line.Errors.Count > 0)
            return usage;
        (battles, seed, threads, content) = (
            line.GetValue(count),
            line.GetValue(start),
            line.GetValue(cores),
            line.GetValue(folder)
        );
        var numbers = line.GetValue(chosen) ?? [];
        stages = Array.FindAll(StoryStage.All, stage => numbers.Length == 0 || numbers.Contains(stage.Number));
        return battles < 1 || threads < 1 || stages.Length < numbers.Distinct().Count() ? usage : null;
    }

    public void Run(Report report)
    {
        Console.WriteLine($"  --seed {seed}");
        Console.WriteLine(
            "                                 thinker                                    blind                      newcomer"
        );
        Console.WriteLine(
            "  stage act wave pts  level won % left % low % mean s 90-200 sudden no red  won % left % low % mean s no red  won % left % low % mean s no red"
        );
        var rows = new List<Row>();
        foreach (var stage in stages)
        {
            rows.Add(Fight(stage));
            Console.WriteLine(rows[^1]);
        }
        var thinker = Sum(rows.Select(row => row.Thinker));
        foreach (var line in thinker.Table())
            Console.WriteLine($"  {line}");

        if (rows.Find(row => row.Stage.Number == 1) is { } first)
            report.AtLeast("the first battle won, by the worst player", 100 * first.All.Min(s => s.WinShare), 100, "%");
        if (rows.FindAll(row => row.Stage.Number is > 1 and < FirstBoss) is [_, ..] lessons)
            report.AtLeast(
                "from there to the first boss a slow newcomer wins, at his worst battle",
                100 * lessons.Min(row => row.Newcomer.Needed().WinShare),
                80,
                "%"
            );
        if (rows.FindAll(row => row.Stage.IsSchool) is [_, ..] school)
            JudgeSecondAct(school, report);
        if (rows.FindAll(row => row.Stage.Number >= FirstBoss && !row.Stage.IsSchool) is [_, ..] earnest)
            JudgeFromFirstBoss(earnest, report);
        JudgeDecks(report);
        JudgeNeglect(report);
        var emptiest = rows.Max(row => Sum(row.All).ShareWithoutReds);
        report.AtMost("time without a red figure, at the emptiest stage", 100 * emptiest, 10, "%");
        report.AtLeast("the weakest card, of the median", 100 * thinker.Cards().Min(c => c.Share), 50, "%");
    }

    /// <summary>Each battle asks for a thought, and none is a wall.</summary>
    static void JudgeSecondAct(List<Row> rows, Report report)
    {
        report.AtLeast("in the second act the thinker wins", 100 * rows.Min(row => row.Thinker.WinShare), 90, "%");
        foreach (var row in rows)
        {
            var (wave, isBeforeBossFalls) = (row.Stage.Wave, row.Stage.Wave <= FirstBoss);
            if (wave >= 3)
                report.AtMost($"  wave {wave}: his castle at its lowest", 100 * row.Thinker.CastleLowest, 85, "%");
            var newcomer = 100 * row.Newcomer.Needed().WinShare;
            report.AtLeast($"  wave {wave}: a slow newcomer wins", newcomer, isBeforeBossFalls ? 80 : 65, "%");
            // from 60 in the first wave to 40 in that of the boss
            var blind = 60 - 5 * (Math.Min(wave, FirstBoss) - 1);
            report.AtMost($"  wave {wave}: the blind one wins", 100 * row.Blind.WinShare, blind, "%");
        }
    }

    static void JudgeFromFirstBoss(List<Row> rows, Report report)
    {
        var (thinker, blind) = (Sum(rows.Select(row => row.Thinker)), Sum(rows.Select(row => row.Blind)));
        report.AtLeast("from the first boss on, the thinker wins", 100 * thinker.WinShare, 70, "%");
        report.AtMost("  but not always", 100 * thinker.WinShare, 90, "%");
        report.AtLeast("  at his worst stage", 100 * rows.Min(row => row.Thinker.WinShare), 60, "%");
        report.AtLeast($"  his battles of {Shortest} to {Longest} s", 100 * thinker.Share(HasGoodLength), 90, "%");
        report.AtMost("  his battles that reach sudden death", 100 * thinker.SuddenDeathShare, 33.3, "%");
        report.AtMost("the blind one wins", 100 * blind.WinShare, 30, "%");
        report.AtMost("  at his best stage", 100 * rows.Max(row => row.Blind.WinShare), 45, "%");
    }

    /// <summary>By the thinker, on the stages on which there are cards to choose from.</summary>
    void JudgeDecks(Report report)
    {
        if (Array.FindAll(stages, stage => stage.Found > 0) is not [_, ..] places)
            return;
        var (planned, random) = (WinShare(true), WinShare(false));
        report.Note("with a deck that he planned the thinker wins", planned, "%");
        report.AtLeast("  more often than with eight cards by chance, by", planned - random, 10, "points");

        double WinShare(bool isPlanned) =>
            100
            * Fight(places.SelectMany(stage => SeedsOf(stage).Select(run => stage.Battle(run, isPlanned)))).WinShare;
    }

    /// <summary>
    /// Whoever looks at another lane must have time to come back: nobody plays, and nine in ten castles stand for so long
    /// after the first blow. Bosses are another matter.
    /// </summary>
    void JudgeNeglect(Report report)
    {
        var falls = stages.Select(stage => Fight(SeedsOf(stage).Select(run => Leave(stage.Battle(run)))));
        var times = falls.Select(all => all.Battles.Select(b => b.SinceWhole).Order().ElementAt(battles / 10));
        report.AtLeast("a castle that is left alone stands, once hurt, for", times.Min(), 25, "s");

        static TrialSetup Leave(TrialSetup battle) =>
            battle with
            {
                Player = PlayerKind.Nobody,
                Wave = battle.Wave % BossEvery == 0 ? battle.Wave - 1 : battle.Wave,
            };
    }

    /// <summary>Far apart: battles of neighbouring seeds have most of their chance in common.</summary>
    IEnumerable<int> SeedsOf(StoryStage stage)
    {
        var random = new Random(seed + stage.Number);
        return [.. Enumerable.Range(0, battles).Select(_ => random.Next())];
    }

    TrialSeries Fight(IEnumerable<TrialSetup> setups) =>
        TrialSeries.Fight(setups.Select(setup => setup with { Content = content }), threads);

    Row Fight(StoryStage stage)
    {
        return new(
            stage,
            By(PlayerKind.Thinker),
            By(PlayerKind.Blind),
            stage.Act == 1 || stage.IsSchool ? By(PlayerKind.Newcomer) : null
        );

        TrialSeries By(PlayerKind player) =>
            Fight(SeedsOf(stage).Select(run => stage.Battle(run) with { Player = player }));
    }

    static bool HasGoodLength(TrialOutcome battle) => battle.Time is >= Shortest and <= Longest;

    static TrialSeries Sum(IEnumerable<TrialSeries> all) => new([.. all.SelectMany(series => series.Battles)]);

    /// <param name="Newcomer">Null once the player has learned: nobody stays one for longer.</param>
    sealed record Row(StoryStage Stage, TrialSeries Thinker, TrialSeries Blind, TrialSeries? Newcomer)
    {
        public IEnumerable<TrialSeries> All => Newcomer == null ? [Thinker, Blind] : [Thinker, Blind, Newcomer];

        public override string ToString() =>
            $"  {Stage.Number, 5}{Stage.Act, 4}{Stage.Wave, 5}{Stage.Points, 5}{Stage.Level, 6}{Outcome(Thinker)}"
            + $"{100 * Thinker.Share(HasGoodLength), 7:0}{100 * Thinker.SuddenDeathShare, 7:0}{Empty(Thinker)}"
            + string.Concat(All.Skip(1).Select(series => $" {Outcome(series)}{Empty(series)}"));

        static string Outcome(TrialSeries series) =>
            $"{100 * series.WinShare, 6:0}{100 * series.CastleLeft, 7:0}{100 * series.CastleLowest, 6:0}{series.Time / series.Battles.Count, 7:0}";

        static string Empty(TrialSeries series) => $"{100 * series.ShareWithoutReds, 7:0}";
    }
}
