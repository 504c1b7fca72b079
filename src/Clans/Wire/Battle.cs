using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

/// <summary>A clan battle as the server last told of it.</summary>
public sealed class Battle
{
    public Battle(JsonNode? data)
    {
        Id = data.Long("id");
        FromJson(data);
    }

    public long Id { get; }

    /// <summary>In unix seconds.</summary>
    public long StartDate { get; private set; }
    public long EndDate { get; private set; }

    /// <summary>The leading clan first.</summary>
    public IReadOnlyList<BattleClanData> ClansData { get; private set; } = [];

    /// <summary>The standings as the player saw them last.</summary>
    public IReadOnlyList<BattleClanData> SeenClansData { get; set; } = [];

    /// <summary>The standings were asked for after the end, so they stay.</summary>
    public bool FinalBattleDataWasLoaded { get; internal set; }

    public bool IsOnProcess(long time) => StartDate <= time && time <= EndDate;

    /// <summary>From 1; 0 for a clan that takes no part.</summary>
    public int PlaceOf(string? clanId) => ClansData.ToList().FindIndex(clan => clan.Id == clanId) + 1;

    /// <summary>Refused for another battle. A clan's older score does not replace a newer one.</summary>
    public bool FromJson(JsonNode? data)
    {
        if (data == null || data.Long("id") != Id)
            return false;
        (StartDate, EndDate) = (data.Long("start_date"), data.Long("end_date"));
        var clans = data.Get("clans").ListOf(BattleClanData.Read) ?? [];
        ClansData =
        [
            .. clans
                .Select(clan =>
                    ClansData.FirstOrDefault(c => c.Id == clan.Id && c.UpdateTime > clan.UpdateTime) ?? clan
                )
                .OrderByDescending(clan => clan.Score)
                .ThenBy(clan => clan.UpdateTime)
                .ThenBy(clan => clan.Id, StringComparer.Ordinal),
        ];
        return true;
    }
}

/// <summary>A clan's part in a battle.</summary>
/// <param name="UpdateTime">When the score last rose. Of two equal scores the older leads.</param>
public sealed record BattleClanData(string Id, double Score, long UpdateTime)
{
    internal static BattleClanData Read(JsonNode? data) =>
        new(data.Text("id"), data.Double("score"), data.Long("time_upd"));
}
