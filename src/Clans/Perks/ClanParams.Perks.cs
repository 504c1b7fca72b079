/*
 * Gives the clan's parameters and configuration their perk settings, with default objects unless
 * others are set.
 */
using Vendral.Clans.Perks;

namespace Vendral.Clans.Core;

public sealed partial class ClanParams
{
    public PerksStorageConfig Perks { get; init; } = new();
}

public sealed partial class ClansConfiguration
{
    public PerksConfig PerksConfig { get; init; } = new();
}
