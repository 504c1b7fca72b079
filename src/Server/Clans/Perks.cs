using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>The wins of a clan's members give it points, for which its moderators raise its perks. Level n costs n.</summary>
sealed class Perks : ClanSubject
{
    /// <summary>How often the wins of the figures are counted.</summary>
    const int CountPause = 3 * Hour;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan/get-perks"] = TellPoints,
            ["clan/clan/spend-perk"] = Spend,
            ["clan/clan/reset-perks"] = Reset,
            ["clan/clan-user/perk-list"] = TellOfPlayers,
        };

    PerkRules Terms => Rules.Perks ?? throw new RefusedException(Refusal.NotAllowed, "Clans have no perks here.");

    public JsonArray Tell(long clan) =>
        Rules.Perks == null
            ? []
            : [.. LevelsOf(clan).Index().Where(perk => perk.Item > 0).Select(perk => Record(perk.Index, perk.Item))];

    public void CountWins(long clan, long winner, long wins, long time)
    {
        var all = Store.Number("update clans set wins = wins + $2 where id = $1 returning wins", clan, wins);
        if (Rules.Perks is { WinsForPoint: var price } && all / price > (all - wins) / price)
            Of<Feed>()
                .Post(new(clan, ItemType.PerkPoint, winner, time) { Info = new() { ["points"] = PointsOf(clan) } });
    }

    public override IEnumerable<Happening> Happenings(Interval interval)
    {
        return Rules.Perks == null ? [] : interval.Acts(CountPause, Count, delay: 20 * Minute);

        void Count(long figure, long time)
        {
            CountWins(
                interval.Clan,
                figure,
                interval.Figures.Sum(id => Troupe.Wins(id, time - CountPause, time)),
                time
            );
            if (interval.Leader is not { } leader)
                return;
            var levels = LevelsOf(interval.Clan);
            TryRaise(new(leader, interval.Clan), Array.IndexOf(levels, levels.Min()), time);
        }
    }

    JsonObject TellPoints(Query query)
    {
        var clan = ByPlayer(query).AtLeast(Role.Member).Clan;
        return new()
        {
            ["available_perks"] = PointsOf(clan),
            ["spheres_count"] = WinsOf(clan) % Terms.WinsForPoint,
            ["spheres_for_perk"] = Terms.WinsForPoint,
            ["max_level"] = Terms.MaxLevel,
        };
    }

    JsonObject Spend(Query query)
    {
        var moderator = ByPlayer(query, "player_id", "player_id", "perk_id").AtLeast(Role.Moderator);
        return TryRaise(moderator, query.Number("perk_id"), Now)
            ? new() { ["perks"] = Tell(moderator.Clan) }
            : throw new RefusedException(Refusal.NotAllowed, "That perk cannot be raised now.");
    }

    JsonObject Reset(Query query)
    {
        Store.Write("delete from clan_perks where clan = $1", ByPlayer(query).AtLeast(Role.Moderator).Clan);
        return Yes();
    }

    JsonObject TellOfPlayers(Query query)
    {
        var players = query
            .Ids("player_ids")
            .Select(Of<Membership>().Find)
            .Select(player => new JsonObject
            {
                ["player_id"] = TextOf(player.Id),
                ["perks"] = player.IsMember ? Tell(player.Clan) : [],
            });
        return new() { ["players"] = new JsonArray([.. players]) };
    }

    bool TryRaise(Caller by, long perk, long time)
    {
        if (perk < 0 || perk >= Terms.Count)
            return false;
        var level = LevelsOf(by.Clan)[perk] + 1;
        if (level > Terms.MaxLevel || level > PointsOf(by.Clan))
            return false;
        Store.Write("insert or replace into clan_perks values ($1, $2, $3)", by.Clan, perk, level);
        Of<Feed>().Post(new(by.Clan, ItemType.PerkRaised, by.Id, time) { Info = Record(perk, level) });
        return true;
    }

    /// <summary>By the perk's id.</summary>
    int[] LevelsOf(long clan)
    {
        var raised = Store
            .Read("select perk, level from clan_perks where clan = $1", row => (row.GetInt32(0), row.GetInt32(1)), clan)
            .ToDictionary();
        return [.. Enumerable.Range(0, Terms.Count).Select(perk => raised.GetValueOrDefault(perk))];
    }

    long PointsOf(long clan) =>
        WinsOf(clan) / Terms.WinsForPoint - LevelsOf(clan).Sum(level => level * (level + 1) / 2);

    long WinsOf(long clan) => Store.Number("select wins from clans where id = $1", clan);

    static JsonObject Record(long perk, int level) => new() { ["perk_id"] = perk, ["level"] = level };
}
