using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>One way to pay for what is sold for money.</summary>
public abstract class PurchasesModule : Module
{
    public override string Abbreviation => "i";
    public abstract PurchaseModuleType Type { get; }
    public abstract bool Initialized { get; }

    /// <param name="isRepeated">A further try, with the items and the player of the first.</param>
    public abstract Task<AsyncResult> Initialize(
        IReadOnlyList<PurchaseTRZAItem> items,
        string playerId,
        bool isRepeated
    );

    /// <summary>The items with the store's prices.</summary>
    public abstract Task<AsyncResult<IReadOnlyList<PurchaseTRZAItem>>> GetProductsInfo(string playerId);

    /// <summary>A purchase that the player cancels fails with the code for that.</summary>
    public abstract Task<AsyncResult<PurchaseAnswer>> PurchaseItem(PurchaseTRZAItem item, string playerId);

    /// <summary>Tells of each product that was paid for and not yet delivered, by its name.</summary>
    public abstract void ProcessPendingProducts(Block<string> onPending);

    public abstract Task<AsyncResult> RestorePurchases();
}

public enum PurchaseModuleType
{
    Store = 0,
    Xsolla = 1,
}

/// <summary>A product of the store.</summary>
public class PurchaseTRZAItem
{
    public string IapName { get; init; } = "";

    /// <summary>Its price for statistics.</summary>
    public double DollarEquivalent { get; init; }
}

/// <summary>What the store says about a completed purchase.</summary>
public record PurchaseAnswer(bool IsSandbox);

/// <summary>Adds fields of the game's own to the requests about purchases.</summary>
public interface IPurchaseDataProvider
{
    IReadOnlyDictionary<string, string> PurchaseData { get; }
}
