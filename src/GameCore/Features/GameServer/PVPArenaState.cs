using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The arena as one answer of the server told it. All times are unix seconds.</summary>
public sealed class PVPArenaState
{
    public int Season { get; init; }
    public int PlayerLeague { get; init; }
    public int PlayerPoints { get; init; }

    /// <summary>Of the season.</summary>
    public long? EndTime { get; init; }
    public long? RewardTime { get; init; }
    public bool CanTakeReward { get; init; }
    public PVPArenaEnergyState? EnergyState { get; init; }
    public PVPArenaTop? Top { get; init; }
    public IReadOnlyList<PVPArenaBattleHistoryItem> BattlesHistory { get; init; } = [];
    public PVPArenaOfflineState? OfflineState { get; init; }

    /// <summary>Those of the league that was last looked at; they come by a request of their own.</summary>
    public IReadOnlyList<IPlayer> CurrentLeaguePlayers { get; set; } = [];

    public bool Incomplete => Top == null;
}

public sealed class PVPArenaEnergyState
{
    public int CurrentEnergy { get; init; }
    public int MaxEnergy { get; init; }

    /// <summary>When the next point arrives.</summary>
    public long? EnergyRegenTime { get; init; }
    public long? FullRegenTime { get; init; }
    public long? AdsRegenTime { get; init; }

    /// <summary>For crystals.</summary>
    public int PurchasesLeft { get; init; }
    public bool CanPurchaseForAds { get; init; }
    public bool CanPurchaseForReal { get; init; }
}

public enum PVPArenaEnergyPurchaseSource
{
    HardCurrency,
    Ads,
    RealPurchase,
}

public sealed record PVPArenaTop(IReadOnlyList<PVPArenaTopLeague> Leagues)
{
    public IEnumerable<PVPArenaTopPlayer> PlayersOf(int league) =>
        Leagues.Where(top => top.League == league).SelectMany(top => top.Players);
}

public sealed record PVPArenaTopLeague(int League, IReadOnlyList<PVPArenaTopPlayer> Players);

public sealed record PVPArenaTopPlayer(string PlayerId, int Points, int Place);

/// <param name="Points">The player's, after the battle.</param>
/// <param name="AttackInitiator">It was the player who attacked.</param>
public sealed record PVPArenaBattleHistoryItem(
    string PlayerId,
    string EnemyId,
    int Points,
    long BattleTimestamp,
    int ScoreChange,
    bool AttackInitiator
);

/// <summary>Battles that others fought against the player while he was away. They stay in the save until he saw them.</summary>
public sealed class PVPArenaOfflineState
{
    /// <summary>A game that never shows them must not collect them for ever.</summary>
    const int MostKept = 50;

    [JsonPropertyName("battles")]
    public IReadOnlyList<PVPArenaOfflineBattle> Battles { get; set; } = [];

    [JsonIgnore]
    public bool HasBattles => Battles.Count > 0;

    public void AddBattles(PVPArenaOfflineState? other) =>
        Battles = [.. Battles.Concat(other?.Battles ?? []).TakeLast(MostKept)];
}

public sealed record PVPArenaOfflineBattle(
    [property: JsonPropertyName("enemy_id")] string EnemyId = "",
    [property: JsonPropertyName("result")] string Result = "",
    [property: JsonPropertyName("score")] int Score = 0
);

/// <summary>The opponents that are offered for a battle.</summary>
public sealed class PVPArenaEnemyCollection(params IEnumerable<PVPArenaEnemyPlayer> players)
{
    public IReadOnlyList<PVPArenaEnemyPlayer> Players { get; } = [.. players];
    public string[] PlayerIds => [.. Players.Select(player => player.PlayerId)];

    public PVPArenaEnemyPlayer? GetPlayer(string id) => Players.FirstOrDefault(player => player.PlayerId == id);
}

public sealed record PVPArenaEnemyPlayer(
    string PlayerId,
    int Points,
    int League,
    int PointsForWin,
    int PointsForDefeat
);
