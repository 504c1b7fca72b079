using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Data;

/// <summary>How the places of the storyline look, by the ids that its waves name.</summary>
public sealed class LocationsViewConfig : BaseConfig
{
    public IReadOnlyList<LocationView> Locations { get; init; } = [];

    public static LocationView Get(string id) =>
        DI.Need<IConfigsProvider>().GetConfig<LocationsViewConfig>().Needed().Find(id);

    /// <summary>The first place stands in for one that only a newer version of the game has.</summary>
    public LocationView Find(string id) => Locations.FirstOrDefault(view => view.Id == id) ?? Locations[0];
}

[Kind]
public sealed class LocationView : ScriptableEntity
{
    public LocalizeKey NameKey { get; init; } = new();

    /// <summary>The kind of ground, which also tells how obstacles look.</summary>
    public LocationType Type { get; init; }

    /// <summary>The template of its scenery and lanes.</summary>
    public string Asset { get; init; } = "";
}
