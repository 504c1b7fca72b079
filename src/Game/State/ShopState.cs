using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>What the player has bought in the shop, his keys, his subscription and his gifts.</summary>
public sealed class ShopState : BaseState
{
    const string Items = "shp_itms";
    const string Id = "id";
    const string Purchased = "prchd";

    public override string Key => "str_stt_im";
    public IReadOnlyList<ShopItem> ShopItems { get; private set; } = [];
    public ShopItem? SubscriptionItem { get; private set; }
    public KeysStorageInfo KeysStorageInfo { get; private set; } = null!;
    public KeysBoxInfo KeysBoxInfo { get; private set; } = null!;
    public SubscriptionInfo SubscriptionInfo { get; } = new();
    public FreeInfo FreeInfo { get; private set; } = null!;

    /// <summary>One that was bought never ends; days that were given run out.</summary>
    public bool HasSubscription => SubscriptionItem is { } item && (item.Purchased || SubscriptionInfo.IsActive);

    BaseSubState[] SubStates => [KeysStorageInfo, KeysBoxInfo, FreeInfo, SubscriptionInfo];

    public override void Init()
    {
        var (hub, shop) = (DI.Need<HubConfig>(), DI.Need<ShopConfig>());
        KeysStorageInfo = new(hub.KeysStorage, () => HasSubscription);
        KeysBoxInfo = new(hub.KeysBox);
        FreeInfo = new(shop.FreeShopItems);
        ShopItems = [.. shop.ShopItems.Select(item => item.GetTRZAItem())];
        SubscriptionItem = ShopItems.FirstOrDefault(item => item.Data.ItemType == ShopItemType.Subscription);
        base.Init();
    }

    public override void ReadSaveData(JsonNode data)
    {
        foreach (var subState in SubStates)
            ReadSubState(data, subState);
        var saved = data.Get(Items) as JsonArray ?? [];
        foreach (var item in ShopItems)
            item.SetPurchasedState(saved.Any(one => one.Int(Id, -1) == item.Id && one.Bool(Purchased)));
    }

    public override void CreateSaveData(JsonObject data)
    {
        foreach (var subState in SubStates)
            SaveSubState(data, subState);
        data[Items] = new JsonArray([
            .. ShopItems.Select(item => new JsonObject { [Id] = item.Id, [Purchased] = item.Purchased }),
        ]);
    }
}

/// <summary>Days of subscription that were given, not bought.</summary>
public sealed class SubscriptionInfo : BaseSubState, IOfflineStateTick
{
    const string TimerKey = "sbscrp_itm_tmr";

    public override string Key => "sbscrp_itm";

    /// <summary>Seconds.</summary>
    public double Timer { get; private set; }
    public bool IsActive => Timer > 0;

    public void SetTime(double seconds) => Timer = seconds;

    public void SetDays(int days) => SetTime(days * (double)TimeSpan.SecondsPerDay);

    public void Tick(float deltaTime)
    {
        if (IsActive)
            Timer -= deltaTime;
    }

    public void OfflineTick(float timeOffline) => Tick(timeOffline);

    public override void ReadSaveData(JsonNode data) => Timer = data.Double(TimerKey);

    public override void CreateSaveData(JsonObject data) => data[TimerKey] = Timer;
}
