using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>Now and then, after an upgrade, several more levels of that property are offered for crystals, for some battles.</summary>
public sealed class RandomByHardUpgradePropertiesInfo
{
    const string BattleCounterKey = "btl_cntr";
    const string LevelsKey = "lvls_t_upgrd";
    const string PropertyKey = "upgrd_b_crystls";

    readonly LazyInject<MetaCurrencyManager> metaCurrencyManager = new();
    CrystalsPaidPropertyUpgrade settings = new();
    UpgradePropertiesConfig upgradePropertiesConfig = new();
    MetaPropertiesInfo metaPropertiesInfo = new();
    Price? byCrystalsPrice;

    /// <summary>Battles since the last offer came or went.</summary>
    int battleCounter;

    /// <summary>Null while there is no offer.</summary>
    public UnitPropertyKey? UpgradeByCrystalsKey { get; private set; }
    public int LevelsToUpgrade { get; private set; }
    public Price ByCrystalsPrice => byCrystalsPrice ?? CalculateActualPrice();

    public void Init(
        MainConfig mainConfig,
        UpgradePropertiesConfig upgradePropertiesConfig,
        MetaPropertiesInfo metaPropertiesInfo
    )
    {
        settings = mainConfig.CrystalsPaidPropertyUpgrade;
        (this.upgradePropertiesConfig, this.metaPropertiesInfo) = (upgradePropertiesConfig, metaPropertiesInfo);
        if (UpgradeByCrystalsKey is not { } key)
            return;
        LevelsToUpgrade = FindTable(key)?.FromSave(LevelsToUpgrade) ?? 0;
        // the balance may have changed since it was saved, or a code may have raised the level
        if (!CanOffer(key, LevelsToUpgrade))
            Reset();
    }

    /// <summary>The gold that the levels would cost one by one, in crystals.</summary>
    public Price CalculateActualPrice()
    {
        var gold = 0;
        if (UpgradeByCrystalsKey is { } key && metaPropertiesInfo.GetProperty(key) is { } property)
            gold = Enumerable.Range(property.Level, LevelsToUpgrade).Sum(l => property.GetLevel(l)?.MetaPrice ?? 0);
        return byCrystalsPrice = new(
            CurrencyType.Hard,
            metaCurrencyManager.Value.GetHardValueBySoft(TypeOfCrystalsCoefficient.UpgradeProperty, gold, -1)
        );
    }

    /// <summary>After every ordinary upgrade, also a free one.</summary>
    public void OnUpgradeByGold(UnitPropertyKey propertyKey)
    {
        if (battleCounter >= settings.AfterBattleCount && RandomUtils.GetBoolFromProbability(settings.Chance))
        {
            battleCounter = 0;
            var levels = Rng.Looks.Range(settings.UpgradeLevelMin, settings.UpgradeLevelMax);
            if (CanOffer(propertyKey, levels))
                (UpgradeByCrystalsKey, LevelsToUpgrade) = (propertyKey, levels);
        }
        if (propertyKey != UpgradeByCrystalsKey)
            return;
        if (CanOffer(propertyKey, LevelsToUpgrade))
            CalculateActualPrice();
        else
            Reset();
    }

    /// <summary>Won or lost.</summary>
    public void OnEndBattle()
    {
        if (++battleCounter >= settings.Duration && UpgradeByCrystalsKey != null)
            Reset();
    }

    public void OnUpgradeByCrystals() => Reset();

    /// <summary>The balance lets its levels be sold for crystals.</summary>
    public bool IsForSale(UnitPropertyKey key) => FindTable(key) is { ByCrystalsUpgradeBlock: false };

    /// <summary>Comes before <see cref="Init"/>.</summary>
    public void LoadSaveData(JsonNode? save)
    {
        (battleCounter, LevelsToUpgrade, byCrystalsPrice) = (save.Int(BattleCounterKey), save.Int(LevelsKey), null);
        UpgradeByCrystalsKey = save.Has(PropertyKey) ? new UnitPropertyKey(save.Text(PropertyKey)) : null;
    }

    public JsonObject CreateSaveData()
    {
        var save = new JsonObject { [BattleCounterKey] = battleCounter, [LevelsKey] = LevelsToUpgrade };
        if (UpgradeByCrystalsKey is { } key)
            (save[PropertyKey], save[LevelsKey]) = (key.ToString(), FindTable(key).Needed().ToSave(LevelsToUpgrade));
        return save;
    }

    UpgradePropertyData? FindTable(UnitPropertyKey key) =>
        upgradePropertiesConfig.properties.LastOrDefault(data => data.Key == key);

    bool CanOffer(UnitPropertyKey key, int levels) =>
        levels > 0
        && IsForSale(key)
        && metaPropertiesInfo.IsOpened(key)
        && metaPropertiesInfo.GetProperty(key) is { } property
        && property.Level + levels <= property.MaxLevel;

    void Reset() => (battleCounter, LevelsToUpgrade, byCrystalsPrice, UpgradeByCrystalsKey) = (0, 0, null, null);
}
