using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Wire;

// What the clan server tells of the versus event. Its lists have an entry for each point of the map, in their order.

public enum EventRewardStatus
{
    RewardAvailable,
    RewardTaken,
    RewardNotAvailable,
}

/// <param name="EnergyRegenDate">When the next unit comes, as all dates in unix seconds; negative when it is full.</param>
/// <param name="BuysLeft">-1 where it is not known.</param>
/// <param name="FullRegenTime">When it will be full.</param>
public sealed record VersusEventEnergyData(
    int CurrentEnergy,
    int MaxEnergy,
    long EnergyRegenDate,
    int BuysLeft,
    long FullRegenTime
)
{
    /// <summary>Seconds by which the game waits longer, so that it never asks before the unit is there.</summary>
    const long Patience = 10;

    public static VersusEventEnergyData? Read(JsonNode? energy) =>
        energy == null
            ? null
            : new(
                energy.Int("energy"),
                energy.Int("max_energy"),
                ConvertTimeStamp(energy.Long("regen")),
                energy.Int("buys_left", -1),
                ConvertTimeStamp(energy.Long("full_regen_time"))
            );

    public static long ConvertTimeStamp(long time) => time < 0 ? time : time + Patience;
}

/// <summary>How the clans stand while the event runs, or at its end.</summary>
public sealed class VersusEventPointsData(JsonNode? standings)
{
    /// <summary>The stars of each clan at each point.</summary>
    public IReadOnlyDictionary<string, int[]> ClansPoints { get; } =
        VersusEventData.MapOf(standings.Get("clans_points"), VersusEventData.Numbers);
    public IReadOnlyDictionary<string, int> ClansTotalPoints { get; } =
        VersusEventData.MapOf(standings.Get("clans_total"), total => total.AsInt() ?? 0);

    /// <summary>From 1; equal clans share one.</summary>
    public IReadOnlyDictionary<string, int> ClansPlaces { get; } =
        VersusEventData.MapOf(standings.Get("places"), place => place.AsInt() ?? 0);

    /// <summary>The points that the player's clan holds, from 0.</summary>
    public IReadOnlyList<int> EndPointList { get; } = VersusEventData.Numbers(standings.Get("player_clan_points"));

    /// <summary>The stars for holding each point.</summary>
    public IReadOnlyList<int> PointBonus { get; } = VersusEventData.Numbers(standings.Get("point_bonus"));
}

public sealed class VersusEventData(JsonNode info)
{
    public VersusEventPointsData VersusEventPointsData { get; } = new(info.Get("points"));

    /// <summary>With the bonuses of the held points. It is there from the start, as if the event ended now.</summary>
    public VersusEventPointsData VersusEventPointsResultsData { get; } = new(info.Get("results"));

    public VersusEventEnergyData? VersusEventEnergyData { get; } = VersusEventEnergyData.Read(info.Get("energy"));
    public bool BattleFinished { get; } = info.Bool("battle_finished");
    public long EndTime { get; } = info.Long("end_time");

    /// <summary>The stars of each member of the player's clan at each point.</summary>
    public IReadOnlyDictionary<string, int[]> UserPoints { get; } = MapOf(info.Get("players_points"), Numbers);
    public IReadOnlyDictionary<string, int> UserTotalPoints { get; } =
        MapOf(info.Get("players_points_total"), total => total.AsInt() ?? 0);

    /// <summary>The stars for a win at each point.</summary>
    public IReadOnlyList<int> PointsScore { get; } = Numbers(info.Get("points_score"));

    /// <summary>The point at which the boss is; 0 for none.</summary>
    public int CurrentBossId { get; } = info.Int("boss_id");

    /// <summary>What each clan has done to him.</summary>
    public IReadOnlyDictionary<string, long> BossDamage { get; } =
        MapOf(info.Get("boss_damage"), damage => damage.AsLong() ?? 0);
    public EventRewardStatus RewardStatus { get; } = (EventRewardStatus)info.Int("reward_available");

    /// <summary>The stars without which a player gets no chest.</summary>
    public int MinStarsCount { get; } = info.Int("min_stars");

    // these are loaded after it

    public IReadOnlyList<IPlayerProfile> PlayerList { get; internal set; } = [];

    /// <summary>The player's first.</summary>
    public IReadOnlyList<Clan> ClanList { get; internal set; } = [];

    /// <summary>1 for the player's clan, the others from 2.</summary>
    public IReadOnlyDictionary<string, int> ClanColorIds { get; internal set; } = new Dictionary<string, int>();

    /// <param name="index">Of the point, from 0.</param>
    public int GetStars(string clanId, int index) =>
        VersusEventPointsData.ClansPoints.GetValueOrDefault(clanId)?.ElementAtOrDefault(index) ?? 0;

    /// <summary>The clan with more stars there than any other.</summary>
    public Clan? GetHolder(int index) =>
        ClanList.FirstOrDefault(clan =>
            ClanList.All(other => other == clan || GetStars(other.Id, index) < GetStars(clan.Id, index))
        );

    /// <summary>All its stars, those for the points that it holds included.</summary>
    public long GetTotal(Clan clan) =>
        VersusEventPointsData.ClansTotalPoints.GetValueOrDefault(clan.Id)
        + VersusEventPointsResultsData
            .PointBonus.Where((_, index) => GetHolder(index) == clan)
            .Sum(bonus => (long)bonus);

    internal static int[] Numbers(JsonNode? list) => [.. list.ListOf(number => number.AsInt() ?? 0) ?? []];

    internal static Dictionary<string, T> MapOf<T>(JsonNode? members, Func<JsonNode?, T> read) =>
        (members as JsonObject)?.ToDictionary(member => member.Key, member => read(member.Value)) ?? [];
}
