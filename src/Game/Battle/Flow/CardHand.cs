namespace Vendral.Game.Battle.Flow;

/// <summary>The cards that the player can choose from, and the one that comes next.</summary>
public sealed class CardHand
{
    public const int Size = 4;

    readonly ArmyInfo army;
    readonly UnitInfo[] cards;

    public CardHand(ArmyInfo army)
    {
        this.army = army;
        cards = [.. Enumerable.Range(0, Size).Select(_ => army.GetUnitFromDeck())];
        Next = army.GetUnitFromDeck();
    }

    public IReadOnlyList<UnitInfo> Cards => cards;
    public UnitInfo Next { get; private set; }

    /// <summary>The card of this place was played: the next one takes it.</summary>
    public void Change(int slot)
    {
        cards[slot] = Next;
        Next = army.GetUnitFromDeck();
    }
}
