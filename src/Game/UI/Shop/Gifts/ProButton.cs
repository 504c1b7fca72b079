using R3;
using Vendral.Game.Meta.Shop;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop.Gifts;

/// <summary>The button of something that only patrons get. It looks locked to all others.</summary>
public sealed class ProButton : UIButton
{
    readonly Node proState = null!;
    readonly Node notProState = null!;
    readonly Style proLook = null!;
    readonly Style notProLook = null!;
    readonly LazyInject<ShoppingManager> shopping = new();

    public Observable<Unit> OnSuccess => OnClick.Where(_ => IsPro);
    public Observable<Unit> OnFail => OnClick.Where(_ => !IsPro);

    bool IsPro => shopping.Value.IsHaveSubscription;

    public void Init(CompositeDisposable disp)
    {
        shopping.Value.OnSubscriptionUpdate.Subscribe(_ => UpdateView()).AddTo(disp);
        UpdateView();
    }

    void UpdateView()
    {
        (proState.Active, notProState.Active) = (IsPro, !IsPro);
        Node.Need<Panel>().Style = IsPro ? proLook : notProLook;
    }
}
