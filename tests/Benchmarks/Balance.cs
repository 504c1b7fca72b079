using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>
/// Some thousand battles from the first to the last act, with the decks and levels that players have by then: how long
/// they last, how often they are won, and whether every card is worth its mana.
/// </summary>
sealed class Balance : IMeasurement
{
    const int RunsOfAStage = 120;

    /// <summary>Stages that a newcomer fights, and after them those that are still meant to be easy.</summary>
    const int First = 4;
    const int Easy = 4;

    /// <summary>In the order in which they are usually found; a deck may hold the first three twice.</summary>
    static readonly string[] fighters =
    [
        "guard",
        "finch",
        "tumblers",
        "ember",
        "bramble",
        "brann",
        "dawn",
        "blade",
        "drummer",
        "dune",
        "rime",
        "moth",
    ];
    static readonly string[] spells = ["arrows", "keg", "thunder", "curtain"];
    static readonly string[] towers = ["post", "lamp", "mortar", "box", "inkwell"];

    /// <summary>With how many hundredths of the cards the player has found.</summary>
    static readonly (int Act, int Wave, int Points, int Level, int Found)[] stages =
    [
        (1, 1, 0, 1, 0),
        (1, 2, 0, 1, 0),
        (1, 3, 0, 1, 0),
        (1, 4, 60, 1, 0),
        (1, 5, 120, 2, 0),
        (2, 3, 200, 2, 50),
        (2, 6, 300, 3, 50),
        (2, 10, 420, 3, 60),
        (3, 3, 560, 4, 70),
        (3, 9, 720, 4, 70),
        (3, 19, 950, 5, 80),
        (4, 10, 1200, 5, 80),
        (4, 22, 1500, 6, 90),
        (5, 5, 1800, 7, 95),
        (5, 22, 2150, 7, 95),
        (5, 39, 2550, 7, 100),
        (6, 24, 3000, 8, 100),
        (6, 49, 3500, 8, 100),
        (7, 12, 4000, 9, 100),
        (7, 25, 4500, 9, 100),
        (7, 38, 5000, 10, 100),
        (7, 51, 5600, 10, 100),
        (7, 64, 6200, 10, 100),
    ];

    public void Run(Report report)
    {
        var all = TrialSeries.Fight(Enumerable.Range(0, stages.Length * RunsOfAStage).Select(Setup));
        for (var i = 0; i < stages.Length; i++)
        {
            var (act, wave, points, level, _) = stages[i];
            Console.WriteLine($"  act {act}, wave {wave, 2}, {points, 4} points, level {level, 2}: {Of(i, 1).Summary}");
        }
        foreach (var line in all.Table())
            Console.WriteLine($"  {line}");

        var (first, later) = (Of(0, First), Of(First + Easy, stages.Length));
        report.AtLeast("first battles won", 100 * first.WinShare, 97, "%");
        var means = Enumerable.Range(0, First).Select(stage => Of(stage, 1).Time / RunsOfAStage).ToList();
        report.AtLeast("the shortest of them, on average", means.Min(), 70, "s");
        report.AtMost("the longest of them, on average", means.Max(), 105, "s");
        report.AtLeast("next battles won", 100 * Of(First, Easy).WinShare, 90, "%");
        report.AtMost("later battles won, beside 70 %", Math.Abs(100 * later.WinShare - 70), 5, "%");
        report.AtMost("later battles' mean, beside 150 s", Math.Abs(later.Time / later.Battles.Count - 150), 10, "s");
        report.AtLeast("later battles of 95 to 200 s", Within(later, 95, 200), 80, "%");
        report.AtLeast("the weakest card, of the median", 100 * all.Cards().Min(c => c.Share), 50, "%");

        TrialSeries Of(int stage, int count) =>
            new([.. all.Battles.Skip(stage * RunsOfAStage).Take(count * RunsOfAStage)]);
    }

    static double Within(TrialSeries series, float low, float high) =>
        100.0 * series.Battles.Count(b => b.Time >= low && b.Time <= high) / series.Battles.Count;

    /// <summary>The waves of a stage are its own and the four before, so that every fifth has its boss.</summary>
    static TrialSetup Setup(int run)
    {
        var (act, wave, points, level, found) = stages[run / RunsOfAStage];
        return new()
        {
            Seed = run + 1,
            Act = act,
            Wave = act == 1 ? wave : Math.Max(1, wave - run % 5),
            Points = points,
            Level = level,
            RareCardsLag = true,
            Deck = found == 0 ? [] : Deck(new(run), found),
        };
    }

    /// <summary>Eight cards, of which at least five fight.</summary>
    static List<string> Deck(Random random, int found)
    {
        var deck = Draw(Found(spells), random.Next(3)).ToList();
        deck.AddRange(Draw(Found(towers), random.Next(Math.Min(3, 4 - deck.Count))));
        deck.AddRange(Draw(Found(fighters).Concat(fighters[..3]), 8 - deck.Count));
        return deck;

        IEnumerable<string> Found(string[] cards) => cards.Take(cards.Length * found / 100);

        IEnumerable<string> Draw(IEnumerable<string> cards, int count) => cards.OrderBy(_ => random.Next()).Take(count);
    }
}
