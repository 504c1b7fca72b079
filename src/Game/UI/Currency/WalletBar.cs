using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The currencies of a top bar. It follows the player's wallet by itself, so the framework's pages can have one.</summary>
public sealed class WalletBar : CurrencyContainer
{
    protected override void Started()
    {
        Init(UiConfig.Current.CurrenciesConfig, DI.Need<MetaCurrencyManager>());
        SetCurrenciesTypes([.. Node.Above<TopBar>().Needed().Currencies.Select(Enum.Parse<CurrencyType>)]);
    }
}
