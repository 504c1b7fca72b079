using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The currencies of a top bar. It follows the player's wallet by itself, so the framework's pages can have one.</summary>
public sealed class WalletBar : CurrencyContainer
{
    public override void SetCurrenciesTypes(params CurrencyType[] currencyTypes)
    {
        base.SetCurrenciesTypes(currencyTypes);
        foreach (var counter in CurrencyItems)
        {
            if (counter.Node.Get<CoreDropItemReceiver>() is not { } receiver)
            {
                receiver = counter.Node.Add<CoreDropItemReceiver>();
                counter.Node.Add<DropReceiveScaleFx>();
            }
            receiver.Kind = $"{counter.Type}";
        }
    }

    protected override void Started()
    {
        // a page may have given it other wallets
        if (!IsInitialized)
            Init(UiConfig.Current.CurrenciesConfig, DI.Need<MetaCurrencyManager>());
        SetCurrenciesTypes([.. Node.Above<TopBar>().Needed().Currencies.Select(Enum.Parse<CurrencyType>)]);
    }
}
