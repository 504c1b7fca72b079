/*
 * Answers the game's questions about a clan's people, and takes in a member's score and push
 * setting. Tell reads a clan's rows from members, applicants among them, and adds to each what the
 * current battle knows of him; View and TellApplicants pick from its list. TellNews gathers the
 * counts for the main screen from the feed, the donations, the perks and the battle. UpdateScore
 * compares the reported totals with the stored ones, stores the new ones and hands the differences
 * on to the tops, the battle and the perks.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>What is told of those who are in a clan or ask to be, and what they tell of themselves.</summary>
sealed class Members : ClanSubject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan-user/view"] = View,
            ["clan/clan/incoming-players"] = TellApplicants,
            ["clan/clan-user/main-info"] = TellNews,
            ["clan/clan-user/update-score"] = UpdateScore,
            ["clan/clan-user/accept-pushes"] = AcceptPushes,
        };

    /// <summary>With the applicants; the best first.</summary>
    public List<(long Id, Role Role, JsonObject Record)> Tell(long clan)
    {
        var battle = Contest.At(Now, clan);
        // Whoever has left the battle is dropped here, so below he looks like one who never
        // entered: battle_id -1 and battle_score 0.
        var entrants = Of<ClanBattles>().Entrants(battle).Where(e => !e.HasLeft).ToDictionary(e => e.Id, e => e.Wins);
        // Equal scores are ordered by player id, which keeps the list the same from call to call.
        return Store.Read(
            """
            select player, role, is_figure, online, joined, score, pushes, given, asked from members
            where clan = $1 order by score desc, player
            """,
            row =>
            {
                // For a figure the later of the stored time and Troupe.LastSeen counts as last
                // online, for a player the stored one alone. The given donations go out under two
                // names from one column.
                var (id, role) = (row.GetInt64(0), row.GetInt32(1));
                var record = new JsonObject
                {
                    ["player_id"] = TextOf(id),
                    ["clan_id"] = clan,
                    ["role"] = role,
                    ["last_online_date"] = Math.Max(row.GetInt64(3), row.GetBoolean(2) ? Troupe.LastSeen(id, Now) : 0),
                    ["date_clan_join"] = row.GetInt64(4),
                    ["score"] = row.GetInt64(5),
                    ["accept_pushes"] = row.GetInt64(6),
                    ["donation_count"] = row.GetInt64(7),
                    ["donations_given"] = row.GetInt64(7),
                    ["donations_requested"] = row.GetInt64(8),
                    ["battle_id"] = entrants.ContainsKey(id) ? battle.Id : -1,
                    ["battle_start_score"] = 0,
                    ["battle_score"] = entrants.GetValueOrDefault(id),
                };
                return (id, (Role)role, record);
            },
            clan
        );
    }

    JsonObject View(Query query)
    {
        // Asking about himself, the caller goes through ByPlayer; for anybody else the key text is
        // checked with the other's id first, and the row is merely looked up.
        var isOwn = query["player_id"] == query["cur_player_id"];
        if (!isOwn)
            query.CheckKeyTextFirst(query["player_id"]);
        var who = isOwn ? ByPlayer(query) : Of<Membership>().Find(query.Player("player_id"));
        // An applicant is no stranger either, so he too is told as InClan. Single holds because
        // Tell lists applicants along with members.
        if (who.Role != Role.Stranger)
            return new()
            {
                ["state"] = (int)Standing.InClan,
                ["clan_user"] = Tell(who.Clan).Single(m => m.Id == who.Id).Record,
            };
        // Remove keeps one row per player here, for the last clan he had, and its state is a
        // number of Standing. Without a row, or without the clan's own row to join, the answer is
        // NoClan. kicked_by is 0 where nobody sent him away.
        return Store
            .Read(
                "select state, title, kicked_by, icon from former_members cross join clans on id = clan where player = $1",
                row => new JsonObject
                {
                    ["state"] = row.GetInt64(0),
                    ["clan_title"] = row.GetString(1),
                    ["kicked_by"] = TextOf(row.GetInt64(2)),
                    ["clan_icon"] = JsonNode.Parse(row.GetString(3)),
                },
                who.Id
            )
            .SingleOrDefault(new JsonObject { ["state"] = (int)Standing.NoClan });
    }

    JsonObject TellApplicants(Query query)
    {
        // The caller must belong to the very clan he names, and be a moderator or higher.
        var caller = BySecret(query, "admin_id", "clan_id", "admin_id")
            .In(query.Number("clan_id"))
            .AtLeast(Role.Moderator);
        var incoming = new JsonObject();
        // Keyed by player id as text; with nobody waiting the object is sent empty, not left out.
        foreach (var (id, _, record) in Tell(caller.Clan).Where(member => member.Role == Role.Applicant))
            incoming[TextOf(id)] = record;
        return new() { ["incoming"] = incoming };
    }

    /// <summary>Who is no member hears only of the global chat.</summary>
    JsonObject TellNews(Query query)
    {
        var caller = BySecret(query, "player_id", "player_id");
        var news = new JsonObject
        {
            ["last_entry"] = 0,
            ["unread"] = 0,
            ["unread_chat_count"] = Of<GlobalChat>().Unread(caller, query.Id("last_chat_id")),
        };
        // Stops applicants as well: they have a row in members but do not count as members yet.
        if (!caller.IsMember)
            return news;
        var readTo = Store.Number("select read_to from members where player = $1", caller.Id);
        var battle = Contest.At(Now, caller.Clan);
        news["last_entry"] = readTo;
        // Counts from the mark read_to, which is set to the feed's newest id on joining and again
        // on acceptance, so older talk is not new to a newcomer. The count stops at 999.
        news["unread"] = Of<Feed>().CountNewer(caller.Clan, readTo, caller.Id);
        news["amount_donations"] = Of<Donations>().CountWaiting(caller);
        news["perks"] = Of<Perks>().Tell(caller.Clan);
        news["next_battle_time"] = battle.NextStart;
        news["have_battle"] = Now < battle.BattleEnd && Of<ClanBattles>().HasEntered(caller.Id, battle);
        // The empty object is the whole message: its presence tells the game of the event.
        if (Rules.Versus != null)
            news["events"] = new JsonObject { ["clan_battle"] = new JsonObject() };
        return news;
    }

    /// <summary>The game tells all wins that he ever had, so the first report in a clan only says where to count from.</summary>
    JsonObject UpdateScore(Query query)
    {
        var caller = ByPlayer(query, "player_id", "player_id", "clan_id", "score");
        caller.In(query.Number("clan_id")).AtLeast(Role.Member);
        var (score, wins) = (query.Amount("score"), query.Amount("spheres_count"));
        // Must be read before the update below overwrites the old totals. With 120 and 40 stored,
        // a report of 150 and 43 gives a gain of 30 and 3 new wins. While wins is still null, the
        // reported number stands in for it and the difference is 0.
        var (gain, newWins) = Store
            .Read(
                "select $2 - score, $3 - coalesce(wins, $3) from members where player = $1",
                row => (row.GetInt64(0), row.GetInt64(1)),
                caller.Id,
                score,
                wins
            )
            .Single();
        Store.Write("update members set score = $2, wins = $3 where player = $1", caller.Id, score, wins);
        // A score can also fall, and a negative gain is passed on too; wins count only when they
        // have grown.
        if (gain != 0)
            Of<ClanTops>().CountGain(caller.Clan, gain);
        if (newWins > 0)
        {
            Of<ClanBattles>().CountWins(caller, newWins);
            Of<Perks>().CountWins(caller.Clan, caller.Id, newWins, Now);
        }
        // The clan's score is read last, after the gain has been handed on.
        return new()
        {
            ["score_updated"] = true,
            ["clan_score"] = Store.Number("select score from clans where id = $1", caller.Clan),
        };
    }

    JsonObject AcceptPushes(Query query)
    {
        var caller = ByPlayer(query).AtLeast(Role.Applicant);
        // The pattern both checks the range and names the value, so accept is set once this line
        // is passed. Applicants may choose too, as they already have a row to keep it in.
        if (query.Number("accept") is not (>= 0 and <= 2 and var accept))
            throw new RefusedException(Refusal.Invalid, "accept must be 0, 1 or 2.");
        Store.Write("update members set pushes = $2 where player = $1", caller.Id, accept);
        return Yes("sent_successful");
    }
}
