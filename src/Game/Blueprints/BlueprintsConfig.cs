using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Blueprints;

/// <summary>All units and obstacles.</summary>
public sealed class BlueprintsConfig : BaseConfig, ILoaded
{
    Dictionary<string, UnitBlueprintData> unitsDict = [];

    public IReadOnlyList<UnitBlueprintData> UnitBlueprints { get; init; } = [];
    public IReadOnlyList<ObstacleBlueprintData> ObstacleBlueprints { get; init; } = [];

    /// <summary>Both sides' castle is the first one of class Castle.</summary>
    public IReadOnlyList<UnitBlueprintData> DefaultUnits { get; init; } = [];

    /// <summary>Those that players meet or collect. Others are only summoned or stand on castles.</summary>
    public IEnumerable<UnitBlueprintData> InGameUnits => UnitBlueprints.Where(u => u.InGame);
    public IReadOnlyDictionary<string, UnitBlueprintData> UnitsDict => unitsDict;
    public IReadOnlyList<ObstacleBlueprintData> Obstacles => ObstacleBlueprints;

    public UnitBlueprintData? GetUnitBlueprintDataById(string id) => unitsDict.GetValueOrDefault(id);

    /// <summary>What players read and see of a unit; all of it empty when there is none.</summary>
    public Description GetUnitDescriptionById(string id, out UnitBlueprintData? unitBlueprint)
    {
        unitBlueprint = GetUnitBlueprintDataById(id);
        return unitBlueprint?.GetComponent<DescriptionComponent>()?.Description(unitBlueprint.CreateOverrides())
            ?? default;
    }

    /// <summary>Of two units with one id the first counts, so that the check can tell whose it is.</summary>
    void ILoaded.Loaded() => unitsDict = InGameUnits.DistinctBy(u => u.Id).ToDictionary(u => u.Id);
}
