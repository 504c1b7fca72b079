using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.Game.Arena;

/// <summary>Sells the arena's energy for an advertisement, crystals or money, as far as the arena's file has them.</summary>
sealed class ArenaEnergyRestorer : IPVPArenaEnergyRestorer
{
    readonly ArenaConfig config;
    readonly ShoppingManager shopping = DI.Need<ShoppingManager>();
    readonly AdsFeature? ads = VNGC.Features.Ads();
    readonly ShopItem? item;

    public ArenaEnergyRestorer(PVPArenaFeature arena, ArenaConfig config)
    {
        (this.config, item) = (config, config.EnergyItem?.GetTRZAItem(icon: "art/icons#bolt"));
        if (item == null)
            return;
        item.OnUpdated += () => PriceUpdated.SafeInvoke();
        shopping.Sell([item], (_, _) => arena.OweEnergy(PVPArenaEnergyPurchaseSource.RealPurchase));
    }

    public event Block? AdsBecomeAvailable;
    public event Block? PriceUpdated;

    public bool CanRestoreWithAds => ads != null && (config.AdEnergyRestoreCount > 0 || config.UseAdMaxEnergyRestore);
    public bool AdsAvailable => shopping.IsHaveSubscription || ads is { IsRewardedAdsAvailable: true };
    public bool CanRestoreWithHardCurrency => config.EnergyPrices.Count > 0;
    public bool CanRestoreWithShopPurchase => item != null;
    public string ShopPurchasePrice => item?.LocalizedPrice ?? "";

    public void ShowAds(Block? onSuccess, FailBlock? onFail) => DI.Need<IGameAdapter>().ShowAds(onSuccess, onFail);

    public void TryToLoadAds()
    {
        Load().Forget();

        async Task Load()
        {
            if (await ads.Needed().TryToLoadRewardedAdsAsync())
                AdsBecomeAvailable.SafeInvoke();
        }
    }

    public double GetHardCurrencyPrice(int purchasesLeft) =>
        config.EnergyPrices[^Math.Clamp(purchasesLeft, 1, config.EnergyPrices.Count)];

    public void PurchaseShopItem(Block? onSuccess, FailBlock? onFail) =>
        shopping.BuyShopItem(item.Needed()).ReportTo(onSuccess, onFail);
}
