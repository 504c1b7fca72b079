using Vendral.Game.Battle.Trials;

namespace Vendral.Benchmarks;

/// <summary>A place in the storyline, with what a player has by then.</summary>
/// <param name="Found">Hundredths of the cards; 0 for the deck that everyone begins with.</param>
sealed record StoryStage(int Act, int Wave, int Points, int Level, int Found)
{
    /// <summary>The first battles, those in which one learns to think, and then one stage for each deck of the opponent.</summary>
    public static readonly StoryStage[] All =
    [
        new(1, 1, 0, 1, 0),
        new(1, 2, 30, 1, 0),
        new(1, 3, 60, 1, 0),
        new(1, 4, 90, 1, 0),
        new(1, 5, 120, 2, 0),
        new(2, 1, 175, 3, 60),
        new(2, 3, 225, 3, 60),
        new(2, 5, 275, 3, 60),
        new(2, 6, 300, 3, 60),
        new(2, 8, 350, 3, 60),
        new(2, 10, 420, 3, 60),
        new(3, 1, 480, 4, 70),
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

    /// <summary>
    /// Spells that fell more than they cost, somebody who walks ahead, and those who make him stronger; the most wanted
    /// first.
    /// </summary>
    static readonly string[] plan =
    [
        "guard",
        "keg",
        "thunder",
        "drummer",
        "blade",
        "bramble",
        "arrows",
        "dawn",
        "rime",
        "brann",
        "curtain",
        "ember",
        "finch",
        "tumblers",
    ];
    const int DeckSize = 8;

    /// <summary>Of a player's cards, against that of his ordinary ones.</summary>
    const float MeanLevel = .8f;

    /// <summary>The player still learns: see the aims in <c>docs/speed.md</c>.</summary>
    public bool IsSchool => Act == 2 && Wave <= 8;

    /// <summary>Counted from 1.</summary>
    public int Number => Array.IndexOf(All, this) + 1;

    /// <summary>
    /// A battle on the way to the next stage: the opponent still has the same deck. The same seed gives the same one.
    /// </summary>
    public TrialSetup Battle(int seed)
    {
        var (random, next) = (new Random(seed), Act == 1 || this == All[^1] ? this : All[Number]);
        var way = random.NextSingle();
        return new()
        {
            Seed = seed,
            Act = Act,
            // towards the end of an act its last waves, since every fifth has its boss
            Wave =
                Act == 1 ? Wave
                : next.Act == Act && next != this ? Between(Wave, next.Wave)
                : Math.Max(1, Wave - (int)(5 * way)),
            Points = Between(Points, next.Points),
            Level = Level,
            RareCardsLag = true,
            Deck =
                Found == 0 ? [] : [.. fighters[..4], .. Draw(2, fighters[4..]), .. Draw(1, spells), .. Draw(1, towers)],
        };

        int Between(int from, int to) => from + (int)(way * (to - from));

        IEnumerable<string> Draw(int count, string[] cards) => FoundOf(cards).OrderBy(_ => random.Next()).Take(count);
    }

    /// <summary>
    /// The same battle with eight cards by chance, or with those that go together. All are at the level that a player's
    /// cards have on average: if they were as high as his best, any deck would win.
    /// </summary>
    public TrialSetup Battle(int seed, bool isPlanned)
    {
        string[] found = [.. FoundOf(fighters), .. FoundOf(spells), .. FoundOf(towers)];
        var byChance = found.ToArray();
        new Random(seed).Shuffle(byChance);
        return Battle(seed) with
        {
            Level = (int)MathF.Round(MeanLevel * Level),
            RareCardsLag = false,
            Deck = [.. (isPlanned ? plan.Intersect(found) : byChance).Take(DeckSize)],
        };
    }

    IEnumerable<string> FoundOf(string[] cards) => cards.Take(cards.Length * Found / 100);
}
