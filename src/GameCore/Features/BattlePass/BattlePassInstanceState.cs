using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>What both kinds of pass save. Times are moments of play time, not what is left.</summary>
public abstract class BaseBattlePassInstanceState
{
    [JsonPropertyName("taken_free_rewards"), JsonPropertyOrder(-1)]
    public List<int> TakenFreeRewardsList { get; init; } = [];

    [JsonPropertyName("taken_paid_rewards"), JsonPropertyOrder(-1)]
    public List<int> TakenPaidRewardsList { get; init; } = [];

    [JsonPropertyName("current_level"), JsonPropertyOrder(1)]
    public PInt CurrentLevel { get; set; } = 1;

    [JsonPropertyName("current_points"), JsonPropertyOrder(1)]
    public PInt CurrentPoints { get; set; }

    /// <summary>Each kind writes it in a form of its own.</summary>
    [JsonIgnore]
    public abstract long EstimatedEndTimestamp { get; set; }

    [JsonPropertyName("start_viewed"), JsonPropertyOrder(3)]
    public bool BattlePassStartViewed { get; set; }

    [JsonPropertyName("pass_purchased"), JsonPropertyOrder(3)]
    public bool PassPurchased { get; set; }

    /// <summary>For how many seconds it was started, its last chance aside; 0 in old saves.</summary>
    [JsonPropertyName("length"), JsonPropertyOrder(5)]
    public long Length { get; set; }

    /// <summary>The levels whose reward was taken.</summary>
    public List<int> TakenOf(bool isPaid) => isPaid ? TakenPaidRewardsList : TakenFreeRewardsList;

    public virtual void Reset()
    {
        TakenFreeRewardsList.Clear();
        TakenPaidRewardsList.Clear();
        (CurrentLevel, CurrentPoints, BattlePassStartViewed, PassPurchased) = (1, 0, false, false);
    }
}

public sealed class BattlePassInstanceState : BaseBattlePassInstanceState
{
    [JsonPropertyName("time_to_end"), JsonPropertyOrder(2)]
    [JsonNumberHandling(JsonNumberHandling.WriteAsString | JsonNumberHandling.AllowReadingFromString)]
    public override long EstimatedEndTimestamp { get; set; }
}

public sealed class SeasonBattlePassInstanceState : BaseBattlePassInstanceState
{
    [JsonPropertyName("time_to_end")]
    public override long EstimatedEndTimestamp { get; set; }

    /// <summary>The end of the last chance.</summary>
    [JsonPropertyName("end_time")]
    public long RealEndTimestamp { get; set; }

    /// <summary>From when the next battle may be fought.</summary>
    [JsonPropertyName("attack_timer")]
    public long AttackTimer { get; set; }

    [JsonPropertyName("pass_purchased_in_prime_time"), JsonPropertyOrder(4)]
    public bool PassPurchasedInPrimeTime { get; set; }

    [JsonPropertyName("win_count"), JsonPropertyOrder(4)]
    public int WinCount { get; set; }

    public override void Reset()
    {
        base.Reset();
        (WinCount, AttackTimer, PassPurchasedInPrimeTime) = (0, 0, false);
    }
}
