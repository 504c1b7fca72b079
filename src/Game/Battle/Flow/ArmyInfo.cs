using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>What one side can bring into the battle: its units and castle, and the deck that it draws from.</summary>
public sealed class ArmyInfo(IEnumerable<UnitInfo> units)
{
    /// <summary>The card that a player's very first battle begins with.</summary>
    public const string TutorialHero = CardKeys.Finch;

    readonly Dictionary<string, UnitInfo> units = units.ToDictionary(u => u.Id);
    readonly Queue<UnitInfo> deck = [];

    public IReadOnlyDictionary<string, UnitInfo> Units => units;
    public IReadOnlyCollection<UnitInfo> DeckOfUnits => deck;
    public UnitInfo Castle => units.Values.First(u => u.MainClass == ClassType.Castle);

    /// <summary>Shuffles the deck anew.</summary>
    /// <param name="chosenUnits">By id, each as often as it stands there; null for all units as often as a deck may have them.</param>
    public void GenerateDeck(IEnumerable<string>? chosenUnits)
    {
        var cards =
            chosenUnits?.Where(units.ContainsKey).Select(id => units[id]).ToList()
            ?? units
                .Values.Where(u => u.MainClass != ClassType.Castle)
                .SelectMany(u => Enumerable.Repeat(u, Math.Max(1, u.Data.Needed().Data.MaxCountInDeck)))
                .ToList();
        for (var n = cards.Count; n > 1; n--)
        {
            var other = BattleRandom.Rng.Range(0, n);
            (cards[n - 1], cards[other]) = (cards[other], cards[n - 1]);
        }
        var first = cards.FindIndex(c => c.Id == TutorialHero);
        if (first > 0 && DI.Need<GameState>().TutorialState.CompletedEpisodesCount == 0)
            (cards[0], cards[first]) = (cards[first], cards[0]);
        deck.Clear();
        cards.ForEach(deck.Enqueue);
    }

    /// <summary>Draws a card, which goes under the deck at once.</summary>
    public UnitInfo GetUnitFromDeck()
    {
        var unit = deck.Dequeue();
        deck.Enqueue(unit);
        return unit;
    }

    /// <summary>The next card, which stays there.</summary>
    public UnitInfo? Next => deck.TryPeek(out var unit) ? unit : null;
}
