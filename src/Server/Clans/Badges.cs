using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>Those that players have earned in their games and show to the clan, and those that the server gives to a clan.</summary>
sealed class Badges : ClanSubject
{
    const int LongestId = 64;

    /// <summary>For members, first places in clan battles, and gifts.</summary>
    static readonly (string Id, int[] Levels)[] ofClans =
    [
        ("clan_full_house", [10, 18, 25]),
        ("clan_encore", [1, 5, 20]),
        ("clan_props", [20, 200, 1000]),
    ];

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["clan/clan-user/send-badge"] = Send };

    public JsonArray Tell(long clan) =>
        [
            .. Store.Read(
                "select badge, level from clan_badges where clan = $1",
                r => Record(r.GetString(0), r.GetInt64(1)),
                clan
            ),
        ];

    /// <summary>After one of the clan's counts has risen. What it has earned it keeps.</summary>
    public void Review(long clan, long time)
    {
        var (counts, admin) = Store
            .Read(
                "select size, victories, gifts, player from clans cross join members on clan = id where id = $1 and role = 3",
                row => (new[] { row.GetInt64(0), row.GetInt64(1), row.GetInt64(2) }, row.GetInt64(3)),
                clan
            )
            .Single();
        foreach (var ((id, levels), count) in ofClans.Zip(counts))
            if (levels.Count(least => least <= count) is > 0 and var level)
                Raise("clan_badges", clan, id, level, new(clan, ItemType.ClanBadge, admin, time));
    }

    JsonObject Send(Query query)
    {
        var sender = ByPlayer(query).AtLeast(Role.Member);
        var (id, level) = (query.Typed("badge_id", 0, int.MaxValue), query.Amount("level"));
        if (level < 1 || id.Length is 0 or > LongestId)
            throw new RefusedException(Refusal.BadBadge, "There is no such badge.");
        Raise("player_badges", sender.Id, id, level, new(sender.Clan, ItemType.PlayerBadge, sender.Id, Now));
        return Yes();
    }

    /// <summary>The chat hears only of a level that is higher than any before.</summary>
    void Raise(string table, long owner, string id, long level, FeedItem news)
    {
        var raise = $"insert into {table} values ($1, $2, $3) on conflict do update set level = $3 where level < $3";
        if (Store.Write(raise, owner, id, level) > 0)
            Of<Feed>().Post(news with { Info = Record(id, level) });
    }

    static JsonObject Record(string id, long level) => new() { ["badge_id"] = id, ["level"] = level };
}
