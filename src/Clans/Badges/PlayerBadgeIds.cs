namespace Vendral.Clans.Badges;

/// <summary>
/// The badges that the program counts for. Whoever does the deed reports it, in a game without that badge for nothing:
/// <c>core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.EventsEnter)</c>
/// </summary>
public static class PlayerBadgeIds
{
    public const string LifeTime = "player_life_time";
    public const string TotalMessages = "player_total_messages";
    public const string BecameModerator = "player_became_moderator";
    public const string ClanCreated = "player_clan_created";
    public const string Subscription = "player_subscription_badge";

    /// <summary>The player has asked for cards, and has given one.</summary>
    public const string ResourceRequest = "player_warehouse_resource_request";
    public const string ResourceRequestAnswer = "player_warehouse_resource_request_answer";

    /// <summary>He has taken a reward of a clan battle, and that for the first place within his clan.</summary>
    public const string EventsEnter = "player_events_enter";
    public const string EventsTop1 = "player_events_top_1";

    /// <summary>By the wins that he has brought his clan.</summary>
    public const string PerksXpGain = "player_perks_xp_gain";

    public const string ArenaTopLeague = "arena_top_league";

    public static string ArenaSeason(int season) => $"arena_season_{season}";
}
