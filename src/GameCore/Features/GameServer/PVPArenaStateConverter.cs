/*
 * Turns the game server's JSON about the arena into state objects, logging the larger answers on
 * the way. ReadState builds the whole state and uses ReadEnergy for its energy part, which can
 * also be read alone; ReadEnemies handles the separate answer with opponents. Lists go through
 * Each and awaited times through Time, which adds the delay, while moments of past battles go
 * through ReadMoment without it. The converter keeps nothing between calls except the delay.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>Reads what the server answers about the arena. A member that is missing has its default.</summary>
/// <param name="delay">Seconds added to each time that is waited for, so that the server is surely past it, too.</param>
public sealed class PVPArenaStateConverter(long delay)
{
    public PVPArenaState ReadState(JsonNode state)
    {
        Logger.Log(nameof(PVPArenaStateConverter), $"data: {state.ToJsonString()}");
        var energy = ReadEnergy(state.Get("energy"));
        if (energy != null)
            Logger.Log(
                nameof(PVPArenaStateConverter),
                $"Energy timing: {SecondsTo(energy.EnergyRegenTime)}, full regen: {SecondsTo(energy.FullRegenTime)}"
            );
        // Without "top_data" Top stays null, and the state then counts as Incomplete. An "offline"
        // member that is there but is no array gives a state with no battles instead of null.
        return new()
        {
            Season = state.Int("season"),
            PlayerLeague = state.Int("player_league"),
            PlayerPoints = state.Int("player_points"),
            EndTime = Time(state, "end_time"),
            RewardTime = Time(state, "reward_date"),
            CanTakeReward = state.Bool("can_take_reward"),
            EnergyState = energy,
            Top = state.Get("top_data") is { } top ? ReadTop(top) : null,
            BattlesHistory = Each(state.Get("history"), ReadHistoryItem),
            OfflineState = state.Get("offline") is { } offline ? new() { Battles = Each(offline, ReadOffline) } : null,
        };
    }

    /// <summary>
    /// Anything but an object gives null, so ReadState can tell missing energy from energy of 0.
    /// CanPurchaseForReal is true when the server does not mention it, while CanPurchaseForAds has
    /// to be granted.
    /// </summary>
    public PVPArenaEnergyState? ReadEnergy(JsonNode? energy) =>
        energy is not JsonObject
            ? null
            : new()
            {
                CurrentEnergy = energy.Int("energy"),
                MaxEnergy = energy.Int("max_energy"),
                EnergyRegenTime = Time(energy, "regen"),
                FullRegenTime = Time(energy, "full_regen_time"),
                AdsRegenTime = Time(energy, "ads_regen_time"),
                PurchasesLeft = energy.Int("buys_left"),
                CanPurchaseForAds = energy.Bool("can_buy_by_ads"),
                CanPurchaseForReal = energy.Get("can_buy_by_real").AsBool() ?? true,
            };

    /// <summary>
    /// Static because no time is read here and so no delay is needed. Without the list the
    /// collection is empty, not null.
    /// </summary>
    public static PVPArenaEnemyCollection ReadEnemies(JsonNode answer)
    {
        Logger.Log("PVPArenaEnemyCollectionConverter", $"enemy: {answer.ToJsonString()}");
        return new(
            Each(
                answer.Get("enemy_player_ids"),
                enemy => new PVPArenaEnemyPlayer(
                    enemy.Text("player_id"),
                    enemy.Int("score"),
                    enemy.Int("league"),
                    enemy.Int("for_win_points"),
                    enemy.Int("for_defeat_points")
                )
            )
        );
    }

    static PVPArenaTop ReadTop(JsonNode top)
    {
        Logger.Log("PVPArenaTopConverter", $"topData: {top.ToJsonString()}");
        return new(Each(top, ReadLeague));
    }

    static PVPArenaTopLeague ReadLeague(JsonNode? league) =>
        new(
            league.Int("league"),
            Each(league.Get("players"), p => new PVPArenaTopPlayer(p.Text("player_id"), p.Int("score"), p.Int("place")))
        );

    /// <summary>
    /// "pvp_score" is the player's total after the battle and "score" only the change; elsewhere in
    /// the arena answers "score" is the total of a player or opponent.
    /// </summary>
    static PVPArenaBattleHistoryItem ReadHistoryItem(JsonNode? battle) =>
        new(
            battle.Text("player_id"),
            battle.Text("enemy_id"),
            battle.Int("pvp_score"),
            ReadMoment(battle.Get("time").Scalar()),
            battle.Int("score"),
            battle.Bool("attack")
        );

    static PVPArenaOfflineBattle ReadOffline(JsonNode? battle) =>
        new(battle.Text("enemy_id"), battle.Text("result"), battle.Int("score"));

    /// <summary>
    /// Serves the log only: a missing time and one that has passed both show 0.
    /// </summary>
    static long SecondsTo(long? time) => Math.Max(0, (time ?? 0) - TimeModule.ActualTime);

    /// <summary>Unix seconds, or a date in UTC.</summary>
    static long ReadMoment(string? text)
    {
        var culture = CultureInfo.InvariantCulture;
        // The number is tried first, then the date: "86400" and "1970-01-02 00:00:00" both give
        // 86400. Null or any other text gives 0. The fixed culture keeps the computer's region
        // from changing the outcome.
        if (long.TryParse(text, culture, out var seconds))
            return seconds;
        return DateTime.TryParseExact(text, "yyyy-MM-dd HH:mm:ss", culture, DateTimeStyles.None, out var date)
            ? DateUtils.UnixTimestamp(date)
            : 0;
    }

    /// <summary>
    /// Both a missing member and -1 mean that there is no time. The test comes before the addition:
    /// with a delay of 5, 100 becomes 105, but -1 becomes null and not 4.
    /// </summary>
    long? Time(JsonNode owner, string member) =>
        owner.Get(member).AsLong() is { } time and not -1 ? time + delay : null;

    /// <summary>
    /// Whatever is not an array counts as empty. Elements that are null still reach the reader,
    /// which is why the readers accept null.
    /// </summary>
    static List<T> Each<T>(JsonNode? list, Func<JsonNode?, T> read) => [.. (list as JsonArray ?? []).Select(read)];
}
