using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>The parameters file of the passes.</summary>
public sealed class BattlePassConfig
{
    [JsonPropertyName("pass_shop_items")]
    public List<JsonObject> ShopDataList { get; init; } = [];

    /// <summary>Null where the file could not be read.</summary>
    [JsonPropertyName("battle_pass_list")]
    public List<BattlePassDataConfig>? BattlePassData { get; init; }
}

public enum BattlePassType
{
    Default = 1,
    Season = 2,
}

/// <summary>One pass. Its times are seconds of play time.</summary>
public sealed class BattlePassDataConfig
{
    public int Id { get; init; }
    public BattlePassType Type { get; init; }

    [JsonPropertyName("time")]
    public long TimeToEnd { get; init; }

    [JsonPropertyName("name")]
    public string EventNameKey { get; init; } = "";

    [JsonPropertyName("desc")]
    public string EventDescKey { get; init; } = "";

    [JsonPropertyName("stages")]
    public List<StageConfig> StagesList { get; init; } = [];

    /// <summary>A season's last chance, which follows its main time.</summary>
    public long EndTime { get; init; }
    public int WinCountToComplete { get; init; }
    public PInt HardCurrencyCompletePrice { get; init; }

    /// <summary>The rest after a season's battle is won.</summary>
    public long AttackTimer { get; init; }
}

public sealed class StageConfig
{
    /// <summary>Its place in the list, from 1.</summary>
    [JsonPropertyName("Id")]
    public int Id { get; init; }
    public PLong SkipPrice { get; init; }
    public int CompletionPoints { get; init; }

    [JsonPropertyName("free")]
    public RewardsConfig? FreeReward { get; init; }

    [JsonPropertyName("paid")]
    public RewardsConfig? PaidReward { get; init; }

    public RewardsConfig? RewardsOf(bool isPaid) => isPaid ? PaidReward : FreeReward;
}

public sealed class RewardsConfig
{
    public RewardConfig? BaseReward { get; init; }

    /// <summary>For a player to whom the base reward would give nothing.</summary>
    public RewardConfig? AlternateReward { get; init; }
}
