/*
 * Holds the local player's identity, keys and standing, and works out his gains over at most seven
 * days. UpdateWeeklyScore stores running totals by day, and WeeklyScore and WeeklySpheres subtract
 * the first stored day from the last filled one. The two day arrays share dayCount and the two day
 * timestamps, so they have to be shifted, filled and reset together. ToJson and FromJson carry
 * this state to and from the save, except for dayCount, which is worked out again from the
 * timestamps.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The player as the game server knows him, with the secrets that it gave him.</summary>
public class LocalPlayer : IPlayer
{
    public const int DaysInWeek = 7;

    /// <summary>
    /// Totals at the end of each day, not gains. Slot 0 belongs to firstDayTimestamp and slot
    /// dayCount to lastDayTimestamp; slots after dayCount mean nothing.
    /// </summary>
    readonly PDouble[] dayScores = new PDouble[DaysInWeek];
    readonly PLong[] daySpheres = new PLong[DaysInWeek];
    PDouble score;
    PLong spheres;
    PLong league;
    PInt leaguePlace;
    PLong registerDate;
    PLong firstDayTimestamp = -1;
    PLong lastDayTimestamp = -1;

    /// <summary>The day that was filled last; -1 before the first one.</summary>
    int dayCount = -1;

    public LocalPlayer() { }

    public LocalPlayer(JsonNode? json)
    {
        if (json != null)
            FromJson(json);
    }

    /// <summary>Who he is and where he stands, without his country, his past and what he has bought.</summary>
    public LocalPlayer(LocalPlayer? other)
    {
        if (other == null)
            return;
        (Id, Nick, Icon, Token, PrivateKey) = (other.Id, other.Nick, other.Icon, other.Token, other.PrivateKey);
        (score, spheres, league, leaguePlace) = (other.score, other.spheres, other.league, other.leaguePlace);
        ActiveBadge = other.ActiveBadge;
        // Both lists are copied, so adding a badge or network to one player does not change the
        // other. The stored days are not taken over, so the weekly gains of the copy begin at 0.
        UpdateBadgeList(other.UnlockedBadges);
        Networks.AddRange(other.Networks);
    }

    /// <summary>Empty until the server knows him.</summary>
    public string Id { get; set; } = "";
    public string Nick { get; set; } = "";
    public string Country { get; set; } = "";

    /// <summary>The picture as JSON text.</summary>
    public string Icon { get; set; } = "";

    /// <summary>Signs what is told to the server.</summary>
    public string PrivateKey { get; set; } = "";
    public string Token { get; set; } = "";
    public string ClanJoinToken { get; set; } = "";

    /// <summary>This and the subscription are known anew at each start.</summary>
    public double HardCurrency { get; set; }
    public string SubscriptionId { get; set; } = "";
    public bool HasSubscription => SubscriptionId.Length > 0;
    public double Score
    {
        get => score;
        set => score = value;
    }
    public long Spheres
    {
        get => spheres;
        set => spheres = value;
    }
    public long League
    {
        get => league;
        set => league = value;
    }
    public int LeaguePlace
    {
        get => leaguePlace;
        set => leaguePlace = value;
    }
    public long RegisterDate
    {
        get => registerDate;
        set => registerDate = value;
    }
    /// <summary>
    /// A gain needs two days, and the test also keeps index -1 from being read. With totals of 100,
    /// 130 and 180 dayCount is 2 and the gain is 80.
    /// </summary>
    public double WeeklyScore => dayCount < 1 ? 0 : dayScores[dayCount] - dayScores[0];
    public long WeeklySpheres => dayCount < 1 ? 0 : daySpheres[dayCount] - daySpheres[0];
    public ActiveBadge? ActiveBadge { get; set; }
    public List<PlayerBadge> UnlockedBadges { get; set; } = [];
    public List<SocialNetworkData> Networks { get; } = [];
    IEnumerable<PlayerBadge> IPlayer.UnlockedBadges => UnlockedBadges;

    public void UpdateBadgeList(IEnumerable<PlayerBadge> badges) => UnlockedBadges = [.. badges];

    /// <summary>Takes the id and the key that the server made for him, but only both.</summary>
    public bool ParseServerData(JsonNode data)
    {
        var (id, key) = (data.Text("player_id"), data.Text("privk"));
        if (id.Length == 0)
            Logger.Warning(nameof(LocalPlayer), "CreatePlayerFail Id = null");
        if (id.Length == 0 || key.Length == 0)
            return false;
        (Id, PrivateKey) = (id, key);
        return true;
    }

    /// <summary>Remembers what was reached today, so that the gain of a week can be told.</summary>
    public void UpdateWeeklyScore(long currentTimestamp)
    {
        var today = DateUtils.GetDayStartTimestamp(currentTimestamp);
        // Several calls on one day have a gap of 0 and overwrite the same slot. A gap below zero,
        // after the clock was set back, counts as 0 as well, so the index never moves backwards.
        var day = dayCount + Math.Max(0, DateUtils.GetDaysCount(lastDayTimestamp, today));
        // How many of the oldest days must go so that today fits into slot 6. If dayCount is 5 and
        // the last update was 3 days ago, day is 8 and tooMany is 2. If it exceeds dayCount, no
        // stored day is left within the week and a new one begins; with dayCount at -1 that is so
        // for any value.
        var tooMany = Math.Max(0, day - DaysInWeek + 1);
        // a week that begins later than today was begun by a clock that was ahead
        if (firstDayTimestamp < 0 || firstDayTimestamp > today || tooMany > dayCount)
        {
            ResetWeeklyScore(today);
            return;
        }
        if (tooMany > 0)
        {
            // In the example slots 2 to 6 move to 0 to 4, the first day moves on by 2, day becomes
            // 6 and dayCount 3. Array.Copy handles the overlap. Both indexes must shrink with the
            // arrays, or the fill below would start from the wrong slot.
            Array.Copy(dayScores, tooMany, dayScores, 0, DaysInWeek - tooMany);
            Array.Copy(daySpheres, tooMany, daySpheres, 0, DaysInWeek - tooMany);
            firstDayTimestamp = DateUtils.AddDays(firstDayTimestamp, tooMany);
            (day, dayCount) = (day - tooMany, dayCount - tooMany);
        }
        // days without a game keep what there was before
        dayScores.AsSpan(dayCount..day).Fill(dayScores[dayCount]);
        // The end of the range is not included: in the example slots 3 to 5 get the value of slot
        // 3, and today's total then goes into slot 6. On the same day the range is empty.
        daySpheres.AsSpan(dayCount..day).Fill(daySpheres[dayCount]);
        (dayScores[day], daySpheres[day], dayCount, lastDayTimestamp) = (score, spheres, day, today);
    }

    /// <summary>A new week begins.</summary>
    public void ResetWeeklyScore(long timestamp)
    {
        // The present totals become slot 0, the base from which gains are counted, so both weekly
        // gains are 0 right after this. UpdateWeeklyScore passes the start of the day, not the
        // moment itself.
        Array.Clear(dayScores);
        Array.Clear(daySpheres);
        (dayScores[0], daySpheres[0], dayCount) = (score, spheres, 0);
        firstDayTimestamp = lastDayTimestamp = timestamp;
    }

    public void ResetSpheres()
    {
        spheres = 0;
        // The old totals must go with the present one: with a base of 50 and a new total of 0 the
        // next update would give a weekly gain of -50. The dates and dayCount stay, because the
        // scores use them too.
        Array.Clear(daySpheres);
    }

    public virtual JsonObject ToJson()
    {
        // Numbers are written as text, and FromJson reads them by the same keys. HardCurrency and
        // SubscriptionId are left out, so they do not survive a restart by this way.
        var json = new JsonObject
        {
            ["lp_pid"] = Id,
            ["lp_score"] = score.ToString(),
            ["lp_spheres"] = spheres.ToString(),
            ["lp_nick"] = Nick,
            ["lp_country"] = Country,
            ["lp_icon"] = Icon,
            ["lp_privk"] = PrivateKey,
            ["lp_league"] = league.ToString(),
            ["lp_league_place"] = leaguePlace.ToString(),
            ["lp_register"] = registerDate.ToString(),
            ["lp_badge_list"] = BadgeList.ToJson(UnlockedBadges),
            ["lp_networks"] = new JsonArray([.. Networks.Select(n => n.ToJson())]),
            ["lp_first_day_ts"] = firstDayTimestamp.ToString(),
            ["lp_last_day_ts"] = lastDayTimestamp.ToString(),
            ["lp_days_score"] = new JsonArray([.. dayScores.Select(s => JsonValue.Create(s.ToString()))]),
            ["lp_days_spheres"] = new JsonArray([.. daySpheres.Select(s => JsonValue.Create(s.ToString()))]),
        };
        // An empty token, an empty clan token and a missing badge leave no key at all, which
        // FromJson takes as a sign to clear them.
        if (Token.Length > 0)
            json["lp_token"] = Token;
        if (ClanJoinToken.Length > 0)
            json["lp_clan_join_token"] = ClanJoinToken;
        if (ActiveBadge != null)
            json["lp_active_badge"] = ActiveBadge.ToJson();
        return json;
    }

    /// <summary>What the document lacks stays as it is.</summary>
    public virtual void FromJson(JsonNode json)
    {
        Id = json.Text("lp_pid", Id);
        Nick = json.Text("lp_nick", Nick);
        Country = json.Text("lp_country", Country);
        // Applies to the value held after reading, so the next save has "cn" as well.
        if (Country == "tw")
            Country = "cn";
        Icon = json.Text("lp_icon", Icon);
        PrivateKey = json.Text("lp_privk", PrivateKey);
        // The token, the clan token, the active badge and the two lists do not fall back on their
        // old values: without a key they are emptied, unlike the fields around them.
        Token = json.Text("lp_token");
        ClanJoinToken = json.Text("lp_clan_join_token");
        score = json.Get("lp_score").GetPDoubleOrDefault(score);
        spheres = json.Get("lp_spheres").GetPLongOrDefault(spheres);
        league = json.Get("lp_league").GetPLongOrDefault(league);
        leaguePlace = json.Get("lp_league_place").GetPIntOrDefault(leaguePlace);
        registerDate = json.Get("lp_register").GetPLongOrDefault(registerDate);
        firstDayTimestamp = json.Get("lp_first_day_ts").GetPLongOrDefault(firstDayTimestamp);
        lastDayTimestamp = json.Get("lp_last_day_ts").GetPLongOrDefault(lastDayTimestamp);
        ActiveBadge = json.Get("lp_active_badge") is { } badge ? new(badge) : null;
        UnlockedBadges = BadgeList.Read(json.Get("lp_badge_list"));
        // Without this a second reading into the same player would add his networks twice.
        Networks.Clear();
        Networks.AddRange((json.Get("lp_networks") as JsonArray ?? []).Select(n => new SocialNetworkData(n)));
        // First and last days that lie 3 days apart give 3. Without saved dates the result is 0,
        // but the negative first day still makes the next update begin a new week.
        dayCount = Math.Max(0, DateUtils.GetDaysCount(firstDayTimestamp, lastDayTimestamp));
        // only damage makes a week longer than that; the next update begins a new one
        if (dayCount >= DaysInWeek)
            (firstDayTimestamp, lastDayTimestamp, dayCount) = (-1, -1, -1);
        // Take keeps a list that is too long from running past the array. Slots that the list does
        // not reach keep their values.
        foreach (var (day, saved) in (json.Get("lp_days_score") as JsonArray ?? []).Take(DaysInWeek).Index())
            dayScores[day] = saved.GetPDoubleOrDefault();
        foreach (var (day, saved) in (json.Get("lp_days_spheres") as JsonArray ?? []).Take(DaysInWeek).Index())
            daySpheres[day] = saved.GetPLongOrDefault();
    }
}

/// <summary>The player's account with a social network.</summary>
public sealed record SocialNetworkData(string Network, string Id)
{
    public const string fbNetwork = "fb";
    public const string vkNetwork = "vk";

    public SocialNetworkData(JsonNode? json)
        : this(json.Text("network"), json.Text("soc_id")) { }

    public JsonObject ToJson() => new() { ["network"] = Network, ["soc_id"] = Id };
}
