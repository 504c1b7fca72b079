using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// The castle's properties that can be raised further in this battle. What is upgraded for good meanwhile counts at
/// once.
/// </summary>
public sealed class BattlePropertiesInfo : IDisposable
{
    readonly UnitPropertiesConfig propertiesConfig;
    readonly Dictionary<UnitPropertyKey, BattleUpgradeProperty> properties = [];
    readonly List<UnitPropertyKey> openedProperties = [];
    readonly CompositeDisposable disposable = [];

    public BattlePropertiesInfo(MetaPropertiesInfo metaInfo, UnitPropertiesConfig propertiesConfig)
    {
        this.propertiesConfig = propertiesConfig;
        foreach (var (key, property) in metaInfo.Properties)
        {
            disposable.Add(property.OnUpgrade.Subscribe(_ => UpdateProperty(key, property)));
            if (!metaInfo.IsOpened(key))
                continue;
            properties[key] = Create(key, property);
            openedProperties.Add(key);
        }
    }

    public IReadOnlyDictionary<UnitPropertyKey, BattleUpgradeProperty> Properties => properties;
    public IReadOnlyList<UnitPropertyKey> OpenedProperties => openedProperties;

    public bool HasProperty(UnitPropertyKey key) => properties.ContainsKey(key);

    public BattleUpgradeProperty? GetProperty(UnitPropertyKey key) => properties.GetValueOrDefault(key);

    /// <summary>0 when the battle has no such property.</summary>
    public float GetValue(UnitPropertyKey key) => GetProperty(key)?.CurrentLevel?.Value ?? 0;

    public void Dispose() => disposable.Dispose();

    void UpdateProperty(UnitPropertyKey key, MetaUpgradeProperty property)
    {
        if (!properties.TryGetValue(key, out var known))
            properties[key] = known = Create(key, property);
        // tells whoever shows it
        known.Upgrade(0);
    }

    BattleUpgradeProperty Create(UnitPropertyKey key, MetaUpgradeProperty property) =>
        new(property, propertiesConfig.BattlePropCurrency, propertiesConfig.GetProperty(key)?.FormatType, 0);
}
