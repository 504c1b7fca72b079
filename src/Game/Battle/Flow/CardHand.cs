namespace Vendral.Game.Battle.Flow;

/// <summary>
/// The cards that the player can choose from, and the one that comes next. Together they hold no card more often than
/// his deck does.
/// </summary>
public sealed class CardHand
{
    public const int Size = 4;

    readonly ArmyInfo army;

    /// <summary>The last one is the next.</summary>
    readonly UnitInfo?[] cards = new UnitInfo?[Size + 1];

    public CardHand(ArmyInfo army)
    {
        this.army = army;
        for (var place = 0; place < cards.Length; place++)
            cards[place] = Draw();
    }

    public IReadOnlyList<UnitInfo> Cards => new ArraySegment<UnitInfo>(cards!, 0, Size);
    public UnitInfo Next => cards[Size]!;

    /// <summary>The card of this place was played: the next one takes it.</summary>
    public void Change(int slot)
    {
        cards[slot] = Next;
        cards[Size] = null;
        cards[Size] = Draw();
    }

    /// <summary>The deck goes round, past the cards that are all here already. One that is too small gives any.</summary>
    UnitInfo Draw()
    {
        for (var passed = 0; passed < army.DeckOfUnits.Count; passed++)
            if (army.GetUnitFromDeck() is var card && Count(cards, card) < Count(army.DeckOfUnits, card))
                return card;
        return army.GetUnitFromDeck();
    }

    static int Count(IEnumerable<UnitInfo?> among, UnitInfo card) => among.Count(other => other == card);
}
