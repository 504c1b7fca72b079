using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Perks;

public sealed class PerksStorageConfig
{
    /// <summary>Seconds after which the server is asked anew.</summary>
    public long ValidateInterval { get; init; }

    /// <summary>In crystals.</summary>
    public double PerksResetCost { get; init; }

    /// <summary>For one point, until the server has told.</summary>
    public long DefaultMaxSpheres { get; init; }
}

/// <summary>The pictures of the perks.</summary>
public sealed class PerksConfig
{
    /// <summary>By their ids.</summary>
    public PredefinedIconsContainer PerkIcons { get; init; } = new();
    public SpritePack SpherePack { get; init; } = new();
    public SpritePack PointPack { get; init; } = new();
}
