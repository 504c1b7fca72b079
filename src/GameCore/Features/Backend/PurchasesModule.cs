using System.Collections.ObjectModel;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>One way to pay for what is sold for money.</summary>
public abstract class PurchasesModule : Module
{
    /// <summary>After each start that succeeded, also one that came late.</summary>
    public event Block? OnInitialized;

    public override string Abbreviation => "i";

    /// <summary>Hears of every purchase, whoever began it. Without one nothing is confirmed to the store.</summary>
    public IPurchasesGlobalHandler? GlobalHandler { get; set; }
    public abstract PurchaseModuleType Type { get; }
    public abstract bool Initialized { get; }

    /// <summary>By the names of their products; none unless the store has such a thing.</summary>
    public virtual IReadOnlyDictionary<string, DiscountInfo> Discounts =>
        ReadOnlyDictionary<string, DiscountInfo>.Empty;

    public override StateEntry ToSave() => Entry($"{Type}".ToLowerInvariant(), []);

    /// <param name="isRepeated">A further try, with the items and the player of the first.</param>
    public abstract Task<AsyncResult> Initialize(
        IReadOnlyList<PurchaseTRZAItem> items,
        string playerId,
        bool isRepeated
    );

    /// <summary>The items with the store's prices.</summary>
    public abstract Task<AsyncResult<IReadOnlyList<PurchaseTRZAItem>>> GetProductsInfo(string playerId);

    /// <summary>A purchase that the player cancels fails with the code for that.</summary>
    /// <param name="discountOfferIap">One of the <see cref="Discounts"/>; any other is ignored.</param>
    public abstract Task<AsyncResult<PurchaseAnswer>> PurchaseItem(
        PurchaseTRZAItem item,
        string playerId,
        string? discountOfferIap
    );

    /// <summary>Tells of each product that was paid for and not yet delivered, by its name.</summary>
    public abstract void ProcessPendingProducts(Block<string> onPending);

    /// <summary>Has the oldest such payment for an item delivered.</summary>
    public abstract Task<AsyncResult> CompletePendingProduct(PurchaseTRZAItem item);

    public abstract Task<AsyncResult> RestorePurchases();

    protected void TellInitialized() => OnInitialized.SafeInvoke();
}

public interface IPurchasesGlobalHandler
{
    /// <summary>Succeeds once the goods are on disk. Until then the same transaction comes again at every start.</summary>
    Task<AsyncResult> OnSuccess(string iap, string transactionId);

    void OnCancel(string iap);

    void OnFail(string iap, FailCode code, string message, string? receipt);
}

public enum PurchaseModuleType
{
    Store = 0,
    Xsolla = 1,
}

/// <summary>What the store says about a completed purchase.</summary>
public record PurchaseAnswer(bool IsSandbox);

public sealed record AndroidPurchaseAnswer(string Signature, string ResponseData, string TransactionId)
    : PurchaseAnswer(IsSandbox: false);

/// <summary>Adds fields of the game's own to the requests about purchases.</summary>
public interface IPurchaseDataProvider
{
    IReadOnlyDictionary<string, string> PurchaseData { get; }
}
