/*
 * Adds small lookups, a price and a formatter to the upgrade data types as extension members, so
 * callers write them as if the types had them.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Utils;

namespace Vendral.Toolkit.Upgrades;

/// <summary>More about the castle's properties and their categories.</summary>
public static class UpgradeExtensions
{
    extension(PropertiesCategoriesInfo categories)
    {
        public bool HasCategory(UnitPropertyCategoryKey key) => categories.GetCategory(key) != null;
    }

    /// <summary>
    /// The level is checked first, so Price is not read once the category is at its maximum.
    /// </summary>
    extension(PropertyUpgradeCategory category)
    {
        /// <summary>0 once all is open.</summary>
        public int CurrentPrice => category.IsMaxLevel ? 0 : (int)category.Price.Value.Value;
    }

    extension(UnitPropertiesConfig properties)
    {
        // Walks the categories in order and takes the first group with this id, so the earlier of
        // two equal ids wins; null if none matches.
        public UnitPropertyGroup? GetPropertyGroup(string id) =>
            properties.PropCategories.SelectMany(category => category.Groups).FirstOrDefault(group => group.Id == id);
    }

    extension(BattlePropertiesInfo properties)
    {
        public bool IsOpened(UnitPropertyKey key) => properties.OpenedProperties.Contains(key);
    }

    extension(FormatTypeString)
    {
        public static string FormatValueUpgradeProp(UpgradePropertyLevelData level) =>
            FormatTypeString.FormatValue(level.formatType, level.Value);
    }
}
