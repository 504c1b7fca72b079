using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Store;

/// <summary>
/// What every game's shop needs: currencies, purchases for money and their statistics. The goods of a payment and the
/// id of its transaction go into one document, so wherever the program ends, the player has them exactly once. The
/// payment stays open until the copy of the save has them, too.
/// </summary>
public abstract class TRZAShoppingManager : ISaveable, IPurchasesGlobalHandler
{
    const string LogTag = nameof(TRZAShoppingManager);
    const string SaveKey = "TRZAShoppingManager";
    const string CurrentDayKey = "current_day";
    const string CurrentPurchaserTypeKey = "purchare_type";
    const string DeliveredKey = "delivered";
    const int OfflineDaysCap = 7;

    /// <summary>Far more than can be open with a store at once.</summary>
    const int MostRememberedTransactions = 100;

    readonly ISaveProvider? saves = VNGC.Features.GetFeature<SaveFeature>()?.SaveManager;
    readonly Dictionary<int, ShopCurrency> currencies = [];
    readonly List<string> delivered;
    IReadOnlyList<TRZAShopItem> shopItems = [];
    ShopCurrency? hardCurrency;
    string playerId = "";
    int currentDay;
    PurchaserType? currentPurchaserType;
    bool isReady;
    bool isPurchasing;

    /// <summary>Joins the save at once: a document written before <see cref="Init"/> must not lack its entry.</summary>
    protected TRZAShoppingManager()
    {
        var saved = saves?.GetSaveDataByKey(SaveKey)?.Data;
        currentDay = saved.Int(CurrentDayKey);
        currentPurchaserType = (PurchaserType?)saved.Get(CurrentPurchaserTypeKey).AsInt();
        delivered = [.. (saved.Get(DeliveredKey) as JsonArray ?? []).Select(id => id.Scalar()).OfType<string>()];
        saves?.AddSaveable(this);
    }

    static TRZAFeature Trza => VNGC.Features.Need<TRZAFeature>();
    static AnalyticsFeature? Analytics => VNGC.Features.Analytics();

    public ShopCurrency? GetCurrency(int id) => currencies.GetValueOrDefault(id);

    /// <summary>Ends when the goods are granted. One purchase at a time: a second is refused without a word.</summary>
    /// <param name="additionalInfo">Comes back with the delivery, also after a restart.</param>
    public async Task<AsyncResult<TRZAPurchaseResult>> PurchaseShopItem(
        TRZAShopItem shopItem,
        TRZAPurchaseAdditionalData data,
        string? additionalInfo = null,
        string? discountOfferIap = null
    )
    {
        if (isPurchasing)
            return new(CrystalPayment.AlreadyPaying, "Another purchase is under way.");
        isPurchasing = true;
        try
        {
            ShopItemInQueue.Current = new(shopItem.Id, shopItem.IapName, additionalInfo ?? "");
            Analytics?.ReportBeginCheckoutEcommerce(data.Order ?? shopItem.ToCommerceOrder());
            var segment = Trza.GetPurchaserType();
            var answer = await Trza.BuyProduct(shopItem, playerId, discountOfferIap);
            if (!answer.Success)
                return new(answer.ErrorCodeOrDefault, answer.ErrorMessage);
            CheckPurchaserType();
            Analytics?.Purchase(Report(shopItem, data, answer.Result, segment));
            saves?.Save(SavePriority.Default);
            return new(new TRZAPurchaseResult(data.Source));
        }
        finally
        {
            isPurchasing = false;
        }
    }

    public void UpdatePurchaseItemsPrices() => Trza.GetPurchaseItemsPrices(playerId).Forget();

    public SaveData ToSaveData() =>
        new(
            SaveKey,
            new JsonObject
            {
                [CurrentDayKey] = currentDay,
                [CurrentPurchaserTypeKey] = (int?)currentPurchaserType,
                [DeliveredKey] = new JsonArray([
                    .. delivered.TakeLast(MostRememberedTransactions).Select(id => JsonValue.Create(id)),
                ]),
            }
        );

    async Task<AsyncResult> IPurchasesGlobalHandler.OnSuccess(string iap, string transactionId)
    {
        Logger.Log(LogTag, $"Succeded global: {iap}");
        var (item, additionalInfo) = FindShopItemByIapName(iap);
        if (item == null)
            return FailCode.FailedPurchase.With($"Nobody sells {iap}.");
        if (!delivered.Contains(transactionId))
        {
            ShopItemPurchased(item, additionalInfo);
            delivered.Add(transactionId);
            Analytics?.PurchaseSucceded(item.IapName, item.Id);
        }
        var saved = await saves.Needed().ForceSaveAsync();
        if (!saved.Success)
            return saved;
        if (ShopItemInQueue.Current.Iap == iap)
            ShopItemInQueue.Current = ShopItemInQueue.None;
        return await VNGC.Features.Need<SaveFeature>().KeepCopy()
            ? saved
            : FailCode.FailedPurchase.With("A damaged save would lack it.");
    }

    void IPurchasesGlobalHandler.OnCancel(string iap)
    {
        Logger.Log(LogTag, $"Canceled global: {iap}");
        ShopItemCanceled(FindShopItemByIapName(iap).Item);
    }

    void IPurchasesGlobalHandler.OnFail(string iap, FailCode code, string message, string? receipt)
    {
        VNGC.Features.Notifications()
            ?.ShowNotification(NotificationType.Warning, VNGC.Localization.Get("VNGC_INIT_ERROR_TITLE"));
        Logger.Log(LogTag, $"Failed global: {iap}; Code: {code}");
        var item = FindShopItemByIapName(iap).Item;
        if (item != null)
            Analytics?.PurchaseFailed(item.IapName, item.Id, $"{code}", message, receipt);
        ShopItemFailed(item);
    }

    /// <summary>Opens the store with all that is sold for money. What was paid for earlier is delivered from here on.</summary>
    protected void Init(IReadOnlyList<TRZAShopItem> items, string playerId)
    {
        (shopItems, this.playerId) = (items, playerId);
        Trza.CheckSleepMode();
        currentPurchaserType ??= Trza.GetPurchaserType();
        CheckPurchaserType();
        ReportDays();
        foreach (var module in Trza.PurchaseModules?.All ?? [])
        {
            module.GlobalHandler = this;
            module.OnInitialized += () => OnTrzaPurchasesInitialized().Forget();
        }
        Trza.InitializePurchases(items, playerId).Forget();
    }

    /// <summary>The first one under an id stays, and so does the first hard one.</summary>
    protected ShopCurrency CreateCurrency(ShopCurrency currency)
    {
        if (!currencies.TryAdd(currency.Id, currency))
            Logger.Warning(LogTag, "Currency with such id is already exists!");
        else if (currency.IsHard && (hardCurrency ??= currency) != currency)
            Logger.Warning(LogTag, "Hard currency already exists!");
        return currencies[currency.Id];
    }

    /// <summary>Grants all the goods before it returns. Called once for each payment.</summary>
    protected abstract void ShopItemPurchased(TRZAShopItem shopItem, string? additionalInfo);

    protected virtual void ShopItemCanceled(TRZAShopItem? shopItem) { }

    protected virtual void ShopItemFailed(TRZAShopItem? shopItem) { }

    /// <summary>The store is open and was asked for its prices and for what is still to be delivered.</summary>
    protected virtual void TRZAInitFinish() { }

    /// <summary>Also when the backend is out of reach: prices and payments are the store's, which has just answered.</summary>
    async Task OnTrzaPurchasesInitialized()
    {
        if (isReady)
            return;
        isReady = true;
        // asking for the selected module while the others are still to start would change the player's choice
        await Wait.NextFrame();
        UpdatePurchaseItemsPrices();
        Trza.ProcessPendingProducts(iap => DeliverPending(iap).Forget());
        TRZAInitFinish();
    }

    /// <summary>A product that nobody sells now stays open with the store.</summary>
    async Task DeliverPending(string iap)
    {
        if (FindShopItemByIapName(iap).Item is not { } item)
            return;
        if (await Trza.CompletePendingPurchase(item) is { Success: false } failure)
            Logger.Log(LogTag, $"{failure.ErrorMessage}");
    }

    (TRZAShopItem? Item, string? AdditionalInfo) FindShopItemByIapName(string iap)
    {
        var items = shopItems.Where(item => item.IapName == iap).ToList();
        return ShopItemInQueue.Current is { Id: >= 0 } queued && queued.Iap == iap
            ? (items.Find(item => item.Id == queued.Id) ?? items.FirstOrDefault(), queued.AdditionalInfo)
            : (items.FirstOrDefault(), null);
    }

    void CheckPurchaserType()
    {
        if (currentPurchaserType == Trza.GetPurchaserType())
            return;
        currentPurchaserType = Trza.GetPurchaserType();
        Analytics?.SendEvent($"value_{currentPurchaserType}".ToLowerInvariant());
    }

    void ReportDays()
    {
        var today = (int)DateUtils.SecondsToFullDays(TimeModule.TotalTime) + 1;
        for (var day = Math.Max(currentDay, today - OfflineDaysCap); day < today; day++)
            Analytics?.DayHardCurrency($"{day}", hardCurrency?.ToValueString() ?? "");
        currentDay = today;
    }

    PurchaseReport Report(
        TRZAShopItem item,
        TRZAPurchaseAdditionalData data,
        PurchaseAnswer answer,
        PurchaserType segment
    ) =>
        new(item.IapName, item.Id)
        {
            Name = item.Name,
            DollarEquivalent = item.DollarEquivalent,
            Amount = item.DollarEquivalent * Trza.StoreTax,
            CurrentHardCurrency = hardCurrency?.ToValueString("N0") ?? "",
            TypeOfPurchaser = $"{segment}",
            IsSubscription = item.Type == ProductType.Subscription,
            Module = $"{Trza.PurchaseModules?.Selected?.Type}",
            IsSandbox = answer.IsSandbox,
            Proof = answer is AndroidPurchaseAnswer proof
                ? new(proof.ResponseData, proof.Signature, proof.TransactionId)
                : null,
            Source = data.Source,
            Information = data.AdditionalInformation,
            Order = data.Order,
        };
}

/// <summary>What statistics learn of a purchase beside its product.</summary>
/// <param name="source">Where it was begun.</param>
public sealed class TRZAPurchaseAdditionalData(string source)
{
    readonly Dictionary<string, string> additionalInformation = [];

    public string Source => source;
    public CommerceOrder? Order { get; set; }
    public IReadOnlyDictionary<string, string> AdditionalInformation => additionalInformation;

    public void AddCustomInfo(string key, object? data) => additionalInformation[key] = $"{data}";
}
