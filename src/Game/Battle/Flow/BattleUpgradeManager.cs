using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Flow;

/// <summary>Raises the castle's properties until the end of the battle, for what the battle earned.</summary>
public sealed class BattleUpgradeManager : IPropertyUpgradeManager
{
    readonly LazyInject<MetaUpgradeManager> metaUpgradeManager = new();
    readonly BattleCurrencyManager currencyManager;
    readonly BattleState state;
    readonly Subject<IUpgradeProperty> onUpgrade = new();

    public BattleUpgradeManager(BattleCurrencyManager currencyManager, BattleState state)
    {
        (this.currencyManager, this.state) = (currencyManager, state);
        DI.Add(this, "core");
        DebugUtils.Log(nameof(BattleUpgradeManager), "Initialized");
    }

    public Observable<IUpgradeProperty> OnUpgrade => onUpgrade;

    /// <summary>One level, whatever is asked.</summary>
    public bool Upgrade(UnitPropertyKey key, string nameTab, int levelsCount, bool free)
    {
        if (state.PropertiesInfo?.GetProperty(key) is not { } property)
        {
            DebugUtils.Warning(
                nameof(BattleUpgradeManager),
                $"Trying to upgrade not existing property with key '{key}'!"
            );
            return false;
        }
        if (property.IsMaxLevel || !free && !currencyManager.Buy(property.Price, "upgrade_battle_property"))
            return false;
        property.Upgrade(1);
        onUpgrade.OnNext(property);
        metaUpgradeManager.OrNull?.SendUpgradeEvent(key, property);
        return true;
    }

    /// <summary>Gives the player's castles a property anew, whose value has changed although its level has not.</summary>
    public void Refresh(UnitPropertyKey key)
    {
        if (state.PropertiesInfo?.GetProperty(key) is { } property)
            metaUpgradeManager.OrNull?.SendUpgradeEvent(key, property);
    }

    /// <summary>A battle has no such offer.</summary>
    public bool UpgradeByCrystals(UnitPropertyKey key, string nameTab) => false;
}
