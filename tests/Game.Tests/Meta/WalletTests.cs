using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Meta;

public sealed class WalletTests
{
    const string Dear =
        """{"purchase_confirmation_enabled": true, "purchase_confirmation_from": {"crystals": 50, "share": 0.5}}""";

    [Theory]
    [InlineData(1, 10_000_000, 10_000_000)]
    [InlineData(13.8f, 5, 69)]
    [InlineData(13.8f, 5_000_000, 69_000_000)]
    [InlineData(1.15f, 3, 3)]
    public void Crystals_are_worth_their_gold_to_the_coin(float rate, double crystals, double gold)
    {
        using var home = new Home();
        DI.Need<MainConfig>().CurrencyRates = [new() { GoldRate = 1 }];
        var coefficient = DI.Need<MainConfig>().CrystalsToGoldCoefficients[0];
        coefficient.Coefficient = rate;

        Assert.Equal(gold, home.Wallet.GetSoftValueByHard(coefficient.Type, crystals, 0).Value);
    }

    /// <summary>Of 90 crystals.</summary>
    [Theory]
    [InlineData("{}", 60, false)]
    [InlineData("""{"purchase_confirmation_enabled": true}""", 1, true)]
    [InlineData("""{"purchase_confirmation_enabled": true}""", 0, false)]
    [InlineData(Dear, 60, true)]
    [InlineData(Dear, 49, false)]
    [InlineData(Dear, 91, false)]
    [InlineData("""{"purchase_confirmation_enabled": true, "purchase_confirmation_from": {"share": 0.5}}""", 40, false)]
    public void Players_are_asked_before_the_prices_that_the_balance_says(string balance, double price, bool isAsked)
    {
        using var home = new Home();
        home.Wallet.AddCurrency(CurrencyType.Hard, 90 - home.Has(CurrencyType.Hard));
        var rule = MainConfig.FromJson(balance);

        Assert.Equal(isAsked, home.Purchases.IsAsked(new Price(CurrencyType.Hard, price), rule));
        Assert.False(home.Purchases.IsAsked(new Price(CurrencyType.Soft, price), rule));

        var card = new Purchase(new(CurrencyType.Hard, 1), "card", () => { }) { IsGreat = true };
        DI.Need<MainConfig>().PurchaseConfirmationEnabled = rule!.PurchaseConfirmationEnabled;
        Assert.Equal(rule.PurchaseConfirmationEnabled, home.Purchases.IsAsked(card));
    }
}
