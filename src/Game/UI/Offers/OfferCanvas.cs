using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Offers;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Offers;

/// <summary>One offer: its hero on the stage, and its poster beside him. The end of any offer closes it.</summary>
public sealed class OfferCanvas : UICanvas
{
    /// <summary>All beside the poster. It shrinks where the screen is narrow.</summary>
    readonly Node scene = null!;
    readonly Node parentToSpawnOfferBackground = null!;
    readonly OfferUnitPreviewController unitPreview = null!;

    /// <summary>Has the stage where no hero is on sale.</summary>
    readonly Node castle = null!;
    readonly BaseOfferController offerController = null!;
    readonly BattleHubTopContainer topContainer = null!;
    readonly LazyInject<OffersManager> offers = new();
    readonly CompositeDisposable whileShown = [];
    string offerId = "";
    bool isOver;

    public override async Task Init()
    {
        await base.Init();
        offerId = router.GetRoutArgData<string>(RoutArgKeys.Hub.Offer.offerId) ?? "";
        topContainer.Init(disp, DI.Need<MetaCurrencyManager>(), UiConfig.Current.CurrenciesConfig, router);
    }

    public override void OnShow()
    {
        whileShown.Clear();
        var offer = offers.Value.Find(offerId);
        isOver = offer == null;
        if (offer == null)
            return;
        ShowBackground(offer);
        unitPreview.Init(offer.Rewards);
        castle.Active = !unitPreview.Node.Active;
        offerController.Init(offer, isShopItem: false);
        offers.Value.MarkViewed(offerId);
        offers.Value.OnRemovedOffer.Subscribe(_ => isOver = true).AddTo(whileShown);
        // a chest that he buys here is shown when the poster is gone
        whileShown.Add(DI.Need<Granter>().OpenedChests.Hold());
    }

    public override void OnHide()
    {
        whileShown.Clear();
        offers.Value.MarkClosed(offerId);
    }

    /// <summary>The offer may end under the till or an alert, and those are not this screen's to close.</summary>
    protected override void Update()
    {
        if (isOver && !router.IsLoadingActive && router.CurrentRout.Value == this)
            GoBack();
    }

    protected override void LateUpdate() => scene.Scale = new(Math.Min(1, scene.Parent.Needed().Size.X / scene.Size.X));

    protected override void Disabled() => whileShown.Clear();

    void ShowBackground(ActiveOffer offer)
    {
        if (offer.Style()?.AlertBackgroundContainer is not { } template)
            return;
        var background = Templates.Build(template.AssetGUID, parentToSpawnOfferBackground);
        background.Get<OfferAlertBackgroundController>()?.SetViewRewards(offer.Rewards);
        whileShown.Add(Disposable.Create(background.Destroy));
    }
}
