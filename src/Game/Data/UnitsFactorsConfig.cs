using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Data;

public enum RaceType
{
    None = -1,
    Obstacle = 0,
    Human = 1,
    Rogue = 2,
    Orc = 3,
    Undead = 4,
}

/// <summary>What the almanac tells about each enemy.</summary>
public sealed class UnitsFactorsConfig : BaseConfig
{
    public IReadOnlyList<UnitFactors> FactorUnits { get; init; } = [];

    /// <summary>For one who is not told of, since a server sent him, stands the first of his class.</summary>
    public static UnitFactors Of(string viewId)
    {
        var all = DI.Need<IConfigsProvider>().GetConfig<UnitsFactorsConfig>().Needed().FactorUnits;
        var skin = DI.Need<MapsDataConfig>()
            .Locations.SelectMany(act => act.Skins)
            .FirstOrDefault(s => s.ViewId == viewId);
        return all.FirstOrDefault(unit => unit.ViewId == CardKeys.NameOf(viewId))
            ?? all.FirstOrDefault(unit => unit.Type == skin?.Type)
            ?? new() { RaceType = RaceType.None };
    }
}

public sealed class UnitFactors
{
    public ClassType Type { get; init; }
    public RaceType RaceType { get; init; }

    /// <summary>The enemy's look.</summary>
    public string ViewId { get; init; } = "";
    public IReadOnlyList<FactorData> Factors { get; init; } = [];
}

/// <summary>A strength or weakness, shown with the icon of a property.</summary>
public sealed class FactorData
{
    public UnitPropertyKey Key { get; init; } = new();
    public float Value { get; init; }
    public LocalizeKey TitleKey { get; init; } = new();
    public LocalizeKey DescriptionKey { get; init; } = new();
}
