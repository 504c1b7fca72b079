using Vendral.Game.Data;

namespace Vendral.Game.Meta.Upgrades;

// What battles ask of the laboratory and of the bonuses. Found in the root "core"; without one there is no bonus.

public interface ILabsUpgradeManager
{
    /// <summary>What the laboratory adds to a property of the castle, as a fraction.</summary>
    float GetUnitPropertyUpgradePercent(UnitPropertyKey key);
}

public interface IGBonusUpgradeManager
{
    /// <summary>What the running bonuses add to earnings in a currency, as a fraction.</summary>
    float GetCurrencyUpgradePercent(CurrencyType currencyType);
}
