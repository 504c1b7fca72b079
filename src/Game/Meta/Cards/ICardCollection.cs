using R3;
using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.Meta.Cards;

/// <summary>Cards that are collected, raised and put into a team: all that a list of them needs to know.</summary>
public interface ICardCollection
{
    /// <summary>In the order in which the player got them.</summary>
    IEnumerable<string> OwnedKeys { get; }
    IEnumerable<string> MissingKeys { get; }

    /// <summary>Cards came or were spent.</summary>
    Observable<Unit> OnCountUpdated { get; }

    /// <summary>Null for a card that the player does not own.</summary>
    CardRank? GetRank(string key);

    /// <summary>The player has all that its next rank takes.</summary>
    bool CanRise(string key);

    /// <summary>How often the team holds it, and how often it may.</summary>
    (int Now, int Most) GetPlaces(string key);

    /// <summary>The act that will bring a card; null once it is there, and for a card that the player has.</summary>
    int? GetActToCome(string key);

    /// <summary>The card itself, for crystals. Null for one that the player has, that is to come, or that nobody can have.</summary>
    Purchase? NewCard(string key);
}

/// <summary>How far the player has brought a card.</summary>
/// <param name="Value">A hero's level, a tower's stars.</param>
/// <param name="Needed">Cards that the next rank takes; null at the highest.</param>
public readonly record struct CardRank(int Value, int Cards, int? Needed)
{
    public bool IsHighest => Needed == null;
    public bool HasCards => Cards >= Needed;
}
