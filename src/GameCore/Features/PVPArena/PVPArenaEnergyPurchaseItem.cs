/*
 * Holds the rows that offer energy for an advertisement, hard currency or a shop purchase. Inject
 * decides whether a row is seen; Update then shows the loader or the price in each frame and lets
 * the variant fill in its price. A click only goes out through Clicked: the alert's controller
 * checks CanBuy, synchronizes, checks again and runs Purchase inside Flow.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>One way to more energy, with what it brings and what it costs.</summary>
public abstract class PVPArenaEnergyPurchaseItem : Component
{
    protected readonly Button button = null!;
    protected readonly Label amountText = null!;
    protected readonly Node priceContainer = null!;
    protected readonly SpritePackView priceIcon = null!;
    protected readonly Label priceText = null!;
    protected readonly Node loader = null!;

    /// <summary>The button follows its state in every frame, so nothing need be told.</summary>
    public PurchaseFlow Flow { get; } = new(_ => { });

    public event Block? Clicked;

    public abstract PVPArenaEnergyPurchaseSource Source { get; }
    public virtual bool CanBuy => IsOffered;

    protected PVPArenaFeature Arena { get; private set; } = null!;
    protected IPVPArenaEnergyRestorer Restorer { get; private set; } = null!;
    /// <summary>
    /// Without a state from the server a default one stands in, so a row can still be drawn.
    /// </summary>
    protected PVPArenaEnergyState Energy => Arena.EnergyState ?? new();
    protected abstract bool IsOffered { get; }
    protected virtual bool IsLoading => Flow.IsLoading;

    /// <summary>It is not seen where the game or the server does not offer this way.</summary>
    public void Inject(PVPArenaFeature arena, IPVPArenaEnergyRestorer? restorer)
    {
        Arena = arena;
        if (restorer != null)
            Restorer = restorer;
        // The null test comes first because IsOffered reads Restorer in every variant. Visibility
        // is set only here, so a row does not vanish when a purchase ends its own offer.
        Node.Active = restorer != null && IsOffered;
        // What this way brings over the maximum, not the energy now held: 3 restored with a
        // maximum of 5 reads "3/5".
        amountText.Text = $"{arena.RestoreCountOf(Source)}/{Energy.MaxEnergy}";
    }

    /// <summary>
    /// The controller awaits this through AsyncResult.Of, so an override has to keep the shape of
    /// two callbacks.
    /// </summary>
    public abstract void Purchase(Block onSuccess, FailBlock onFail);

    protected abstract void UpdateView();

    protected override void Created() => button.Clicked += () => Clicked.SafeInvoke();

    protected override void Update()
    {
        (loader.Active, priceContainer.Active) = (IsLoading, !IsLoading);
        UpdateView();
    }
}

public sealed class PVPArenaEnergyPurchaseWithAdsItem : PVPArenaEnergyPurchaseItem
{
    readonly AddressableSprite adsIcon = new("");

    public override PVPArenaEnergyPurchaseSource Source => PVPArenaEnergyPurchaseSource.Ads;
    /// <summary>
    /// Two things must hold: the server's wait is over, and an advertisement is at hand.
    /// </summary>
    public override bool CanBuy => !AdsTimerOn && Restorer.AdsAvailable;

    protected override bool IsOffered => Restorer.CanRestoreWithAds;
    /// <summary>
    /// The loader also stands in for the price while no advertisement is available, even if nothing
    /// is being bought.
    /// </summary>
    protected override bool IsLoading => base.IsLoading || !Restorer.AdsAvailable;

    bool AdsTimerOn => !Energy.CanPurchaseForAds;

    public override void Purchase(Block onSuccess, FailBlock onFail) => Arena.ShowEnergyRestoreAds(onSuccess, onFail);

    protected override void Started()
    {
        priceIcon.SetSprite(adsIcon);
        // Asked for once, at the start; afterwards Update notices by itself when AdsAvailable
        // turns true.
        if (!Restorer.AdsAvailable)
            Restorer.TryToLoadAds();
    }

    protected override void UpdateView()
    {
        button.Interactable = !AdsTimerOn;
        // The subtraction binds before ??, so a null AdsRegenTime makes the whole difference null
        // and 0 is shown. With a regeneration time of 1000 and a clock at 940, 60 is formatted.
        priceText.Text = AdsTimerOn
            ? DateUtils.BuildHHMMSS(Energy.AdsRegenTime - TimeModule.ActualTime ?? 0)
            : VNGC.Localization.Get("ADS_WATCH");
    }
}

public sealed class PVPArenaEnergyPurchaseWithCurrencyItem : PVPArenaEnergyPurchaseItem
{
    public override PVPArenaEnergyPurchaseSource Source => PVPArenaEnergyPurchaseSource.HardCurrency;

    /// <summary>
    /// CanBuy follows this too, so with PurchasesLeft at 0 a click on a row that is still visible
    /// buys nothing.
    /// </summary>
    protected override bool IsOffered => Restorer.CanRestoreWithHardCurrency && Energy.PurchasesLeft > 0;

    public override void Purchase(Block onSuccess, FailBlock onFail) =>
        Arena.PurchaseEnergyRestoreWithCurrency(onSuccess, onFail);

    protected override void Started() =>
        priceIcon.SetSpritePack(VNGC.Features.Need<CoreDefaultsFeature>().HardCurrencyIconPack);

    /// <summary>It leaves with the price that was paid, not with the next one.</summary>
    protected override void UpdateView()
    {
        if (!Arena.HasEnergy)
            priceText.Text = AmountUtils.ToPrettyString(Restorer.GetHardCurrencyPrice(Energy.PurchasesLeft));
    }
}

public sealed class PVPArenaEnergyPurchaseWithShopItem : PVPArenaEnergyPurchaseItem
{
    public override PVPArenaEnergyPurchaseSource Source => PVPArenaEnergyPurchaseSource.RealPurchase;

    protected override bool IsOffered => Restorer.CanRestoreWithShopPurchase && Energy.CanPurchaseForReal;

    public override void Purchase(Block onSuccess, FailBlock onFail) =>
        Arena.PurchaseEnergyRestoreWithShopItem(onSuccess, onFail);

    protected override void Started() => priceIcon.Node.Active = false;

    /// <summary>
    /// The restorer gives the price as finished text, so it is not formatted here.
    /// </summary>
    protected override void UpdateView() => priceText.Text = Restorer.ShopPurchasePrice;
}
