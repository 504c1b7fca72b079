using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>What no feature has a switch for. All of it is off as shipped.</summary>
public sealed class ExtrasConfig : BaseConfig
{
    /// <summary>Cards whose figure comes back after it fell.</summary>
    public IReadOnlyList<UnitBlueprintData> ReturningHeroes { get; init; } = [];

    /// <summary>Seconds after which a placed tower rises a level; 0 for never.</summary>
    public float TowerLevelTime { get; init; }

    /// <summary>Battles between two advertisements that nobody asked for; 0 for none.</summary>
    public int InterstitialEvery { get; init; }
}
