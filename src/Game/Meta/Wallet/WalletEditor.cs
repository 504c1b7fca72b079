using Vendral.Game.Data;
using Vendral.Game.Meta.Player;

namespace Vendral.Game.Meta.Wallet;

/// <summary>A developer's hand in the wallets: money that nobody earned, and spending that buys nothing.</summary>
public static class WalletEditor
{
    /// <summary>Adds to the currency in each wallet that holds it. False where none does.</summary>
    public static bool Change(
        IEnumerable<BaseCurrencyManager> wallets,
        CurrencyType type,
        int amount,
        bool emptiesFirst
    )
    {
        var holders = wallets.Where(wallet => wallet.HasCurrency(type)).ToList();
        foreach (var wallet in holders)
        {
            if (emptiesFirst)
                wallet.Buy(new(type, wallet.GetCurrency(type)), AnalyticsKeys.Debug);
            wallet.AddCurrency(type, amount);
        }
        return holders.Count > 0;
    }
}
