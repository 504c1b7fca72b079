/*
 * Runs purchases against a store service, from opening it to confirming what was paid. Initialize
 * must have succeeded before a purchase can go through; that first success also collects the
 * transactions the store still holds open, which the owner then asks for and completes one by one.
 * New and pending payments both pass through Complete, where the global handler grants the goods
 * and its answer decides whether the store gets its confirmation. The item list from the last
 * first-time call is shared by later starts, the price display and the search for an owned
 * subscription.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;

namespace Vendral.GameCore.Features.Store;

/// <summary>Sells through a store, and confirms a payment to it only when the goods are saved.</summary>
public sealed class StorePurchasesModule : PurchasesModule
{
    const string LogTag = "Purchases";
    const long NoSuchProduct = 9;

    readonly IStoreService store;

    /// <summary>Paid for while no purchase waited.</summary>
    readonly List<StoreTransaction> pendingProducts = [];
    IReadOnlyList<PurchaseTRZAItem> currentPurchaseItems = [];
    /// <summary>
    /// The latest start, running or ended. An ended one is replaced by the next call, so a failed
    /// start can be tried again.
    /// </summary>
    Task<AsyncResult>? starting;
    /// <summary>
    /// Once true it stays true, even if a later start fails.
    /// </summary>
    bool initialized;

    public StorePurchasesModule(IStoreService store, PurchaseModuleType type)
    {
        Logger.Log(LogTag, "Creating Purchases module...");
        (this.store, Type) = (store, type);
        Activate();
        // Names and prices come in the player's language, so they are written into the items again
        // when it changes.
        LocalizationFeature.OnLocalizeEvent += ShowProducts;
        Logger.Log(LogTag, "Purchases module created.");
    }

    public override PurchaseModuleType Type { get; }
    public override bool Initialized => initialized;

    /// <summary>Who asks while a start is under way shares its result.</summary>
    public override Task<AsyncResult> Initialize(
        IReadOnlyList<PurchaseTRZAItem> items,
        string playerId,
        bool isRepeated
    )
    {
        // Callers within this class pass an empty list with isRepeated, which must not wipe the
        // items given at first.
        if (!isRepeated)
            currentPurchaseItems = items;
        return starting is { IsCompleted: false } ? starting : starting = Start();
    }

    public override async Task<AsyncResult<IReadOnlyList<PurchaseTRZAItem>>> GetProductsInfo(string playerId)
    {
        if (!initialized && await Initialize([], playerId, isRepeated: true) is { Success: false } failure)
            return new(failure.ErrorCodeOrDefault, failure.ErrorMessage);
        // Changes the items in place, so the list returned below already carries the store's names
        // and prices.
        ShowProducts();
        return new(currentPurchaseItems);
    }

    public override async Task<AsyncResult<PurchaseAnswer>> PurchaseItem(
        PurchaseTRZAItem item,
        string playerId,
        string? discountOfferIap
    )
    {
        if (!initialized)
        {
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_SHOP_ERROR_OFFLINE"));
            // Tries to open the store in the background. This purchase is refused all the same,
            // and the player has to ask again.
            Initialize([], playerId, isRepeated: true).Forget();
            return new((long)FailCode.Common, null);
        }
        if (store.Find(item.IapName) is not { IsAvailable: true })
            return new((long)FailCode.FailedPurchase, $"There is no active and available product with: {item.IapName}");

        var outcome = await store.Purchase(item.IapName, Type, SubscriptionReplacedBy(item));
        // Without a transaction nothing was paid, and the reason decides who is told.
        if (outcome.Transaction is not { } transaction)
            return Failed(item.IapName, outcome.Reason);
        var answer = await Complete(transaction);
        Logger.Log(LogTag, "PURCHASE ITEM PurchaseItem success");
        return new(answer);
    }

    public override void ProcessPendingProducts(Block<string> onPending)
    {
        // Loops over a copy, because the callback may call CompletePendingProduct, which removes
        // from the list, and changing a list during its own loop throws.
        foreach (var transaction in pendingProducts.ToList())
        {
            Logger.Log(LogTag, $"Need to process pending iap: {transaction.ProductId}");
            onPending(transaction.ProductId);
        }
    }

    public override async Task<AsyncResult> CompletePendingProduct(PurchaseTRZAItem item)
    {
        if (pendingProducts.Find(pending => pending.ProductId == item.IapName) is not { } transaction)
            return new(NoSuchProduct, "There is no Product with the same product_id");
        // Taken out before the wait, so a second call for the same product meanwhile cannot
        // complete this transaction twice.
        pendingProducts.Remove(transaction);
        await Complete(transaction);
        return default;
    }

    public override Task<AsyncResult> RestorePurchases()
    {
        Logger.Log(LogTag, "Restoring purchases...");
        Logger.Log(LogTag, "There is nothing to restore.");
        return Task.FromResult<AsyncResult>(default);
    }

    /// <summary>A receipt that cannot be read costs the statistics their proof, not the player his goods.</summary>
    static AndroidPurchaseAnswer ReadReceipt(StoreTransaction transaction)
    {
        // The receipt is JSON whose Payload is a text holding JSON again, so it is parsed twice.
        // If either step fails the proof is null, while the transaction's id below is still given,
        // as it does not come from the receipt.
        JsonObject? proof =
            Json.TryParse(transaction.Receipt, out var receipt)
            && Json.TryParse(receipt.Text("Payload"), out var payload)
                ? payload
                : null;
        return new(proof.Text("signature"), proof.Text("json"), transaction.Id);
    }

    /// <summary>Names and prices as the store writes them in the player's language.</summary>
    void ShowProducts()
    {
        // Items the store does not know keep what they had. Subscription details are read only for
        // an available subscription that has them; otherwise null is passed.
        foreach (var item in currentPurchaseItems)
            if (store.Find(item.IapName) is { } product)
                item.Update(
                    product.Metadata,
                    item.Type == ProductType.Subscription && product is { IsAvailable: true, Details: { } details }
                        ? SubscriptionAdditionalInfo.Read(details)
                        : null
                );
    }

    /// <summary>Nobody pays for two subscriptions side by side.</summary>
    string? SubscriptionReplacedBy(PurchaseTRZAItem item)
    {
        if (item.Type != ProductType.Subscription)
            return null;
        // Takes the first other subscription in the list that the store says is owned. The item
        // itself is left out, so it is never named as its own predecessor.
        var old = currentPurchaseItems
            .Where(other => other.Type == ProductType.Subscription && other.IapName != item.IapName)
            .FirstOrDefault(other => store.Find(other.IapName) is { IsOwned: true });
        if (old != null)
            Logger.Log(LogTag, $"Old subscription found: {old.IapName}");
        return old?.IapName;
    }

    async Task<AsyncResult> Start()
    {
        // Without a network the store is not asked, and the start fails at once.
        var result = Network.IsReachable ? await store.Initialize(currentPurchaseItems) : FailCode.Common.With("");
        if (!result.Success)
        {
            var message = $"Purchases module failed to initialize: {result.ErrorMessage}";
            Logger.Log(LogTag, message);
            return FailCode.PurchasesModuleNotInitialized.With(message);
        }
        // Only the first successful start collects open transactions, as a later one could list
        // the same ones again. The check therefore has to stand before the flag is set.
        if (!initialized)
            pendingProducts.AddRange(store.OpenTransactions);
        initialized = true;
        // Comes last, so that listeners find the module ready and its pending list filled.
        TellInitialized();
        return default;
    }

    async Task<PurchaseAnswer> Complete(StoreTransaction transaction)
    {
        Logger.Log(LogTag, $"Processing purchase: {transaction.ProductId} transaction: {transaction.Id}");
        Logger.Log(LogTag, $"Global success {transaction.ProductId}");
        // The handler's work is awaited before the store hears of it. Without a handler, or when
        // it reports failure, the transaction is left unconfirmed, yet the receipt is returned
        // either way.
        if (GlobalHandler != null && (await GlobalHandler.OnSuccess(transaction.ProductId, transaction.Id)).Success)
            store.Confirm(transaction);
        return ReadReceipt(transaction);
    }

    AsyncResult<PurchaseAnswer> Failed(string iap, PurchaseFailureReason reason)
    {
        Logger.Log(LogTag, $"Purchase {iap} failed with reason: {reason}");
        // Turning back is the player's own choice: the handler hears of a cancel, no notification
        // is shown here, and the caller gets a code of its own.
        if (reason == PurchaseFailureReason.UserCancelled)
        {
            Logger.Log(LogTag, $"Global cancel {iap}");
            GlobalHandler?.OnCancel(iap);
            return new(GameErrorCodes.PurchaseCanceled, null);
        }
        // The payment may still arrive, so the player is told of a later delivery and the
        // handler's OnFail is not called. The caller still gets FailedPurchase, since there are no
        // goods yet.
        if (reason == PurchaseFailureReason.ExistingPurchasePending)
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Information, VNGC.Localization.Get("STORE_DELIVERED_LATER"));
        else
        {
            var message = $"Failed with reason {reason}";
            Logger.Log(LogTag, $"Global failed {iap} {message}");
            GlobalHandler?.OnFail(iap, FailCode.FailedPurchase, message, receipt: null);
        }
        return new((long)FailCode.FailedPurchase, $"Failed with reason: {reason}");
    }
}

public sealed class StorePurchasesModuleConfig : ModuleConfig
{
    public PurchaseModuleType Type { get; init; }

    /// <summary>
    /// Neither the client nor the saved state is used: what is still open comes from the store at
    /// the first start.
    /// </summary>
    public override Module CreateModule(Manager client, Func<string, JsonObject?> saved) =>
        new StorePurchasesModule(BoxOffice.Shared, Type);
}
