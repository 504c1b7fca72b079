using Vendral.GameCore.Core;

namespace Vendral.Game.Arena;

/// <summary>What the leagues look like, and what opponents are called.</summary>
public sealed class ArenaViewConfig : BaseConfig
{
    readonly ArenaLeagueViewConfig[] leagues = [];
    readonly AddressableSprite pointsIcon = new("");

    public AddressableSprite PointsIcon => pointsIcon.TransientInstance;
    public IReadOnlyList<string> Nicknames { get; init; } = [];

    /// <summary>That of the last league for one that has none.</summary>
    public ArenaLeagueViewConfig GetLeagueViewConfiguration(int league) =>
        Array.Find(leagues, l => l.League == league) ?? leagues[^1];
}

public sealed class ArenaLeagueViewConfig
{
    readonly AddressableSprite iconSprite = new("");

    public int League { get; init; }
    public AddressableSprite IconSprite => iconSprite.TransientInstance;
}
