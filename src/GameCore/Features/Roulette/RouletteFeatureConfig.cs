using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Roulette;

public sealed class RouletteFeatureConfig : FeatureConfig
{
    public const string ShippedParams = "roulette_defaults.json";

    public string ParamsFileName { get; init; } = ShippedParams;
    public RouletteViewConfig RouletteViewConfig { get; init; } = new();

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<RouletteConfig>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new RouletteFeature(this);
}

/// <summary>The looks of the rarities. One that a server has made up looks like the first.</summary>
public sealed class RouletteViewConfig
{
    public IReadOnlyList<BorderView> Borders { get; init; } = [];
    public IReadOnlyList<ChestView> ChestsView { get; init; } = [];

    public BorderView BorderOf(int rarity) => Borders.FirstOrDefault(view => view.Rarity == rarity) ?? Borders[0];

    public AddressableSprite ChestOf(int rarity) =>
        (ChestsView.FirstOrDefault(view => view.Rarity == rarity) ?? ChestsView[0]).Chest;
}

public sealed class BorderView
{
    public int Rarity { get; init; }

    /// <summary>The style of a cell's frame.</summary>
    public string Border { get; init; } = "";
    public LocalizeKey NameKey { get; init; } = new();

    /// <summary>Its rewards are also shown over the strip.</summary>
    public bool IsTop { get; init; }
}

public sealed class ChestView
{
    public int Rarity { get; init; }
    public AddressableSprite Chest { get; init; } = new("");
}
