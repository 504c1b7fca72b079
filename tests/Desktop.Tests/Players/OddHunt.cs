using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Vendral.Desktop.Tests.Players;

/// <summary>One odd value in one file.</summary>
sealed record OddFile(string Name, OddValue Value)
{
    public string Kind => $"{Name}{Value.Kind}";

    public bool MayHide(OddFile other) => Name == other.Name && Value.MayHide(other.Value);

    public override string ToString() => $"{Name}{Value}";
}

/// <summary>Finds the odd values that keep a player out. Many share a game; where it fails, each is tried alone.</summary>
/// <param name="isTaken">Whether the game takes them at all: what is refused at the door harms nobody.</param>
/// <param name="play">Puts them in place and throws where something stays closed, as <see cref="Newcomer"/> does.</param>
sealed partial class OddHunt(Func<IReadOnlyList<OddFile>, bool> isTaken, Action<IReadOnlyList<OddFile>> play)
{
    const int Together = 16;
    const int Threads = 3;

    static readonly TimeSpan longest = TimeSpan.FromMinutes(1);

    readonly ConcurrentDictionary<OddFile, string> found = [];

    /// <summary>
    /// HUNT=all tries every kind of value in each odd form, HUNT=each even every entry of each list, and anything else
    /// what has these words in its name. Without it a few are drawn.
    /// </summary>
    public static IReadOnlyList<OddFile> Choose(IEnumerable<OddFile> all, int count, int seed)
    {
        var rng = new Random(seed);
        var shuffled = all.ToArray();
        rng.Shuffle(shuffled);
        return Environment.GetEnvironmentVariable("HUNT") switch
        {
            null or "" => [.. shuffled.DistinctBy(odd => odd.Kind).Take(count)],
            "all" => [.. shuffled.DistinctBy(odd => odd.Kind)],
            "each" => shuffled,
            var words => [.. shuffled.Where(odd => $"{odd}".Contains(words))],
        };
    }

    /// <summary>What it found, a paragraph for each cause; empty when nothing keeps the player out.</summary>
    public string Run(IReadOnlyList<OddFile> odds)
    {
        var threads = new ParallelOptions { MaxDegreeOfParallelism = Threads };
        var taken = new ConcurrentBag<OddFile>();
        Parallel.ForEach(
            odds,
            threads,
            odd =>
            {
                if (InTime(() => isTaken([odd])))
                    taken.Add(odd);
            }
        );
        Console.WriteLine($"{taken.Count} of {odds.Count} odd values are taken.");
        Parallel.ForEach(Companies(taken), threads, Try);
        var causes = found.GroupBy(fault => CauseOf(fault.Value)).OrderByDescending(cause => cause.Count());
        return string.Join(
            "\n\n",
            causes.Select(cause =>
                $"{cause.Count()} of {odds.Count}: {cause.Key}\n  {string.Join("\n  ", cause.Select(f => f.Key).Take(12))}"
            )
        );
    }

    /// <summary>None in which one value may hide another.</summary>
    static List<List<OddFile>> Companies(IEnumerable<OddFile> odds)
    {
        List<List<OddFile>> full = [];
        List<List<OddFile>> open = [];
        foreach (var odd in odds)
        {
            var company = open.Find(others => !others.Exists(odd.MayHide));
            if (company == null)
                open.Add(company = []);
            company.Add(odd);
            if (company.Count < Together)
                continue;
            open.Remove(company);
            full.Add(company);
        }
        return [.. full, .. open];
    }

    void Try(IReadOnlyList<OddFile> odds)
    {
        try
        {
            if (odds.Count == 1 || InTime(() => isTaken(odds)))
            {
                InTime(() =>
                {
                    play(odds);
                    return true;
                });
                return;
            }
        }
        catch (Exception e)
        {
            if (odds.Count == 1)
            {
                found[odds[0]] = e.Message;
                Console.WriteLine($"{odds[0]}: {CauseOf(e.Message)}");
                return;
            }
        }
        foreach (var odd in odds)
            Try([odd]);
    }

    /// <summary>A game that hangs cannot be ended, only left alone on its thread.</summary>
    static T InTime<T>(Func<T> game) =>
        Task.Factory.StartNew(game, TaskCreationOptions.LongRunning).WaitAsync(longest).GetAwaiter().GetResult();

    /// <summary>The first line of our own that an exception went through.</summary>
    static string CauseOf(string fault) =>
        OwnLine().Match(fault) is { Success: true } line ? line.Value : fault.Split('\n')[0];

    [GeneratedRegex(@"at Vendral\.(?!Engine)\S+?\(")]
    private static partial Regex OwnLine();
}
