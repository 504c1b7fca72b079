using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Meta;

public sealed class WalletTests
{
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
}
