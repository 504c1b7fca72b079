using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.Game.Meta.Player;

/// <summary>Tells statistics what the player does in the game. Found in the root "core".</summary>
public sealed class AnalyticsManager
{
    readonly UnitPropertiesConfig properties = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();

    public AnalyticsManager()
    {
        DI.Add(this, "core");
        DebugUtils.Log(nameof(AnalyticsManager), "Initialized");
    }

    /// <param name="type">The tab on which it was upgraded; empty for a reward.</param>
    public void ReportUpgradeProperty(string type, UnitPropertyKey key) =>
        Report(
            "upgrade_property",
            ("type", new Dictionary<string, object?> { [type] = properties.GetProperty(key)?.NameKey })
        );

    public void ReportOpenCategory(string nameCategory) =>
        Report("open_prop_category", ($"category_{nameCategory}", ""));

    /// <param name="level">The new one, as in the other reports.</param>
    public void ReportUpgradeHero(string heroKey, int level) =>
        Report("upgrade_hero", ("hero_key", heroKey), ("for_gold", level));

    public void ReportAscendHero(string heroKey, int tier) =>
        Report("upgrade_hero", ("hero_key", heroKey), ("for_card", tier));

    public void ReportUpgradeTower(string key, int level) =>
        Report("upgrade_tower", ("tower_key", key), ("for_gold", level));

    public void ReportAscendTower(string key, int tier) =>
        Report("upgrade_tower", ("tower_key", key), ("for_card", tier));

    /// <param name="target">What it went to, as in <see cref="AnalyticsKeys"/>.</param>
    public void ReportCrystalsSpend(string target) => Report("spend_hard_currency", ("spend_target", target));

    public void ReportKeysSpend(string target) => Report("spend_keys_currency", ("spend_target", target));

    public void ReportSoftSpend(string target) => Report("spend_soft_currency", ("spend_target", target));

    /// <summary>An advertisement's reward was given without the advertisement.</summary>
    public void ReportAdsFree(string source) => Report("ads_rew_free", ("ads_source", source));

    public void ReportAdsNotReady(string source) => Report("ads_not_ready", ("ads_source", source));

    /// <param name="step">Episode and step, each by number and title.</param>
    public void ReportTutorialScreen(string step) => Report("tutorial", (step, null));

    public void ReportCompleteTutorial() => VNGC.Features.Analytics()?.SendEvent("tutorial_complete", []);

    /// <summary>The keys box was bought at last, or is empty again.</summary>
    public void ReportPiggyBankTakeLastChance(bool isTake) =>
        Report("piggy_bank_last_chance", (isTake ? "yes" : "no", null));

    public void ReportStoreTakeFreeReward(FreeRewardType type) =>
        Report(
            "shop_take_free_reward",
            (
                type switch
                {
                    FreeRewardType.Ads => "take_ads",
                    FreeRewardType.Free => "take_free",
                    _ => "take_pro",
                },
                null
            )
        );

    /// <param name="number">Battles before this one; the first is not told.</param>
    public void ReportBattleEnd(int number)
    {
        if (number > 0)
            Report("fight_number", ($"{number}", null));
    }

    public void ReportWaveComplete(int location, int wave) =>
        Report("complete_waves", ($"wave_{location}_{wave}", null));

    public void ReportLocationComplete(int location) => Report("complete_island", ($"island_{location}", null));

    public void ReportQuestComplete(string id) => Report("quest_complited", (id, null));

    /// <summary>A field without a value says all by its name.</summary>
    static void Report(string name, params (string Key, object? Value)[] fields)
    {
        if (VNGC.Features.Analytics() is not { } analytics)
            return;
        var parameters = analytics.CreateDictionaryParameters();
        foreach (var (key, value) in fields)
            parameters[key] = value;
        analytics.SendEvent(name, parameters);
    }
}

/// <summary>What money is spent on, as statistics call it. A purchase in the shop goes by its item's name.</summary>
public static class AnalyticsKeys
{
    /// <summary>Finishing a laboratory's work.</summary>
    public const string BattleSpeed = "battle_speed";

    /// <summary>Battles at double speed.</summary>
    public const string SpeedBoostKey = "fight_speed_boost";

    /// <summary>Groups of properties, the laboratory and the bonuses.</summary>
    public const string VornTallis = "vorn_tallis";
    public const string Debug = "debug";

    public static class SpendHard
    {
        public const string PurchaseHero = "purchase_hero";
        public const string PurchaseBuilding = "purchase_building";
        public const string OpenHeroSlot = "open_hero_slot";
        public const string OpenBuildingSlot = "open_building_slot";
        public const string UnlockChest = "unlock_chest";
    }

    public static class SpendSoft
    {
        public const string UpgradeHeroLevel = "upgrade_hero_level";
        public const string UpgradeBuildingLevel = "upgrade_building_level";
        public const string UpgradeMana = "upgrade_mana";
    }
}
