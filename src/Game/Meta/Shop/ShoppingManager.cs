using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Store;

namespace Vendral.Game.Meta.Shop;

/// <summary>
/// The player's purse, his subscription, and all that is sold for money. Screens only read the purse: they pay through
/// the purchases and are paid by the granter.
/// </summary>
public sealed class ShoppingManager : TRZAShoppingManager
{
    readonly GameState state;
    readonly CurrenciesState currencies;
    readonly ShopState shop;
    readonly OrderedDictionary<int, (TRZAShopItem Item, Delivery Deliver)> catalogue = [];
    readonly Subject<CurrencyType> onCurrencyUpdate = new();
    readonly Subject<bool> onSubscriptionUpdate = new();
    bool isStoreOpen;

    public ShoppingManager(GameState state)
    {
        (this.state, currencies, shop) = (state, state.CurrenciesState, state.ShopState);
        foreach (var type in currencies.Currencies.Keys)
            CurrencyOf(type);
        var withdrawn = DI.Need<ShopConfig>().Withdrawn.Select(item => item.GetTRZAItem());
        // who has paid for what a file now leaves empty waits until a later one has it
        Sell(
            shop.ShopItems.Concat(withdrawn).Where(item => item.IapName.Length > 0 && item.Data.IsWhole),
            (item, _) => Deliver(item.Data)
        );
        DI.Add(this, "core");
    }

    delegate void Delivery(string? additionalInfo);

    /// <summary>Told after every change.</summary>
    public Observable<CurrencyType> OnCurrencyUpdate => onCurrencyUpdate;

    /// <summary>It was bought or given, or its days have run out.</summary>
    public Observable<bool> OnSubscriptionUpdate => onSubscriptionUpdate;
    public bool IsHaveSubscription => shop.HasSubscription;

    /// <summary>The same now and after each change, for a page at which the player may look as his days run out.</summary>
    public Observable<bool> IsPatron => onSubscriptionUpdate.Prepend(IsHaveSubscription);
    public string? SubscriptionIAP => shop.SubscriptionItem?.IapName;

    /// <summary>Adds items to what is sold for money, before <see cref="PostInit"/>.</summary>
    /// <param name="deliver">
    /// Grants an item, with the info of its purchase. Called once for each payment, perhaps only at the next start: it
    /// must need no screen, and nothing that may have ended since.
    /// </param>
    public void Sell<T>(IEnumerable<T> items, Action<T, string?> deliver)
        where T : TRZAShopItem
    {
        foreach (var item in items)
        {
            if (isStoreOpen)
                throw new InvalidOperationException($"The store is open already, without {item.IapName}.");
            // a file from a server may have such a slip, which must not keep the game from starting
            if (!catalogue.TryAdd(item.Id, (item, info => deliver(item, info))))
                DebugUtils.Error(nameof(ShoppingManager), $"{item.IapName} is not sold: its id {item.Id} is taken.");
        }
    }

    public void PostInit()
    {
        if (isStoreOpen)
            return;
        isStoreOpen = true;
        DI.Need<ITimeManager>().OnPlayTime.Subscribe(OnPlayTime);
        Init([.. catalogue.Values.Select(sold => sold.Item)], state.PlayerState.Id);
        DebugUtils.Log(nameof(ShoppingManager), "Post Initialized");
    }

    public bool HasCurrency(CurrencyType type) => currencies.Currencies.ContainsKey(type);

    public PDouble GetCurrencyValue(CurrencyType type) => currencies.GetCurrency(type);

    public bool AvailableCurrency(CurrencyType type, PDouble amount) => amount <= GetCurrencyValue(type);

    public PDouble GetOldValue(CurrencyType type) => currencies.PrevValuesCurrencies.GetValueOrDefault(type);

    /// <summary>By how much the last change changed it.</summary>
    public PDouble GetChangeValue(CurrencyType type) =>
        currencies.PrevValuesCurrencies.ContainsKey(type) ? GetCurrencyValue(type) - GetOldValue(type) : 0;

    /// <summary>False for amounts that are none.</summary>
    public bool AddCurrency(CurrencyType type, PDouble amount)
    {
        if (!double.IsFinite(amount) || amount <= 0)
        {
            DebugUtils.Warning(nameof(ShoppingManager), $"Corrupted value on adding currency of type {type}");
            return false;
        }
        // a battle earns in every other frame
        currencies.SaveSoon();
        CurrencyOf(type).AddValue(amount);
        return true;
    }

    /// <summary>Whoever calls has asked whether there is so much.</summary>
    public bool TakeCurrency(CurrencyType type, PDouble amount)
    {
        if (!double.IsFinite(amount) || amount < 0)
        {
            DebugUtils.Warning(nameof(ShoppingManager), $"Corrupted value on taking currency of type {type}");
            return false;
        }
        currencies.ForceSave();
        CurrencyOf(type).SpendValue(amount);
        return true;
    }

    /// <summary>Takes all that there is, and adds the amount.</summary>
    public void ReplaceCurrency(CurrencyType type, PDouble amount)
    {
        TakeCurrency(type, GetCurrencyValue(type));
        AddCurrency(type, amount);
    }

    /// <summary>An item of the shop that costs game currency, one or several at once.</summary>
    public Purchase Offer(ShopItemData item, int count = 1) =>
        new(
            new(item.CurrencyType, item.Price * count),
            item.Name?.ToLowerInvariant() ?? "",
            () =>
            {
                for (var i = 0; i < count; i++)
                    Deliver(item);
            }
        )
        {
            IsOffered = () => !item.RealPurchaseOn,
        };

    /// <summary>Buys an item of the shop or of an offer for money. What costs game currency is an <see cref="Offer"/>.</summary>
    public async Task<AsyncResult> BuyShopItem(TRZAShopItem item, string? additionalInfo = null)
    {
        if (item is ShopItem { Data.RealPurchaseOn: false })
            return FailCode.FailedPurchase.With($"{item.Name} is not sold for money.");
        var source = item is ShopItem ? $"shop_item_{item.Id}" : $"offer_item_{additionalInfo}";
        var result = await PurchaseShopItem(item, new(source), additionalInfo);
        return new(result.ErrorCode, result.ErrorMessage);
    }

    public async Task<AsyncResult> BuySubscription() =>
        shop.SubscriptionItem is { } item
            ? await BuyShopItem(item)
            : FailCode.Common.With("There's nothing to buy yet");

    /// <summary>In place of those that are left; 0 ends them.</summary>
    public void GiveSubscription(int days)
    {
        shop.SubscriptionInfo.SetDays(days);
        onSubscriptionUpdate.OnNext(IsHaveSubscription);
    }

    protected override void ShopItemPurchased(TRZAShopItem shopItem, string? additionalInfo)
    {
        Receipt.Write($"paid for {shopItem.IapName}");
        catalogue[shopItem.Id].Deliver(additionalInfo);
    }

    void Deliver(ShopItemData item)
    {
        shop.ShopItems.FirstOrDefault(sold => sold.Data == item)?.SetPurchasedState(true);
        if (item.ProductType == ProductType.Subscription)
        {
            shop.KeysStorageInfo.Reset();
            onSubscriptionUpdate.OnNext(true);
        }
        if (item.ItemType == ShopItemType.Pack)
            DI.Need<Granter>().Grant(RewardCause.Shop, item.Awards);
    }

    void OnPlayTime(long seconds)
    {
        var hadSubscription = IsHaveSubscription;
        shop.KeysStorageInfo.Tick(seconds);
        shop.SubscriptionInfo.Tick(seconds);
        if (hadSubscription && !IsHaveSubscription)
            onSubscriptionUpdate.OnNext(false);
    }

    ShopCurrency CurrencyOf(CurrencyType type) => GetCurrency((int)type) ?? CreateCurrency(NewCurrency(type));

    /// <summary>Only crystals are followed change by change.</summary>
    ShopCurrency NewCurrency(CurrencyType type) =>
        new((int)type, $"{type}", () => GetCurrencyValue(type), value => Set(type, value))
        {
            IsHard = type == CurrencyType.Hard,
            AlwaysSendAnalytics = type == CurrencyType.Hard,
        };

    void Set(CurrencyType type, PDouble value)
    {
        currencies.SetCurrency(type, value);
        onCurrencyUpdate.OnNext(type);
    }
}
