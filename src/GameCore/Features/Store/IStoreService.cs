using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.Store;

/// <summary>Whoever takes the money. A transaction stays open with it until the game confirms the delivery.</summary>
public interface IStoreService
{
    /// <summary>Paid for and not confirmed, the oldest first.</summary>
    IReadOnlyList<StoreTransaction> OpenTransactions { get; }

    /// <summary>Tells it the catalogue. The message of a failure is the reason.</summary>
    Task<AsyncResult> Initialize(IReadOnlyList<PurchaseTRZAItem> catalogue);

    /// <summary>Null for a product that it does not know.</summary>
    StoreProduct? Find(string productId);

    /// <param name="module">The way by which the player pays.</param>
    /// <param name="replaced">The subscription that ends when this one is paid for.</param>
    Task<StoreOutcome> Purchase(string productId, PurchaseModuleType module, string? replaced);

    /// <summary>False when the transaction stays open.</summary>
    bool Confirm(StoreTransaction transaction);
}

/// <param name="Details">The terms of a subscription.</param>
public sealed record StoreProduct(
    ProductMetadata Metadata,
    bool IsAvailable = true,
    bool IsOwned = false,
    JsonNode? Details = null
);

/// <param name="Receipt">JSON whose "Payload" is the text of another object, with "json" and "signature".</param>
public sealed record StoreTransaction(string Id, string ProductId, string Receipt);

/// <param name="Reason">Counts only without a transaction.</param>
public readonly record struct StoreOutcome(StoreTransaction? Transaction, PurchaseFailureReason Reason = default)
{
    public static implicit operator StoreOutcome(PurchaseFailureReason reason) => new(null, reason);
}

public enum PurchaseFailureReason
{
    PurchasingUnavailable = 0,

    /// <summary>It is paid for, and the store hands it over at the next start.</summary>
    ExistingPurchasePending = 1,
    UserCancelled = 4,
    PaymentDeclined = 5,
}
