using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Meta;

public sealed class CrystalOfferTests
{
    /// <param name="story">
    /// A battle, an upgrade of damage or of health, a restart, one after which the save counts four of the small levels that
    /// there once were, the offer taken for crystals.
    /// </param>
    /// <param name="price">Of three levels of damage at 15 gold a crystal; null for no offer.</param>
    [Theory]
    [InlineData(0, "bbbbd", null)]
    [InlineData(0, "bbbbbd", (250 + 600 + 1200) / 15)]
    [InlineData(0, "bbbbbdhbbbbr", (250 + 600 + 1200) / 15)]
    [InlineData(0, "bbbbbds", (250 + 600) / 15)]
    [InlineData(0, "bbbbbdd", (600 + 1200 + 2500) / 15)]
    [InlineData(0, "bbbbbdbbrbbb", null)]
    [InlineData(0, "bbbbbdcd", null)]
    [InlineData(4, "bbbbbd", (5000 + 9800 + 19_000) / 15)]
    [InlineData(4, "bbbbbdd", null)]
    [InlineData(5, "bbbbbdh", null)]
    public void The_offer_comes_after_battles_follows_the_level_and_lapses(int level, string story, int? price)
    {
        using var home = new Home();
        home.Wallet.AddCurrency(CurrencyType.Hard, 200);
        var settings = DI.Need<MainConfig>().CrystalsPaidPropertyUpgrade;
        (settings.Chance, settings.UpgradeLevelMin, settings.UpgradeLevelMax) = (1, 3, 4);
        var (meta, damage) = (home.State.MetaState, UnitPropertyKeys.damage);
        var offer = meta.RandomHardUpgradeInfo;
        meta.PropertiesInfo.GetProperty(damage)!.SetLevel(level);

        foreach (var step in story)
            if (step == 'b')
                offer.OnEndBattle();
            else if (step is 'r' or 's')
            {
                var save = offer.CreateSaveData();
                if (step == 's')
                    save["lvls_t_upgrd"] = 4;
                offer.LoadSaveData(Json.Read(save.ToJsonString()));
                offer.Init(DI.Need<MainConfig>(), DI.Need<UpgradePropertiesConfig>(), meta.PropertiesInfo);
            }
            else if (step == 'c')
                Assert.True(home.Upgrades.UpgradeByCrystals(damage, ""));
            else
                home.Upgrades.Upgrade(step == 'd' ? damage : UnitPropertyKeys.health, "", 1, free: true);

        Assert.Equal(price, offer.UpgradeByCrystalsKey == null ? null : (int)offer.ByCrystalsPrice.Value.Value);
        Assert.False(home.Upgrades.UpgradeByCrystals(UnitPropertyKeys.health, ""));
    }
}
