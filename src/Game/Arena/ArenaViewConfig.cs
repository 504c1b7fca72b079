using Vendral.GameCore.Core;
using Vendral.GameCore.Features.PVPArena;

namespace Vendral.Game.Arena;

/// <summary>What leagues and seasons look like, and what opponents are called.</summary>
public sealed class ArenaViewConfig : BaseConfig, IPVPArenaViewConfiguration
{
    readonly ArenaLeagueViewConfig[] leagues = [];
    readonly ArenaSeasonViewConfig[] seasons = [];
    readonly AddressableSprite pointsIcon = new("");
    readonly AddressableSprite battleIcon = new("");
    readonly AddressableSprite arrowIcon = new("");
    readonly AddressableSprite cardBackgroundIcon = new("");
    readonly AddressableSprite cardLockIcon = new("");

    public IEnumerable<IPVPArenaLeagueViewConfiguration> LeagueViewConfigurations => leagues;
    public IEnumerable<IPVPArenaSeasonViewConfiguration> SeasonViewConfigurations => seasons;
    public AddressableSprite PointsIcon => pointsIcon.TransientInstance;
    public AddressableSprite BattleIcon => battleIcon.TransientInstance;
    public AddressableSprite ArrowIcon => arrowIcon.TransientInstance;
    public AddressableSprite CardBackgroundIcon => cardBackgroundIcon.TransientInstance;
    public AddressableSprite CardLockIcon => cardLockIcon.TransientInstance;
    public IReadOnlyList<string> Nicknames { get; init; } = [];

    /// <summary>That of the last league for one that has none.</summary>
    public IPVPArenaLeagueViewConfiguration GetLeagueViewConfiguration(int league) =>
        Array.Find(leagues, l => l.League == league) ?? leagues[^1];

    public IPVPArenaSeasonViewConfiguration? GetSeasonViewConfiguration(string season) =>
        Array.Find(seasons, s => s.Season == season);
}

public sealed class ArenaLeagueViewConfig : IPVPArenaLeagueViewConfiguration
{
    readonly AddressableSprite iconSprite = new("");
    readonly AddressableSprite rewardSprite = new("art/icons#chest_2");
    readonly AddressableSprite leagueRiseRewardSprite = new("art/icons#gift");

    public int League { get; init; }
    public AddressableSprite IconSprite => iconSprite.TransientInstance;
    public AddressableSprite RewardSprite => rewardSprite.TransientInstance;
    public AddressableSprite LeagueRiseRewardSprite => leagueRiseRewardSprite.TransientInstance;

    /// <summary>Pictures of what opens to a player in this league; no league of this game opens anything.</summary>
    public AddressableSprite[] LeagueUnlockingRewardsSprites { get; init; } = [];
    public Colour BgColor { get; init; }
    public Colour MainColor { get; init; }
}

public sealed class ArenaSeasonViewConfig : IPVPArenaSeasonViewConfiguration
{
    readonly AddressableSprite sprite = new("");

    public string Season { get; init; } = "";
    public AddressableSprite Sprite => sprite.TransientInstance;
}
