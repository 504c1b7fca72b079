/*
 * Runs a purchases module against a scripted store and shop, through a failed start, a retry and
 * the delivery of a transaction left open. The module asks the store to open, the OnInitialized
 * handler starts the pending work, the shop records what is delivered and the store drops what is
 * confirmed. The order of calls matters, since LateStore counts its starts.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Store;

namespace Vendral.GameCore.Tests;

public sealed class StoreModuleTests
{
    [Fact]
    public async Task A_store_that_opens_late_with_a_bad_receipt_still_delivers_and_is_confirmed_once()
    {
        using var stage = new Stage();
        Network.Handler = new HttpClientHandler();
        var (store, game) = (new LateStore(), new Shop());
        var item = new PurchaseTRZAItem { IapName = "pack", DefaultPrice = "$1" };
        var module = new StorePurchasesModule(store, PurchaseModuleType.Store) { GlobalHandler = game };
        // Must be subscribed before the store opens, because this handler hands over the pending
        // transaction and then completes it.
        module.OnInitialized += () => module.ProcessPendingProducts(_ => module.CompletePendingProduct(item).Forget());

        var first = await module.Initialize([item], "", isRepeated: false);
        Assert.Equal(FailCode.PurchasesModuleNotInitialized.With("Purchases module failed to initialize: Shut"), first);
        Assert.Equal("$1", item.LocalizedPrice);

        // Asking for products makes the module try the store again. This second start succeeds, so
        // the price changes from the item's default to the store's own.
        await module.GetProductsInfo("");
        Assert.Equal("1 €", item.LocalizedPrice);
        Assert.Equal(["7"], game.Delivered);
        Assert.Empty(store.OpenTransactions);
        // No transaction is open any more, so completing the item again returns an error code.
        Assert.Equal(9, (await module.CompletePendingProduct(item)).ErrorCode);
    }

    sealed class LateStore : IStoreService
    {
        readonly List<StoreTransaction> open = [new("7", "pack", "no receipt")];
        int starts;

        public IReadOnlyList<StoreTransaction> OpenTransactions => open;

        /// <summary>
        /// The value before the increment is compared, so the first call fails and later ones
        /// succeed.
        /// </summary>
        public Task<AsyncResult> Initialize(IReadOnlyList<PurchaseTRZAItem> catalogue) =>
            Task.FromResult(starts++ == 0 ? FailCode.Common.With("Shut") : default);

        public StoreProduct? Find(string productId) => new(new("EUR", "1 €", "Pack"));

        public Task<StoreOutcome> Purchase(string productId, PurchaseModuleType module, string? replaced) =>
            throw new NotSupportedException();

        public bool Confirm(StoreTransaction transaction) => open.Remove(transaction);
    }

    sealed class Shop : IPurchasesGlobalHandler
    {
        public List<string> Delivered { get; } = [];

        public Task<AsyncResult> OnSuccess(string iap, string transactionId)
        {
            Delivered.Add(transactionId);
            return Task.FromResult<AsyncResult>(default);
        }

        public void OnCancel(string iap) { }

        public void OnFail(string iap, FailCode code, string message, string? receipt) { }
    }
}
