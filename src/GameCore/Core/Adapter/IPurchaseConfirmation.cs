namespace Vendral.GameCore.Core;

/// <summary>Says whether players are asked before they pay crystals. The game, its clans and its profiles have one each.</summary>
public interface IPurchaseConfirmation
{
    bool PurchaseConfirmationEnabled { get; }

    /// <summary>Without it any price is asked for.</summary>
    DearPrice? PurchaseConfirmationFrom { get; }
}

/// <summary>What a player would miss: at least so much, if he has it.</summary>
public sealed class DearPrice
{
    public double Crystals { get; init; }

    /// <summary>Of all that he has, from 0 to 1.</summary>
    public double Share { get; init; }
}
