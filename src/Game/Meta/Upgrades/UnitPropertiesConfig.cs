using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>What the properties of units are called and look like, what they change, and how they are grouped.</summary>
public sealed class UnitPropertiesConfig : BaseConfig, ILoaded
{
    Dictionary<UnitPropertyKey, UnitPropertyView> properties = [];
    Dictionary<UnitPropertyCategoryKey, UnitPropertyCategory> categories = [];

    public IReadOnlyList<UnitPropertyView> UnitProperties { get; init; } = [];
    public IReadOnlyList<UnitPropertyCategory> PropCategories { get; init; } = [];

    /// <summary>What upgrades for good, upgrades inside a battle and further groups are paid in.</summary>
    public CurrencyType MetaPropCurrency { get; init; } = CurrencyType.Soft;
    public CurrencyType BattlePropCurrency { get; init; } = CurrencyType.Battle;
    public CurrencyType CategoryCurrency { get; init; } = CurrencyType.Soft;

    public UnitPropertyView? GetProperty(UnitPropertyKey key) =>
        Find(properties, key, "Свойства с указанным ключом не существует: {0}");

    public UnitPropertyCategory? GetCategory(UnitPropertyCategoryKey key) =>
        Find(categories, key, "Категории с указанным ключом не существует: {0}");

    void ILoaded.Loaded()
    {
        properties = UnitProperties.ToDictionary(p => new UnitPropertyKey(p.Id));
        categories = PropCategories.ToDictionary(c => new UnitPropertyCategoryKey(c.Id));
    }

    static T? Find<TKey, T>(Dictionary<TKey, T> all, TKey key, string otherwise)
        where TKey : BaseKey
        where T : class
    {
        if (!all.TryGetValue(key, out var found))
            DebugUtils.Error(nameof(UnitPropertiesConfig), string.Format(otherwise, key));
        return found;
    }
}

/// <summary>Whom an upgrade is shown on.</summary>
public enum UpgradeEffectType
{
    None = 0,
    AttachedUnit = 1,
    Castle = 2,
    UpgradeTarget = 3,
    SkillEffect = 4,
}

/// <summary>One property; its id is the property's key.</summary>
public sealed class UnitPropertyView : ScriptableEntity
{
    readonly LocalizeKey nameKey = new();
    readonly LocalizeKey descriptionKey = new();
    readonly AddressableSprite icon = new("");

    public FormatType FormatType { get; init; }
    public UpgradeEffectType UpgradeEffect { get; init; }

    /// <summary>What its value changes on a unit; nothing where others read the value.</summary>
    public IReadOnlyList<UpgradeEntityData> Upgrades { get; init; } = [];
    public OpenActionEntityData OpenActions { get; init; } = new();

    public string NameKey => nameKey.Or(Title);
    public string DescriptionKey => descriptionKey;
    public AddressableSprite Icon => icon.TransientInstance;
}

/// <summary>Properties that open group by group; its id is the category's key.</summary>
public sealed class UnitPropertyCategory : ScriptableEntity
{
    readonly LocalizeKey nameKey = new();

    /// <summary>The last group that is open from the beginning.</summary>
    public int StartLevel { get; init; }
    public IReadOnlyList<UnitPropertyGroup> Groups { get; init; } = [];
    public string Name => nameKey.Or(Title);
}

public sealed class UnitPropertyGroup : ScriptableEntity
{
    readonly LocalizeKey nameKey = new();
    readonly LocalizeKey descriptionKey = new();

    /// <summary>
    /// What it brings at once, in a line that takes the first values of its properties; without one the number of them
    /// has to tempt the player.
    /// </summary>
    public LocalizeKey? PromiseKey { get; init; }
    public UpgradeEffectType UpgradeEffect { get; init; }
    public IReadOnlyList<UnitPropertyKey> Properties { get; init; } = [];

    public string Name => nameKey.Or(Title);
    public string Description => descriptionKey;
}

static class NameExtensions
{
    /// <summary>Things without a name in the texts show their title.</summary>
    public static string Or(this LocalizeKey key, string title) => string.IsNullOrEmpty(key) ? title : key;
}
