using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>For two days the wins of a clan's members are counted against those of four rivals.</summary>
sealed class ClanBattles : ClanSubject
{
    const int PersonalPrizes = 3;

    /// <summary>Where the rivals end, from what the clan's figures will win: so the players' own wins decide its place.</summary>
    static readonly int[] leads = [-6, 4, 12, 22];

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan-user/battle-info"] = TellStandings,
            ["clan/clan-user/battle-top-users"] = TellWinners,
            ["clan/clan-user/grab-battle-reward"] = GrabReward,
        };

    /// <summary>A player fights for one clan in a round. The first one to come opens the battle.</summary>
    public void Enter(Caller member)
    {
        var (now, battle) = (Now, Contest.At(Now, member.Clan));
        if (now >= battle.BattleEnd)
            return;
        const string Enter = """
            insert into entrants (player, round, battle, since, is_figure) values ($1, $2, $3, $4, 0)
            on conflict do update set until = null where battle = $3 and until is not null
            """;
        if (Store.Write(Enter, member.Id, battle.Round, battle.Id, now) > 0)
            EnterFigures(member.Clan, now);
    }

    /// <summary>Into the battle that is open. Their wins count from its start, or from when they came.</summary>
    public void EnterFigures(long clan, long time)
    {
        var battle = Contest.At(time, clan);
        if (time < battle.BattleEnd)
            Store.Write(
                """
                insert or ignore into entrants (player, round, battle, since, is_figure)
                select player, $2, $3, max(joined, $4), 1 from members
                where clan = $1 and role > 0 and is_figure and exists (select 1 from entrants where battle = $3)
                """,
                clan,
                battle.Round,
                battle.Id,
                battle.Start
            );
    }

    /// <summary>What he has won stays with the clan.</summary>
    public void Withdraw(long player) =>
        Store.Write(
            "update entrants set until = $2 where player = $1 and round = $3 and until is null",
            player,
            Now,
            Now / Contest.RoundLength
        );

    public void CountWins(Caller member, long wins)
    {
        var battle = Contest.At(Now, member.Clan);
        if (Now < battle.BattleEnd)
            Store.Write(
                "update entrants set wins = wins + $3 where player = $1 and battle = $2",
                member.Id,
                battle.Id,
                wins
            );
    }

    public bool HasEntered(long player, Contest battle) => Entrants(battle).Exists(e => e.Id == player && !e.HasLeft);

    /// <summary>In the order in which the game shows them: by wins, then by the text of their ids.</summary>
    public List<Entrant> Entrants(Contest battle) =>
        [
            .. Store
                .Read(
                    "select player, is_figure, since, min(coalesce(until, $2), $2), wins, until not null from entrants where battle = $1",
                    row =>
                    {
                        var (id, since, until) = (row.GetInt64(0), row.GetInt64(2), row.GetInt64(3));
                        var length = Math.Max(1, until - since);
                        return row.GetBoolean(1)
                            ? new(
                                id,
                                Troupe.Wins(id, since, Math.Min(Now, until)),
                                Troupe.Wins(id, since, until) * (double)Math.Clamp(Now - since, 0, length) / length,
                                row.GetBoolean(5)
                            )
                            : new Entrant(id, row.GetInt64(4), 0, row.GetBoolean(5));
                    },
                    battle.Id,
                    battle.BattleEnd
                )
                .OrderByDescending(entrant => entrant.Wins)
                .ThenBy(entrant => TextOf(entrant.Id), StringComparer.Ordinal),
        ];

    /// <summary>Only the round of the last visit can have a battle whose end is still to be told.</summary>
    public override IEnumerable<Happening> Happenings(Interval interval)
    {
        foreach (var time in interval.Every(Contest.RoundLength, 0))
        {
            var call = new FeedItem(interval.Clan, ItemType.Announcement, 0, time)
            {
                Line = new("battle", time / Contest.RoundLength),
            };
            yield return new(time, () => Of<Feed>().Post(call));
        }
        var last = Contest.At(interval.From, interval.Clan);
        if (interval.Holds(last.BattleEnd))
            yield return new(last.BattleEnd, () => End(last));
    }

    void End(Contest battle)
    {
        if (Winners(battle) is not [var best, ..] winners)
            return;
        var leaders = winners
            .Take(PersonalPrizes)
            .Select(e => new JsonObject { ["player_id"] = TextOf(e.Id), ["score"] = e.Wins });
        Of<Feed>()
            .Post(
                new(battle.Clan, ItemType.BattleLeaders, best.Id, battle.BattleEnd)
                {
                    Info = new() { ["player_top"] = new JsonArray([.. leaders]) },
                }
            );
        var scores = Scores(battle);
        if (scores.Skip(1).Any(rivals => rivals >= scores[0]))
            return;
        Store.Write("update clans set victories = victories + 1 where id = $1", battle.Clan);
        Of<Badges>().Review(battle.Clan, battle.BattleEnd);
    }

    /// <summary>The game puts the older of two equal scores first; that is always the stronger rival's.</summary>
    JsonObject TellStandings(Query query)
    {
        var battle = Asked(query);
        var scores = Scores(battle);
        List<long> ids = scores is [] ? [] : [battle.Clan, .. Of<ClanTops>().RivalsIn(battle)];
        var clans = ids.Select(
            (id, index) =>
                new JsonObject
                {
                    ["id"] = id,
                    ["score"] = scores[index],
                    ["time_upd"] = battle.Start + leads.Length - index,
                }
        );
        return new()
        {
            ["battle"] = new JsonObject
            {
                ["id"] = battle.Id,
                ["start_date"] = scores is [] ? 0 : battle.Start,
                ["end_date"] = scores is [] ? 0 : battle.BattleEnd,
                ["clans"] = new JsonArray([.. clans]),
            },
        };
    }

    JsonObject TellWinners(Query query)
    {
        var battle = Asked(query);
        var records = Of<Members>().Tell(battle.Clan).ToDictionary(member => member.Id, member => member.Record);
        var users = new JsonArray();
        foreach (var winner in Winners(battle))
            if (records.TryGetValue(winner.Id, out var record))
            {
                (record["battle_id"], record["battle_score"]) = (battle.Id, winner.Wins);
                users.Add(record);
            }
        return new() { ["users"] = users };
    }

    /// <summary>Who was told yes is told so again, for his game may not have heard it.</summary>
    JsonObject GrabReward(Query query)
    {
        var member = ByPlayer(query, "player_id", "player_id", "battle_id").AtLeast(Role.Member);
        var battle = Contest.WithId(query.Number("battle_id"));
        var isEarned = Winners(battle).Take(PersonalPrizes).Any(e => e.Id == member.Id) && Now >= battle.BattleEnd;
        const string Grab =
            "update entrants set is_rewarded = 1 where player = $1 and battle = $2 and (is_rewarded or $3)";
        return new() { ["success"] = Store.Write(Grab, member.Id, battle.Id, isEarned) > 0 };
    }

    /// <summary>The clan's own first; none for a battle that nobody has entered.</summary>
    List<long> Scores(Contest battle)
    {
        if (Entrants(battle) is not [_, ..] entrants)
            return [];
        var (steady, length) = (entrants.Sum(entrant => entrant.Steady), battle.BattleEnd - battle.Start);
        var gone = Math.Clamp(Now - battle.Start, 0, length);
        return
        [
            entrants.Sum(entrant => entrant.Wins),
            .. leads.Select(lead => (long)Math.Max(0, steady + (double)lead * gone / length)),
        ];
    }

    List<Entrant> Winners(Contest battle) =>
        Entrants(battle).FindAll(entrant => entrant is { Wins: > 0, HasLeft: false });

    static Contest Asked(Query query)
    {
        query.CheckKeyTextFirst(query["battle_id"]);
        return Contest.WithId(query.Number("battle_id"));
    }
}

/// <param name="Steady">What a figure would have won by now if its wins came evenly; 0 for a player.</param>
sealed record Entrant(long Id, long Wins, double Steady, bool HasLeft);
