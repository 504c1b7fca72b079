namespace Vendral.Game.Data;

/// <summary>The names of the balance files, without ending.</summary>
public static class TrzaFilenames
{
    public static string PropertiesUpgradeConfig => "upgrade_properties_config";
    public static string PropertiesCategoriesConfig => "prop_categories_config";
    public static string WaveConfig => "wave_config";
    public static string UpgradeBuildingsConfig => "upgrade_buildings_config";
    public static string UpgradeMetaBuildingsConfig => "upgrade_meta_buildings_config";
    public static string BuildingSlotsConfig => "building_slots_config";
    public static string BattleRewardConfig => "battle_reward_config";
    public static string ArenaConfig => "arena_defaults";
    public static string HubConfig => "hub_config";
    public static string MainConfig => "main_config";
    public static string CardsConfig => "cards__config";
    public static string ShopConfig => "shop_config";
    public static string SlotsConfig => "slots_config";
    public static string UpgradeHeroesConfig => "upgrade_heroes_config";
    public static string ChestsConfig => "chests_config";
    public static string QuestsConfig => "quests_config";
    public static string ManaConfig => "mana_config";
    public static string OfflineConfig => "offline_config";
    public static string DeckEnemiesConfig => "deck_enemies_config";
}
