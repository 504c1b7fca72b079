using System.Text.Json;
using Vendral.Game.Quests;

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

/// <summary>A balance file and the model that it becomes.</summary>
public sealed record BalanceFile(string Name, Type Model, Func<string, object?> Read)
{
    public static readonly IReadOnlyList<BalanceFile> All =
    [
        Of<UpgradePropertiesConfig>(TrzaFilenames.PropertiesUpgradeConfig),
        Of<UpgradeCategoriesConfig>(TrzaFilenames.PropertiesCategoriesConfig),
        Of<MapsDataConfig>(TrzaFilenames.WaveConfig),
        Of<UpgradeBuildingsConfig>(TrzaFilenames.UpgradeBuildingsConfig),
        Of<UpgradeMetaBuildingsConfig>(TrzaFilenames.UpgradeMetaBuildingsConfig),
        Of<BuildingSlotsConfig>(TrzaFilenames.BuildingSlotsConfig),
        Of<BattleRewardConfig>(TrzaFilenames.BattleRewardConfig),
        Of<ArenaConfig>(TrzaFilenames.ArenaConfig),
        Of<HubConfig>(TrzaFilenames.HubConfig),
        Of<MainConfig>(TrzaFilenames.MainConfig),
        Of<CardsConfig>(TrzaFilenames.CardsConfig),
        Of<ShopConfig>(TrzaFilenames.ShopConfig),
        Of<SlotsConfig>(TrzaFilenames.SlotsConfig),
        Of<UpgradeHeroesConfig>(TrzaFilenames.UpgradeHeroesConfig),
        Of<ChestsConfig>(TrzaFilenames.ChestsConfig),
        Of<QuestsConfig>(TrzaFilenames.QuestsConfig),
        Of<ManaConfig>(TrzaFilenames.ManaConfig),
        Of<OfflineConfig>(TrzaFilenames.OfflineConfig),
        Of<DeckEnemiesConfig>(TrzaFilenames.DeckEnemiesConfig),
    ];

    static BalanceFile Of<T>(string name)
        where T : class => new(name, typeof(T), Config<T>.FromJson);
}
