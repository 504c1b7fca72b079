/*
 * Turns the server's JSON into ServerPlayer objects and builds the "game data" object that is sent
 * back with the local player. Reading runs from CreateServerPlayer through UpdatePlayer to two
 * overridable steps: first the fields the server itself knows, then the nested "data" member.
 * GenerateGameData is the writing side and uses the same keys, so a key changed here changes both
 * directions. A derived class supplies the instance and may extend each step.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>
/// Reads the server's players, and writes the "game data" that the server keeps for each without looking into it. A game
/// that has more to tell of its players adds it here.
/// </summary>
public abstract class PlayersManager
{
    const string WeeklyScoreKey = "core_weekly_score";
    const string WeeklySpheresKey = "core_weekly_spheres";
    const string SubscriptionKey = "subscription_id";
    const string ClanJoinTokenKey = "clan_join_token";
    const string ActiveBadgeKey = "active_badge";
    const string BadgeListKey = "badge_list";

    /// <summary>
    /// With null data the fresh instance comes back unfilled, never null.
    /// </summary>
    public ServerPlayer CreateServerPlayer(JsonNode? data)
    {
        var player = CreateInstance();
        UpdatePlayer(player, data);
        return player;
    }

    public void UpdatePlayer(IPlayer player, JsonNode? data)
    {
        // Null data or a player of another type is passed over silently, and the player keeps what
        // he had.
        if (data == null || !CanUpdatePlayer(player) || player is not ServerPlayer known)
            return;
        UpdateDataInServerPlayer(known, data);
        UpdateGameDataInServerPlayer(known, data.Get("data"));
    }

    public virtual bool CanUpdatePlayer(IPlayer? player) => player is ServerPlayer;

    public virtual JsonObject? GenerateGameData(LocalPlayer player)
    {
        var data = new JsonObject { [WeeklyScoreKey] = player.WeeklyScore, [WeeklySpheresKey] = player.WeeklySpheres };
        // The next three members are written only when the player has them;
        // UpdateGameDataInServerPlayer must therefore cope with their absence.
        if (player.HasSubscription)
            data[SubscriptionKey] = player.SubscriptionId;
        if (player.ClanJoinToken.Length > 0)
            data[ClanJoinTokenKey] = player.ClanJoinToken;
        if (player.ActiveBadge != null)
            data[ActiveBadgeKey] = player.ActiveBadge.ToJson();
        data[BadgeListKey] = BadgeList.ToJson(player.UnlockedBadges);
        return data;
    }

    protected abstract ServerPlayer CreateInstance();

    protected virtual void UpdateDataInServerPlayer(ServerPlayer player, JsonNode data) => player.Read(data);

    protected virtual void UpdateGameDataInServerPlayer(ServerPlayer player, JsonNode? gameData)
    {
        // The present value is the fallback, so an answer without the key leaves a weekly score of
        // 40 at 40.
        player.WeeklyScore = gameData.Double(WeeklyScoreKey, player.WeeklyScore);
        player.WeeklySpheres = gameData.Long(WeeklySpheresKey, player.WeeklySpheres);
        // a player without them sends neither
        if (gameData != null)
            (player.SubscriptionId, player.ClanJoinToken) = (
                gameData.Text(SubscriptionKey),
                gameData.Text(ClanJoinTokenKey)
            );
        player.ActiveBadge = new(gameData.Get(ActiveBadgeKey));
        player.UnlockedBadges = BadgeList.Read(gameData.Get(BadgeListKey));
    }
}

/// <summary>A player's badges as one object, with their ids as the names.</summary>
static class BadgeList
{
    /// <summary>
    /// An object holds one value per name, so of badges with the same id only the first is written.
    /// </summary>
    public static JsonObject ToJson(IEnumerable<PlayerBadge> badges) =>
        new(badges.DistinctBy(b => b.Id).Select(b => KeyValuePair.Create(b.Id, (JsonNode?)b.ToJson())));

    /// <summary>
    /// Anything but an object reads as an empty list, and a badge whose value is null gets an empty
    /// object.
    /// </summary>
    public static List<PlayerBadge> Read(JsonNode? json) =>
        [.. (json as JsonObject ?? []).Select(b => new PlayerBadge(b.Key, b.Value ?? new JsonObject()))];
}
