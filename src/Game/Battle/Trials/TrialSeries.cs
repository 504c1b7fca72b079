using System.Collections.Concurrent;
using System.Globalization;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Trials;

/// <summary>How a battle went that was tried out.</summary>
/// <param name="Time">Seconds.</param>
/// <param name="TimeWithoutReds">Seconds in which the opponent had no figure on the field.</param>
/// <param name="CastleShare">What is left of the health of the player's castle.</param>
/// <param name="LowestShare">The least that it had at any time.</param>
/// <param name="SinceWhole">Seconds since it was whole.</param>
public sealed record TrialOutcome(
    TrialSetup Setup,
    BattleResult Result,
    float Time,
    float TimeWithoutReds,
    bool ReachedSuddenDeath,
    float CastleShare,
    float LowestShare,
    float SinceWhole,
    IReadOnlyList<CardEffect> Cards
);

/// <summary>Many battles, and what can be learned from them.</summary>
public sealed class TrialSeries(IReadOnlyList<TrialOutcome> battles)
{
    public IReadOnlyList<TrialOutcome> Battles { get; } = battles;

    /// <summary>Seconds of all battles together.</summary>
    public float Time => Battles.Sum(b => b.Time);
    public float WinShare => Share(b => b.Result == BattleResult.Win);
    public float SuddenDeathShare => Share(b => b.ReachedSuddenDeath);

    /// <summary>How often the player wins, and how long it takes.</summary>
    public string Summary
    {
        get
        {
            var times = Battles.Select(b => b.Time).Order().ToList();
            var (low, high) = (times[times.Count / 10], times[times.Count * 9 / 10]);
            return Line(
                $"{Battles.Count} battles, {WinShare:0 %} won, {times.Average():0} s on average, eight in ten within {low:0} to {high:0} s, {SuddenDeathShare:0 %} with sudden death"
            );
        }
    }

    public float Share(Func<TrialOutcome, bool> holds) => (float)Battles.Count(holds) / Battles.Count;

    /// <param name="threads">How many are fought side by side; one for each core unless given.</param>
    public static TrialSeries Fight(IEnumerable<TrialSetup> setups, int? threads = null)
    {
        var all = setups.ToList();
        var outcomes = new TrialOutcome[all.Count];
        // the first one alone: what is wrong with all of them is told once, and as what it is
        outcomes[0] = Fight(all[0]);
        Parallel.ForEach(
            Partitioner.Create(Enumerable.Range(1, all.Count - 1), EnumerablePartitionerOptions.NoBuffering),
            // without a limit the pool takes such long work for blocked threads, and adds more and more
            new ParallelOptions { MaxDegreeOfParallelism = threads ?? Environment.ProcessorCount },
            i => outcomes[i] = Fight(all[i])
        );
        return new(outcomes);
    }

    /// <summary>What each card of either side does for its mana.</summary>
    public IEnumerable<string> Table()
    {
        yield return "Side  Card                Played  Health a mana, at level 1: dealt  borne   help  Of the median";
        foreach (var (card, share) in Cards())
            yield return Line(
                $"{(card.IsPlayer ? "blue" : "red"), -6}{card.Title, -19}{card.Played, 7}{card.Dealt / card.Mana, 34:0}{card.Borne / card.Mana, 7:0}{card.Help / card.Mana, 7:0}{share, 15:0 %}"
            );
    }

    /// <summary>Each card with its effect for a mana as a part of its side's median; the player's, and the best, first.</summary>
    public IEnumerable<(CardEffect Card, float Share)> Cards()
    {
        foreach (var side in Battles.SelectMany(b => b.Cards).GroupBy(c => c.IsPlayer).OrderByDescending(s => s.Key))
        {
            var cards = side.GroupBy(c => c.Title).Select(Sum).ToList();
            var effects = cards.Select(c => c.PerMana).Order().ToList();
            var median = (effects[(effects.Count - 1) / 2] + effects[effects.Count / 2]) / 2;
            // mana that is given buys an ordinary card
            foreach (var card in cards)
                card.Help += card.ManaGiven * median;
            foreach (var card in cards.OrderByDescending(c => c.PerMana).ThenBy(c => c.Title, StringComparer.Ordinal))
                yield return (card, card.PerMana / median);
        }
    }

    static CardEffect Sum(IGrouping<string, CardEffect> cards)
    {
        var sum = new CardEffect(cards.Key, cards.First().IsPlayer);
        foreach (var card in cards)
            sum.Add(card);
        return sum;
    }

    static TrialOutcome Fight(TrialSetup setup)
    {
        using var battle = new BattleTrial(setup);
        var tally = new CardTally(battle.World, battle.State);
        var field = new FieldSight(battle.World, battle.State.BattleInfo.Needed().Location.Data.LinesCount);
        var (withoutReds, lowest, sinceWhole) = (0f, 1f, 0f);
        Loop.At(
            FrameStep.LateUpdate,
            () =>
            {
                withoutReds += field.HasReds ? 0 : Loop.Step;
                lowest = Math.Min(lowest, field.CastleShare);
                sinceWhole = field.CastleShare < 1 ? sinceWhole + Loop.Step : 0;
            }
        );
        var result = battle.Run();
        var isLate = battle.Time >= DI.Need<MapsDataConfig>().SuddenDeathTime;
        return new(
            setup,
            result,
            battle.Time,
            withoutReds,
            isLate,
            field.CastleShare,
            lowest,
            sinceWhole,
            [.. tally.Cards]
        );
    }

    static string Line(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
