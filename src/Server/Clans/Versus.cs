using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>For three days a clan and two rivals fight for the points of a map. Each fight costs energy.</summary>
sealed class Versus : ClanSubject
{
    const int FigurePause = 12 * Hour;

    /// <summary>What a figure does to the boss when it beats him.</summary>
    const int BossScore = 100;

    /// <summary>How many fights each rival wins more than the clan's figures.</summary>
    static readonly int[] leads = [3, 8];

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/battle/start"] = Start,
            ["clan/battle/finish"] = Finish,
            ["clan/battle/buy-energy"] = BuyEnergy,
            ["clan/battle/grab-reward"] = GrabReward,
            ["clan/battle/get-info"] = TellAll,
        };

    VersusRules Terms => Rules.Versus ?? throw new RefusedException(Refusal.NotAllowed, "There is no such event here.");

    /// <summary>
    /// Each figure has its hour. Besides the present round only that of the last visit can still be looked at, each from its
    /// start.
    /// </summary>
    public override IEnumerable<Happening> Happenings(Interval interval)
    {
        var (last, present) = (Contest.At(interval.From, interval.Clan), Contest.At(interval.To, interval.Clan));
        return Rules.Versus == null
            ? []
            : from time in interval.Every(Hour, 30 * Minute, since: last.Start)
            let contest = Contest.At(time, interval.Clan)
            where time < contest.VersusEnd && (contest == last || contest == present)
            select new Happening(time, () => Fight(contest, time));

        void Fight(Contest contest, long time)
        {
            foreach (var figure in interval.Figures.Where(figure => (time + figure * Hour) % FigurePause < Hour))
                CountWin(contest, figure, PointFor(figure, time), BossScore, isFigure: true);
        }
    }

    JsonObject Start(Query query)
    {
        var fighter = Running(Admit(query));
        // the answer to an earlier start may have been lost, or that battle could not begin
        if (query["can_decrease_energy"] == "1" && !fighter.IsFighting)
            fighter =
                EnergyOf(fighter) > 0
                    ? fighter with
                    {
                        EnergyFull = Math.Max(Now, fighter.EnergyFull) + Terms.EnergyTime,
                    }
                    : throw new RefusedException(Refusal.NotAllowed, "He has no energy.");
        return Keep(fighter with { IsFighting = true });
    }

    /// <summary>A fight that outlasts the event wins nothing.</summary>
    JsonObject Finish(Query query)
    {
        var (fighter, point) = (Admit(query), query.Number("point_id"));
        if (!fighter.IsFighting)
            throw new RefusedException(Refusal.NotAllowed, "He has begun no fight.");
        if (point < 0 || point >= Terms.Points.Length)
            throw new RefusedException(Refusal.Invalid, "There is no such point.");
        if (query["result"] == "1" && Now < fighter.Contest.VersusEnd)
            CountWin(
                fighter.Contest,
                fighter.Id,
                (int)point,
                query.Has("score") ? query.Amount("score") : 0,
                isFigure: false
            );
        return Keep(fighter with { IsFighting = false });
    }

    JsonObject BuyEnergy(Query query)
    {
        var fighter = Running(Admit(query));
        return EnergyOf(fighter) < Terms.MaxEnergy && fighter.Buys < Terms.Buys
            ? Keep(fighter with { EnergyFull = 0, Buys = fighter.Buys + 1 })
            : throw new RefusedException(Refusal.NotAllowed, "His energy is full, or he has bought all that he may.");
    }

    /// <summary>Who was told yes is told so again, for his game may not have heard it.</summary>
    JsonObject GrabReward(Query query)
    {
        var fighter = Admit(query);
        var isHis = RewardOf(fighter, WinsIn(fighter.Contest)) != Reward.NotAvailable;
        Keep(fighter with { IsRewarded = isHis });
        return new() { ["successful"] = isHis };
    }

    JsonObject TellAll(Query query)
    {
        var fighter = Admit(query);
        var (contest, wins) = (fighter.Contest, WinsIn(fighter.Contest));
        var clans = RivalWins(contest, wins).Prepend((Id: contest.Clan, Wins: wins)).ToList();
        var stars = clans.ToDictionary(clan => clan.Id, clan => StarsOf(clan.Wins));
        var held = stars.Keys.ToDictionary(clan => clan, clan => HeldBy(clan, stars));
        var totals = stars.ToDictionary(
            clan => clan.Key,
            clan => clan.Value.Sum() + held[clan.Key].Sum(p => Terms.Points[p].Bonus)
        );
        var players = wins.GroupBy(win => win.Player).ToDictionary(own => own.Key, StarsOf);
        players.TryAdd(fighter.Id, StarsOf([]));
        return new()
        {
            ["info"] = new JsonObject
            {
                ["points"] = new JsonObject
                {
                    ["clans_points"] = ById(stars, ListOf),
                    ["clans_total"] = ById(stars, list => list.Sum()),
                },
                ["results"] = new JsonObject
                {
                    ["clans_points"] = ById(stars, ListOf),
                    ["clans_total"] = ById(totals, total => total),
                    ["places"] = ById(totals, total => 1 + totals.Values.Count(other => other > total)),
                    ["player_clan_points"] = ListOf(held[contest.Clan]),
                    ["point_bonus"] = ListOf(Terms.Points.Select(point => point.Bonus)),
                },
                ["energy"] = TellEnergy(fighter),
                ["battle_finished"] = Now < contest.VersusEnd ? 0 : 1,
                ["end_time"] = contest.VersusEnd,
                ["players_points"] = ById(players, ListOf),
                ["players_points_total"] = ById(players, list => list.Sum()),
                ["points_score"] = ListOf(Terms.Points.Select(point => point.Stars)),
                ["boss_id"] = Terms.BossId,
                ["boss_damage"] = ById(clans.ToDictionary(), all => all.Sum(win => win.Damage)),
                ["reward_available"] = (int)RewardOf(fighter, wins),
                ["min_stars"] = Terms.MinStars,
            },
        };
    }

    /// <summary>They keep step with the clan's figures, and gain their lead evenly.</summary>
    IEnumerable<(long Id, List<Wins> Wins)> RivalWins(Contest contest, List<Wins> own)
    {
        var (byFigures, length) = (
            own.Where(win => win.IsFigures).Sum(win => win.Count),
            contest.VersusEnd - contest.Start
        );
        var gone = Math.Min(Now - contest.Start, length);
        // the middle two of the clan battle's rivals
        foreach (var (rival, lead) in Of<ClanTops>().RivalsIn(contest).Skip(1).Zip(leads))
        {
            var points = Enumerable
                .Range(0, byFigures + (int)(lead * gone / length))
                .Select(i => PointFor(rival, contest.Start + i));
            yield return (rival, [.. points.Select(point => new Wins(0, point, 1, Damage(point, BossScore), true))]);
        }
    }

    /// <summary>The points at which it has more stars than any other.</summary>
    int[] HeldBy(long clan, Dictionary<long, int[]> stars) =>
        [
            .. Enumerable
                .Range(0, Terms.Points.Length)
                .Where(p => stars.All(other => other.Key == clan || other.Value[p] < stars[clan][p])),
        ];

    /// <summary>At each point.</summary>
    int[] StarsOf(IEnumerable<Wins> wins)
    {
        var stars = new int[Terms.Points.Length];
        foreach (var win in wins)
            stars[win.Point] += win.Count * Terms.Points[win.Point].Stars;
        return stars;
    }

    Reward RewardOf(Fighter fighter, List<Wins> wins) =>
        fighter.IsRewarded ? Reward.Taken
        : Now >= fighter.Contest.VersusEnd
        && StarsOf(wins.Where(win => win.Player == fighter.Id)).Sum() >= Terms.MinStars
            ? Reward.Available
        : Reward.NotAvailable;

    List<Wins> WinsIn(Contest contest) =>
        Store.Read(
            "select player, point, wins, damage, is_figure from versus_wins where contest = $1 and point < $2",
            row => new Wins(row.GetInt64(0), row.GetInt32(1), row.GetInt32(2), row.GetInt64(3), row.GetBoolean(4)),
            contest.Id,
            Terms.Points.Length
        );

    void CountWin(Contest contest, long player, int point, long score, bool isFigure) =>
        Store.Write(
            "insert into versus_wins values ($1, $2, $3, $4, 1, $5) on conflict do update set wins = wins + 1, damage = damage + $5",
            contest.Id,
            player,
            point,
            isFigure,
            Damage(point, score)
        );

    long Damage(int point, long score) => point == Terms.BossId - 1 ? score : 0;

    int PointFor(long id, long time) => (int)(Rivals.Chance(id, time) % (ulong)Terms.Points.Length);

    /// <summary>
    /// Energy and reward are his own in a round, whichever clans he goes through. He stays in the last one that he fought in
    /// until he has taken the chest that it owes him.
    /// </summary>
    Fighter Admit(Query query)
    {
        var member = ByPlayer(query).AtLeast(Role.Member);
        var present = Contest.At(Now, member.Clan);
        var last = Store.Number(
            "select coalesce(max(round), $2) from versus_fighters where player = $1 and round < $2",
            member.Id,
            present.Round
        );
        var earlier = Find(member, present with { Round = last });
        return RewardOf(earlier, WinsIn(earlier.Contest)) == Reward.Available ? earlier : Find(member, present);
    }

    Fighter Find(Caller member, Contest contest) =>
        Store
            .Read(
                "select energy_full, buys, is_fighting, is_rewarded from versus_fighters where player = $1 and round = $2",
                row => new Fighter(
                    member.Id,
                    contest,
                    // no wait is longer than it can be after the clock was put back
                    Math.Min(row.GetInt64(0), Now + Terms.MaxEnergy * Terms.EnergyTime),
                    row.GetInt32(1),
                    row.GetBoolean(2),
                    row.GetBoolean(3)
                ),
                member.Id,
                contest.Round
            )
            .SingleOrDefault(new Fighter(member.Id, contest, 0, 0, false, false));

    Fighter Running(Fighter fighter) =>
        Now < fighter.Contest.VersusEnd
            ? fighter
            : throw new RefusedException(Refusal.NotAllowed, "The event is over.");

    /// <summary>Answers his energy.</summary>
    JsonObject Keep(Fighter fighter)
    {
        Store.Write(
            "insert or replace into versus_fighters values ($1, $2, $3, $4, $5, $6)",
            fighter.Id,
            fighter.Contest.Round,
            fighter.EnergyFull,
            fighter.Buys,
            fighter.IsFighting,
            fighter.IsRewarded
        );
        return new() { ["energy"] = TellEnergy(fighter) };
    }

    long EnergyOf(Fighter fighter) =>
        Math.Clamp(
            Terms.MaxEnergy - (fighter.EnergyFull - Now + Terms.EnergyTime - 1) / Terms.EnergyTime,
            0,
            Terms.MaxEnergy
        );

    JsonObject TellEnergy(Fighter fighter)
    {
        var missing = Terms.MaxEnergy - EnergyOf(fighter);
        return new()
        {
            ["energy"] = Terms.MaxEnergy - missing,
            ["max_energy"] = Terms.MaxEnergy,
            ["regen"] = missing == 0 ? -1 : fighter.EnergyFull - (missing - 1) * Terms.EnergyTime,
            ["buys_left"] = Terms.Buys - fighter.Buys,
            ["full_regen_time"] = missing == 0 ? -1 : fighter.EnergyFull,
        };
    }

    static JsonObject ById<T>(Dictionary<long, T> all, Func<T, JsonNode> tell) =>
        new(all.Select(one => KeyValuePair.Create(TextOf(one.Key), (JsonNode?)tell(one.Value))));

    static JsonArray ListOf(IEnumerable<int> numbers) => [.. numbers.Select(number => JsonValue.Create(number))];

    /// <param name="EnergyFull">When it will be.</param>
    sealed record Fighter(long Id, Contest Contest, long EnergyFull, int Buys, bool IsFighting, bool IsRewarded);

    /// <summary>Of one player at one point, which counts from 0.</summary>
    sealed record Wins(long Player, int Point, int Count, long Damage, bool IsFigures);

    enum Reward
    {
        Available,
        Taken,
        NotAvailable,
    }
}
