using System.Globalization;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Meta.Perks;

/// <summary>The location that a condition names.</summary>
sealed class WantedLocation
{
    readonly int? number;

    public WantedLocation(object task, string id)
    {
        if (id.Length == 0)
            DebugUtils.Error(task.GetType().Name, "locationId is null");
        (Id, number) = (id, NumberOf(id));
    }

    public string Id { get; }

    public bool Is(string id) => id == Id || number != null && NumberOf(id) == number;

    /// <summary>Locations whose ids are numbers follow each other.</summary>
    public bool IsReachedAt(string id) => id == Id || NumberOf(id) >= number;

    static int? NumberOf(string id) => int.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : null;
}

/// <summary>A property of the castle that a reward raises by a percentage.</summary>
sealed class RaisedProperty(UnitPropertyKey key, float percent)
{
    bool? canRise;

    /// <summary>Writes it down unless as much stands there: the percentages of levels are totals.</summary>
    public bool TryRecord(ref Dictionary<UnitPropertyKey, float>? values)
    {
        if (!(canRise ??= CanRise()) || values?.TryGetValue(key, out var held) == true && held >= percent)
            return false;
        (values ??= [])[key] = percent;
        return true;
    }

    bool CanRise()
    {
        var config = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        if (config.UnitProperties.Any(view => key == view.Id))
            return DI.Need<MetaUpgradeManager>().State.PropertiesInfo.HasProperty(key);
        DebugUtils.Error(nameof(RaisedProperty), "key upgrade - not found");
        return false;
    }
}
