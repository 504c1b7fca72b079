namespace Vendral.Game.Meta.Wallet;

/// <summary>Goods with their price. Whoever keeps the goods makes it; a button shows it and has it bought.</summary>
/// <param name="Price">What is shown is what is taken. Below 0 the goods are not for sale.</param>
/// <param name="Target">What the money is for, as statistics call it.</param>
/// <param name="Deliver">Hands the goods over, all of them before it returns.</param>
public sealed record Purchase(Price Price, string Target, Action Deliver)
{
    const string UnknownTargetKey = "Unknown";

    public string Target { get; init; } = Target.Length > 0 ? Target : UnknownTargetKey;

    /// <summary>Asked right before paying, since a button may still show what the player has by now.</summary>
    public Func<bool> IsOffered { get; init; } = () => true;

    /// <summary>Nobody buys it in passing: where players are asked at all, they are for this, however much they have.</summary>
    public bool IsGreat { get; init; }
}

public enum PurchaseResult
{
    Bought,
    NotOffered,
    TooExpensive,
}
