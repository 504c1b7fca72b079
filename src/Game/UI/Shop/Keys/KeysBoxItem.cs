using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Shop.Keys;

/// <summary>The shop's card of the box of keys: how full it is, and then its price.</summary>
public sealed class KeysBoxItem : UIButton, IShopSection
{
    readonly Node title = null!;
    readonly KeysProgress progress = null!;
    readonly Node progressContainer = null!;
    readonly Node fullContainer = null!;
    readonly UIText maxKeysText = null!;
    readonly PriceButton priceButton = null!;
    readonly Countdown timer = null!;
    readonly Node startDropPos = null!;
    readonly LazyInject<IRouter> router = new();
    KeysBox box = null!;

    public void Init(ShopCanvas shop, CompositeDisposable disp)
    {
        box = new();
        Node.Active = box.MaxKeys > 0;
        maxKeysText.SetText($"{box.MaxKeys}");
        priceButton.Init(UiConfig.Current.CurrenciesConfig, box.Offer());
        priceButton.OnSuccess.Subscribe(_ => OnKeysBoxBuy(shop.Purse)).AddTo(disp);
        OnClick.Subscribe(ShowInfoAlert).AddTo(disp);
        // the box may have been bought or given up in its alert
        router.Value.OnBack.Subscribe(UpdateView).AddTo(disp);
        disp.Add(Disposable.Create(timer.Stop));
        UpdateView();
    }

    protected override void Started() => timer.Ended += CompleteTimer;

    void UpdateView()
    {
        var isCounting = box.Info is { IsFull: true, IsTimeCompleted: false };
        (title.Active, timer.Node.Active) = (!isCounting, isCounting);
        (progressContainer.Active, fullContainer.Active) = (!box.Info.IsFull, box.Info.IsFull);
        progress.Show(box.Count, box.MaxKeys);
        if (isCounting)
            timer.Run(() => box.SecondsLeft);
    }

    void OnKeysBoxBuy(CountingCurrencyContainer purse)
    {
        purse.Receive(CurrencyType.Keys, new(startDropPos.WorldRect.Centre, 3, 5));
        UpdateView();
    }

    void ShowInfoAlert() => router.Value.GoTo(box.Info.IsFull ? RoutKeys.Hub.keysBoxAlert : RoutKeys.Hub.keysBoxInfo);

    void CompleteTimer()
    {
        UpdateView();
        // over another window or a purchase it would be in the way, and the main menu will tell
        if (router.Value is { IsLoadingActive: false, CurrentRout.Value: ShopCanvas })
            ShowInfoAlert();
    }
}
