using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shop;

/// <summary>The patron's box. The one with a button sells it; the one without thanks who has it.</summary>
public sealed class SubscriptionContainer : Component, IShopSection
{
    const float ChangeDelay = .5f;

    readonly RealButton? buySubButton;
    readonly UIButton termsButton = null!;
    readonly UIButton privacyButton = null!;

    public void Init(ShopCanvas shop, CompositeDisposable disp)
    {
        var state = DI.Need<GameState>().ShopState;
        if (state.SubscriptionItem is not { } item)
        {
            Node.Active = false;
            return;
        }
        buySubButton?.Init(item);
        buySubButton?.OnPurchased.Subscribe(_ => ShowSubAlert().Forget()).AddTo(disp);
        var links = VNGC.Features.Need<CoreDefaultsFeature>().Params;
        Link(termsButton, links.TermsUrl);
        Link(privacyButton, links.PrivacyUrl);
        DI.Need<ShoppingManager>()
            .OnSubscriptionUpdate.Subscribe(_ => Tween.Later(shop, ChangeDelay, UpdateView).On(Loop.Real))
            .AddTo(disp);
        UpdateView();

        void UpdateView() => Node.Active = state.HasSubscription == (buySubButton == null);

        void Link(UIButton button, string address)
        {
            button.Node.Active = buySubButton != null && NativeUtils.MayOpen(address);
            button.OnClick.Subscribe(_ => NativeUtils.OpenUrl(address)).AddTo(disp);
        }
    }

    /// <summary>Prizes wait until the player has been thanked.</summary>
    static async Task ShowSubAlert()
    {
        var (alerts, blocker) = (VNGC.Features.Alerts(), new object());
        alerts.AddBlocker(blocker, AlertKinds.Badge);
        try
        {
            await DI.Need<IRouter>().Detour(RoutKeys.Hub.subAlert);
        }
        finally
        {
            alerts.RemoveBlocker(blocker);
        }
    }
}
