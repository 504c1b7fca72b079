using System.Globalization;
using Vendral.Game.Battle.Flow;

namespace Vendral.Game.Battle.Trials;

/// <summary>Many battles of one setup, each with another seed, side by side on all cores.</summary>
public sealed class TrialSeries
{
    readonly record struct Outcome(
        BattleResult Result,
        float Time,
        IReadOnlyDictionary<(string Card, bool IsPlayer), CardEffect> Cards,
        IReadOnlyDictionary<string, string> Names
    );

    readonly Outcome[] battles;

    public TrialSeries(TrialSetup setup, int runs)
    {
        battles = new Outcome[runs];
        Parallel.For(0, runs, i => battles[i] = Fight(setup with { Seed = setup.Seed + i }));
    }

    /// <summary>Seconds of all battles together.</summary>
    public float Time => battles.Sum(b => b.Time);
    public float WinShare => (float)battles.Count(b => b.Result == BattleResult.Win) / battles.Length;

    /// <summary>How often the player wins, how long it takes, and what each card of either side does for its mana.</summary>
    public IEnumerable<string> Table()
    {
        var times = battles.Select(b => b.Time).Order().ToList();
        yield return Line($"{battles.Length} battles, {WinShare:0 %} won");
        yield return Line(
            $"{times.Average():0} s on average, eight in ten within {times[times.Count / 10]:0} to {times[times.Count * 9 / 10]:0} s"
        );
        yield return "";
        yield return "Side  Card                  Played  Health for a mana: taken  borne";
        foreach (var ((card, isPlayer), effect) in Cards())
            yield return Line(
                $"{(isPlayer ? "blue" : "red"), -6}{card, -22}{(float)effect.Played / battles.Length, 6:0.0}{PerMana(effect.Done, effect), 25:0}{PerMana(effect.Borne, effect), 7:0}"
            );
    }

    /// <summary>The best first, the player's before the others.</summary>
    IEnumerable<((string Card, bool IsPlayer), CardEffect Effect)> Cards()
    {
        var sums = new Dictionary<(string Card, bool IsPlayer), CardEffect>();
        foreach (var battle in battles)
        foreach (var ((id, isPlayer), effect) in battle.Cards)
        {
            var card = (battle.Names[id], isPlayer);
            if (!sums.TryGetValue(card, out var sum))
                sums[card] = sum = new();
            sum.Add(effect);
        }
        return sums.Where(s => s.Value.Mana > 0)
            .OrderByDescending(s => s.Key.IsPlayer)
            .ThenByDescending(s => PerMana(s.Value.Done, s.Value))
            .ThenBy(s => s.Key.Card, StringComparer.Ordinal)
            .Select(s => (s.Key, s.Value));
    }

    static float PerMana(float value, CardEffect effect) => value / effect.Mana;

    static Outcome Fight(TrialSetup setup)
    {
        using var battle = new BattleTrial(setup);
        var tally = new CardTally(battle.World);
        var result = battle.Run();
        return new(result, battle.Time, tally.Cards, battle.Names);
    }

    static string Line(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
