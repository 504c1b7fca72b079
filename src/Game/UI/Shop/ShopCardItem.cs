using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shop;

/// <summary>One item on a shelf. Its buttons pay and deliver; the card shows it.</summary>
public abstract class ShopCardItem : Component
{
    public ShopItem? ShopItem { get; private set; }

    /// <summary>Each time that its screen is opened.</summary>
    /// <param name="purse">To which the goods fly.</param>
    public virtual void Init(ShopItem item, CountingCurrencyContainer purse, CompositeDisposable disp) =>
        ShopItem = item;
}

/// <summary>A heap of one currency, for money or for another currency.</summary>
public sealed class CurrencyShopCardItem : ShopCardItem
{
    readonly Heap heap = null!;
    readonly Label rewardText = null!;
    readonly ShopPriceButton button = null!;
    readonly RealButton realButton = null!;
    readonly Subject onBuy = new();

    public Observable<Unit> OnBuy => onBuy;

    public override void Init(ShopItem item, CountingCurrencyContainer purse, CompositeDisposable disp)
    {
        base.Init(item, purse, disp);
        var goods = item.Goods().Needed();
        heap.Show(goods);
        rewardText.Text = Heap.Amount(goods);
        SetStateButtons(true);
        if (item.Data.RealPurchaseOn)
            realButton.Init(item);
        else
            button.Init(item.Data, disp);
        button.OnPurchased.Merge(realButton.OnPurchased).Subscribe(StartDropItem).AddTo(disp);

        void StartDropItem()
        {
            heap.HopInto(purse);
            onBuy.OnNext();
        }
    }

    public void SetStateButtons(bool active)
    {
        var isReal = ShopItem.Needed().Data.RealPurchaseOn;
        (realButton.Node.Active, button.Node.Active) = (active && isReal, active && !isReal);
    }
}

/// <summary>A chest, singly or by the handful. What is bought is opened at once and shown by itself.</summary>
public sealed class ChestShopCardItem : ShopCardItem
{
    const int Handful = 5;

    readonly Label title = null!;
    readonly Image icon = null!;
    readonly ShopPriceButton priceButton = null!;
    readonly ShopPriceButton x5PriceButton = null!;
    readonly UIButton infoButton = null!;

    public override void Init(ShopItem item, CountingCurrencyContainer purse, CompositeDisposable disp)
    {
        base.Init(item, purse, disp);
        var chest = (ChestReward)item.Goods().Needed();
        title.Localize(DI.Need<ChestsConfig>().GetChestData(chest.Tier, 0).TitleKey);
        icon.Sprite = ChestIcons.Get(chest.Tier);
        priceButton.Init(item.Data, disp);
        x5PriceButton.Init(item.Data, disp, Handful);
        infoButton.OnClick.Subscribe(_ => OnShowInfo(chest)).AddTo(disp);
    }

    static void OnShowInfo(ChestReward chest) =>
        DI.Need<IRouter>()
            .GoTo(RoutKeys.Alerts.chestInfoAlert, routArgs: (RoutArgKeys.Alerts.ChestInfoAlert.chestTier, chest));
}
