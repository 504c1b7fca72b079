using R3;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The top of a page that the player leaves again: what he owns, the way back, and one to the shop.</summary>
public sealed class TopContainer : Component
{
    readonly CurrencyContainer currencyContainer = null!;
    readonly UIButton closeButton = null!;

    /// <summary>Only the shop itself has none.</summary>
    readonly UIButton? toStoreButton;

    public UIButton CloseButton => closeButton;

    /// <inheritdoc cref="BattleHubTopContainer.Bar"/>
    public T Bar<T>()
        where T : CurrencyContainer => (T)currencyContainer;

    public void Init(
        IRouter router,
        CompositeDisposable disp,
        MetaCurrencyManager currencyManager,
        CurrenciesViewConfig config
    )
    {
        currencyContainer.Init(config, currencyManager);
        closeButton.OnClick.Subscribe(_ => router.GoBack()).AddTo(disp);
        toStoreButton?.LeadToShop(router, disp);
    }
}
