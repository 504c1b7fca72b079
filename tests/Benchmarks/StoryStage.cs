using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>A place in the storyline, with what a player has by then.</summary>
/// <param name="Found">Hundredths of the cards; 0 for the deck that everyone begins with.</param>
sealed record StoryStage(int Act, int Wave, int Points, int Level, int Found)
{
    /// <summary>The first battles, and then one stage for each deck of the opponent.</summary>
    public static readonly StoryStage[] All =
    [
        new(1, 1, 0, 1, 0),
        new(1, 2, 30, 1, 0),
        new(1, 3, 60, 1, 0),
        new(1, 4, 90, 1, 0),
        new(1, 5, 120, 2, 0),
        new(2, 3, 200, 2, 50),
        new(2, 6, 300, 3, 50),
        new(2, 10, 420, 3, 60),
        new(3, 3, 560, 4, 70),
        new(3, 9, 720, 4, 70),
        new(3, 19, 950, 5, 80),
        new(4, 10, 1200, 5, 80),
        new(4, 22, 1500, 6, 90),
        new(5, 5, 1800, 7, 95),
        new(5, 22, 2150, 7, 95),
        new(5, 39, 2550, 7, 100),
        new(6, 24, 3000, 8, 100),
        new(6, 49, 3500, 8, 100),
        new(7, 12, 4000, 9, 100),
        new(7, 25, 4500, 9, 100),
        new(7, 38, 5000, 10, 100),
        new(7, 51, 5600, 10, 100),
        new(7, 64, 6200, 10, 100),
    ];

    /// <summary>In the order in which they are usually found.</summary>
    static readonly string[] fighters =
    [
        "guard",
        "finch",
        "tumblers",
        "bramble",
        "ember",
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

    /// <summary>Counted from 1.</summary>
    public int Number => Array.IndexOf(All, this) + 1;

    /// <summary>After the first act its waves are its own and the four before, so that every fifth has its boss.</summary>
    public TrialSetup Battle(int run)
    {
        var seed = 1000 * Number + run;
        return new()
        {
            Seed = seed,
            Act = Act,
            Wave = Act == 1 ? Wave : Math.Max(1, Wave - run % 5),
            Points = Points,
            Level = Level,
            RareCardsLag = true,
            Deck = Found == 0 ? [] : Deck(new(seed)),
        };
    }

    /// <summary>A spell, a tower, the four who are easy to raise, and two more who fight.</summary>
    List<string> Deck(Random random)
    {
        return [.. fighters[..4], .. Draw(fighters[4..], 2), .. Draw(spells, 1), .. Draw(towers, 1)];

        IEnumerable<string> Draw(string[] cards, int count) =>
            cards.Take(cards.Length * Found / 100).OrderBy(_ => random.Next()).Take(count);
    }
}
