using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>Offers the ways to more energy. The handlers are for a view of the game's own; the built-in one calls neither.</summary>
public sealed class PVPArenaEnergyPurchaseAlert(
    IPVPArenaEnergyRestorer? restorer,
    Block? successHandler,
    FailBlock? failHandler
) : Alert
{
    public IPVPArenaEnergyRestorer? Restorer => restorer;
    public Block? SuccessHandler => successHandler;
    public FailBlock? FailHandler => failHandler;
}

/// <summary>Leaves as soon as there is energy, wherever it came from.</summary>
public sealed class PVPArenaEnergyPurchaseAlertController : SlidingAlertController<PVPArenaEnergyPurchaseAlert>
{
    readonly PVPArenaEnergyPurchaseWithAdsItem adsItem = null!;
    readonly PVPArenaEnergyPurchaseWithCurrencyItem currencyItem = null!;
    readonly PVPArenaEnergyPurchaseWithShopItem shopItem = null!;

    protected override bool ReturnsAtOnce => true;

    static PVPArenaFeature Arena => VNGC.Features.Need<PVPArenaFeature>();
    PVPArenaEnergyPurchaseItem[] Items => [adsItem, currencyItem, shopItem];

    protected override void UpdateView(PVPArenaEnergyPurchaseAlert alert)
    {
        foreach (var item in Items)
        {
            item.Inject(Arena, alert.Restorer);
            item.Clicked += () => Buy(item).Forget();
        }
    }

    protected override void Update()
    {
        if (Arena.HasEnergy)
            ProcessClose();
    }

    /// <summary>One at a time, and only if the server still finds the player without energy.</summary>
    async Task Buy(PVPArenaEnergyPurchaseItem item)
    {
        if (!item.CanBuy || Items.Any(other => other.Flow.IsLoading))
            return;
        await item.Flow.Run(async () =>
        {
            await Arena.SynchronizeStateAsync(isCut: false, force: true);
            if (Gone || !Showed || Arena.HasEnergy || !item.CanBuy)
                return default;
            return await (Arena.IsEnergyOwed ? Arena.SyncEnergyRestorePurchase() : AsyncResult.Of(item.Purchase));
        });
    }
}
