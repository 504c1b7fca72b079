using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Rewards;

/// <summary>What this version of the game has to give. Parameters from outside may name what only a newer one has.</summary>
public class Goods
{
    /// <summary>False for a reward that could be neither shown nor granted.</summary>
    public bool Exists(BaseReward reward) =>
        reward switch
        {
            CurrencyReward money => money.Currency != CurrencyType.None && Enum.IsDefined(money.Currency),
            SoftCurrencyReward { HardCoefficient: not TypeOfCrystalsCoefficient.None } gold => Get<MainConfig>()
                .CrystalsToGoldCoefficients.Exists(c => c.Type == gold.HardCoefficient),
            // tier 0 stands for the fixed first chests
            ChestReward chest => chest.Tier == 0 || HasChest(chest.Tier),
            HeroReward hero => Get<CardsConfig>().Cards.Exists(c => c.Key == hero.HeroKey),
            BuildingReward tower => Get<UpgradeMetaBuildingsConfig>()
                .UpgradeData.Exists(t => t.Id == tower.BuildingKey),
            RandomCardReward card => Get<CardsConfig>().Cards.Exists(c => c.IsAvailable && c.Rarity == card.Rarity),
            PropertyUpgradeReward upgrade => Get<UpgradePropertiesConfig>()
                .properties.Any(p => p.Key == UnitPropertyKey.Parse(upgrade.PropertyId)),
            CategoryUpgradeReward upgrade => Get<UpgradeCategoriesConfig>().Categories.ContainsKey(upgrade.CategoryId),
            _ => true,
        };

    public bool HasChest(int tier) => Get<ChestsConfig>().Chests.Exists(c => c.Tier == tier);

    /// <summary>Finds a balance file by its model.</summary>
    public virtual T Get<T>()
        where T : class => DI.Need<T>();
}
