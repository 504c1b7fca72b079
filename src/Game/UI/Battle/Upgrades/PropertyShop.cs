using R3;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The castle's properties as they are on offer: for iron until the battle ends, or for gold for good.</summary>
public sealed class PropertyShop : ICountable
{
    readonly MetaUpgradeManager meta = DI.Need<MetaUpgradeManager>();
    readonly ILabsUpgradeManager labs = DI.Need<ILabsUpgradeManager>();
    readonly BonusManager bonuses = DI.Need<BonusManager>();
    readonly IPropertyUpgradeManager manager;
    readonly BaseCurrencyManager wallet;

    /// <summary>Null for upgrades that last.</summary>
    readonly BattlePropertiesInfo? battle;

    PropertyShop(IPropertyUpgradeManager manager, BaseCurrencyManager wallet, BattlePropertiesInfo? battle) =>
        (this.manager, this.wallet, this.battle) = (manager, wallet, battle);

    public bool IsBattle => battle != null;

    /// <summary>What is on offer, or what of it can be paid, may be different now.</summary>
    public Observable<Unit> OnChanged =>
        Observable.Merge(
            wallet.OnCurrencyUpdated.AsUnitObservable(),
            manager.OnUpgrade.AsUnitObservable(),
            meta.OnUpgradeCategory.AsUnitObservable(),
            labs.UpgradeLab.AsUnitObservable(),
            bonuses.OnAddPower.AsUnitObservable(),
            bonuses.OnAddHP.AsUnitObservable()
        );

    public static PropertyShop ForBattle() =>
        new(
            DI.Need<BattleUpgradeManager>(),
            DI.Need<BattleCurrencyManager>(),
            DI.Need<BattleState>().PropertiesInfo.Needed()
        );

    public static PropertyShop ForGood() => new(DI.Need<MetaUpgradeManager>(), DI.Need<MetaCurrencyManager>(), null);

    /// <summary>Those of a category that are open, as authors ordered them.</summary>
    public IEnumerable<UnitPropertyKey> GetKeys(UnitPropertyCategoryKey category) =>
        meta
            .State.PropertiesInfo.GetOrderOpensKeysFromConfig()
            .Where(key => meta.State.CategoriesInfo.IsAvailableProperty(category, key) && GetProperty(key) != null);

    public BaseUpgradeProperty? GetProperty(UnitPropertyKey key) =>
        battle != null ? battle.GetProperty(key) : meta.State.PropertiesInfo.GetProperty(key);

    /// <summary>Counted from 1, and by one for whatever is bought: a step of a battle is worth several levels that last.</summary>
    public int GetShownLevel(UnitPropertyKey key) =>
        1 + (meta.State.PropertiesInfo.GetProperty(key)?.Level ?? 0) + (battle?.GetProperty(key)?.Level ?? 0);

    public bool CanBuy(IUpgradeable? upgradeable) =>
        upgradeable is { IsMaxLevel: false } && wallet.CanBuy(upgradeable.Price);

    public bool Upgrade(UnitPropertyKey key, string nameTab) => manager.Upgrade(key, nameTab, 1, free: false);

    public bool UpgradeByCrystals(UnitPropertyKey key, string nameTab) => manager.UpgradeByCrystals(key, nameTab);

    /// <summary>Null unless several levels of it are to be had for crystals.</summary>
    public (int Levels, Price Price)? GetCrystalsOffer(UnitPropertyKey key) =>
        !IsBattle && meta.State.RandomHardUpgradeInfo is var offer && offer.UpgradeByCrystalsKey == key
            ? (offer.LevelsToUpgrade, offer.ByCrystalsPrice)
            : null;

    /// <summary>What the laboratory adds, as a fraction.</summary>
    public float GetLabPercent(UnitPropertyKey key) => labs.GetUnitPropertyUpgradePercent(key);

    /// <summary>What the bonus cards that the player picked in this battle add.</summary>
    public float GetCardValue(UnitPropertyKey key) =>
        !IsBattle ? 0
        : key == UnitPropertyKeys.health ? bonuses.HP
        : key == UnitPropertyKeys.damage ? bonuses.Power
        : 0;

    /// <summary>How many things of a category can be bought now; between battles its next group, too.</summary>
    public int GetCount(UnitPropertyCategoryKey category) =>
        GetKeys(category).Count(key => CanBuy(GetProperty(key)))
        + (!IsBattle && CanBuy(meta.State.CategoriesInfo.GetCategory(category)) ? 1 : 0);

    public int GetCount() =>
        meta.State.CategoriesInfo.Categories.Keys.Sum(GetCount) + (IsBattle ? 0 : labs.GetUpgradeAvailableCount());
}
