using R3;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Hub;

/// <summary>The top of most pages: what the player owns, a way to get more, and one back. Any of them may be missing.</summary>
public sealed class BattleHubTopContainer : Component
{
    readonly CurrencyContainer? currencyContainer;
    readonly UIButton? addCurrency;
    readonly UIButton? closeButton;

    public void Init(
        CompositeDisposable disp,
        MetaCurrencyManager currencyManager,
        CurrenciesViewConfig config,
        IRouter router
    )
    {
        currencyContainer?.Init(config, currencyManager);
        addCurrency?.LeadToShop(router, disp);
        closeButton?.OnClick.Subscribe(_ => router.GoBack()).AddTo(disp);
    }

    /// <summary>For the screen, which knows what kind of bar its template has.</summary>
    public T Bar<T>()
        where T : CurrencyContainer => (T)currencyContainer.Needed();

    /// <summary>The page hides.</summary>
    public void Disable() => currencyContainer?.Disable();
}
