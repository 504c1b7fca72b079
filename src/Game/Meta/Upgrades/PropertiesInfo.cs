/*
 * Keeps the permanent levels of castle properties and of the categories that unlock them, and
 * carries both between the save and the balance tables. Each of the two public classes first loads
 * its saved array, then Init builds live upgradeable objects from the config and those levels.
 * Callers upgrade these objects directly, and CreateSaveData reads the levels back from them.
 * Whether a property is open is decided by the categories class alone, from the current level of
 * each category. Init starts from the levels last loaded, so a repeated Init drops purchases that
 * were not saved and loaded again first.
 */
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>The levels of the castle's properties.</summary>
public sealed class MetaPropertiesInfo
{
    readonly SavedLevels saved = new();
    /// <summary>
    /// Filled together with tables under the same keys, so each property here has the table that
    /// CreateSaveData looks up.
    /// </summary>
    readonly Dictionary<UnitPropertyKey, MetaUpgradeProperty> props = [];
    readonly Dictionary<UnitPropertyKey, UpgradePropertyData> tables = [];
    UnitPropertiesConfig propertiesConfig = new();
    PropertiesCategoriesInfo categories = new();

    public IReadOnlyDictionary<UnitPropertyKey, MetaUpgradeProperty> Properties => props;

    public void Init(
        UpgradePropertiesConfig upgradeConfig,
        UnitPropertiesConfig propertiesConfig,
        PropertiesCategoriesInfo categories
    )
    {
        (this.propertiesConfig, this.categories) = (propertiesConfig, categories);
        props.Clear();
        // A property without levels must be left out: BattleStep is clamped between 1 and the
        // number of levels, which throws when that number is 0. Of two entries with one key the
        // later wins.
        foreach (var data in upgradeConfig.properties.Where(p => p.levels.Length > 0))
        {
            tables[data.Key] = data;
            props[data.Key] = new(
                data.levels,
                propertiesConfig.MetaPropCurrency,
                propertiesConfig.GetProperty(data.Key)?.FormatType,
                ReadLevel(data)
            )
            {
                IsOwn = data.Own,
                BattleStep = data.BattleStep,
            };
        }
    }

    public MetaUpgradeProperty? GetProperty(UnitPropertyKey key) => props.GetValueOrDefault(key);

    public bool HasProperty(UnitPropertyKey key) => props.ContainsKey(key);

    /// <summary>Its group is open, so it can be upgraded.</summary>
    public bool IsOpened(UnitPropertyKey key) => categories.IsAvailableProperty(key);

    /// <summary>All open ones, as authors ordered them.</summary>
    public IEnumerable<UnitPropertyKey> GetOrderOpensKeysFromConfig() =>
        propertiesConfig.PropCategories.SelectMany(c => c.Groups).SelectMany(g => g.Properties).Where(IsOpened);

    /// <summary>Comes before <see cref="Init"/>.</summary>
    public void LoadSaveData(JsonArray? save) => saved.Load(save);

    public JsonArray CreateSaveData() =>
        saved.With(props.Select(p => ((string?)p.Key, WriteLevel(tables[p.Key], p.Value.Level))));

    /// <summary>
    /// The first level of the table is a floor: with FirstLevel 3, a save that converts to 1 gives
    /// 3, and one that converts to 5 gives 5.
    /// </summary>
    int ReadLevel(UpgradePropertyData table) => Math.Max(table.FirstLevel, table.FromSave(GetSaved(table)));

    /// <summary>Who bought nothing finds under another balance what he had there, and no more.</summary>
    int WriteLevel(UpgradePropertyData table, int level) =>
        level == ReadLevel(table) ? GetSaved(table) : table.ToSave(level);

    /// <summary>
    /// The number as it was loaded, before FromSave converts it. Purchases don't change it, so
    /// WriteLevel can tell an untouched level from a bought one.
    /// </summary>
    int GetSaved(UpgradePropertyData table) => saved.Get(table.Key) ?? 0;
}

/// <summary>How many groups of each category of properties are open.</summary>
public sealed class PropertiesCategoriesInfo
{
    readonly SavedLevels saved = new();
    readonly Dictionary<UnitPropertyCategoryKey, PropertyUpgradeCategory> categories = [];
    /// <summary>
    /// Holds the live category objects, so an upgrade of a category opens its properties without a
    /// rebuild. A property may stand in several groups.
    /// </summary>
    readonly Dictionary<UnitPropertyKey, List<(PropertyUpgradeCategory Category, int Group)>> places = [];
    UnitPropertiesConfig propertiesConfig = new();

    public IReadOnlyDictionary<UnitPropertyCategoryKey, PropertyUpgradeCategory> Categories => categories;

    public void Init(UnitPropertiesConfig propertiesConfig, UpgradeCategoriesConfig upgradeConfig)
    {
        // Must be set before places is built, since GetPropertyCategory reads this field.
        this.propertiesConfig = propertiesConfig;
        categories.Clear();
        // A category without an entry in the upgrade config is skipped, and its groups count as
        // closed.
        foreach (var category in propertiesConfig.PropCategories)
            if (upgradeConfig.Categories.TryGetValue(category.Id, out var data))
                categories[category.Id] = new(
                    data.prices,
                    category.Groups.Count,
                    propertiesConfig.CategoryCurrency,
                    saved.Get(category.Id) ?? category.StartLevel
                );
        // Rebuilt with the categories, as old entries would point to replaced objects whose level
        // no longer changes.
        places.Clear();
        foreach (var (key, category) in categories)
        foreach (var (index, group) in GetPropertyCategory(key).Needed().Groups.Index())
        foreach (var property in group.Properties)
            (CollectionsMarshal.GetValueRefOrAddDefault(places, property, out _) ??= []).Add((category, index));
    }

    public PropertyUpgradeCategory? GetCategory(UnitPropertyCategoryKey key) => categories.GetValueOrDefault(key);

    /// <summary>
    /// Also finds categories that have no prices, and answers null for an unknown key without the
    /// error that the config's own lookup logs.
    /// </summary>
    public UnitPropertyCategory? GetPropertyCategory(UnitPropertyCategoryKey key) =>
        propertiesConfig.PropCategories.FirstOrDefault(c => key == c.Id);

    /// <summary>The category of a property; null when none has it.</summary>
    public UnitPropertyCategoryKey? GetPropertyCategoryKey(UnitPropertyKey key) =>
        propertiesConfig
            .PropCategories.Where(c => c.Groups.Any(g => g.Properties.Contains(key)))
            .Select(c => new UnitPropertyCategoryKey(c.Id))
            .FirstOrDefault();

    public bool IsOpenGroup(UnitPropertyCategoryKey categoryKey, string idGroup) =>
        OpenGroups(categoryKey).Any(g => g.Id == idGroup);

    /// <summary>
    /// Null for an unknown category or one without groups. A level beyond the last group gives the
    /// last group.
    /// </summary>
    public UnitPropertyGroup? GetLastOpenGroup(UnitPropertyCategoryKey key) => OpenGroups(key).LastOrDefault();

    /// <summary>One of its groups is open. Makes no garbage: closed labs ask in every frame.</summary>
    public bool IsAvailableProperty(UnitPropertyKey key) =>
        places.TryGetValue(key, out var groups) && groups.Exists(static g => g.Category.Level >= g.Group);

    /// <summary>
    /// Looks only into the given category, while the overload with one key accepts an open group in
    /// any.
    /// </summary>
    public bool IsAvailableProperty(UnitPropertyCategoryKey categoryKey, UnitPropertyKey key) =>
        OpenGroups(categoryKey).Any(g => g.Properties.Contains(key));

    /// <summary>Comes before <see cref="Init"/>.</summary>
    public void LoadSaveData(JsonArray? save) => saved.Load(save);

    /// <summary>
    /// The starting level is written too, even if nothing was bought: once 1 is saved and loaded, a
    /// later StartLevel of 2 leaves the player at 1.
    /// </summary>
    public JsonArray CreateSaveData() => saved.With(categories.Select(c => ((string?)c.Key, c.Value.Level)));

    /// <summary>Level 0 has the first group open.</summary>
    IEnumerable<UnitPropertyGroup> OpenGroups(UnitPropertyCategoryKey key) =>
        categories.TryGetValue(key, out var category) && GetPropertyCategory(key) is { } view
            ? view.Groups.Take(category.Level + 1)
            : [];
}

/// <summary>Levels by key, as the save has them.</summary>
sealed class SavedLevels
{
    /// <summary>
    /// Stays as loaded until the next Load; With only reads it.
    /// </summary>
    readonly Dictionary<string, int> levels = [];

    /// <summary>
    /// Null means that nothing was saved, which callers must tell from a saved 0. A dictionary
    /// throws on a null key, hence the replacement.
    /// </summary>
    public int? Get(string? key) => levels.TryGetValue(key ?? "", out var level) ? level : null;

    public void Load(JsonArray? save)
    {
        // Loading null therefore leaves no levels, as for a new player.
        levels.Clear();
        foreach (var item in save ?? [])
            levels[item.Text(SaveKeys.Key)] = item.Int(SaveKeys.Level);
    }

    /// <summary>The present levels, and those that were bought of what the present balance lacks: another may have it again.</summary>
    public JsonArray With(IEnumerable<(string? Key, int Level)> present)
    {
        // Made a list because it is searched once for each saved key and then written out.
        var all = present.ToList();
        // With a:2 and b:5 loaded and only a:3 present, the result is a:3, b:5.
        var absent = levels.Where(l => !all.Exists(p => p.Key == l.Key)).Select(l => ((string?)l.Key, l.Value));
        return [.. all.Concat(absent).Select(ToJson)];

        static JsonNode ToJson((string? Key, int Level) one) =>
            new JsonObject { [SaveKeys.Key] = one.Key, [SaveKeys.Level] = one.Level };
    }
}
