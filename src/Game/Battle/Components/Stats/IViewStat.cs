using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>An authored stat that screens show, by the name and icon of a unit property.</summary>
public interface IViewStat
{
    UnitPropertyKey Property { get; }

    /// <summary>Null for a property that nothing is known of.</summary>
    AddressableSprite? GetIcon(UnitPropertiesConfig properties) => properties.GetProperty(Property)?.Icon;

    string? GetLocalizationKey(UnitPropertiesConfig properties) => properties.GetProperty(Property)?.NameKey;

    string GetValue();

    protected static string Format(float value) => AmountUtils.ToPrettyString(value, false, "{0:0.##}{1}", false);
}
