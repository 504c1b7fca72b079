using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Roulette;

/// <summary>The parameters file of the roulette. Chests and chances hold for all seasons.</summary>
public sealed class RouletteConfig
{
    public bool UseDefaultDescription { get; init; }
    public bool OnlyByTickets { get; init; }

    [JsonPropertyName("roulette_list")]
    public List<RouletteElementConfig> ElementConfigs { get; init; } = [];

    [JsonPropertyName("progress_chest")]
    public List<ProgressChestElementConfig> ProgressChestConfigs { get; init; } = [];

    [JsonPropertyName("probabilities")]
    public List<ProbabilityElementConfig> ProbabilityConfigs { get; init; } = [];
}

/// <summary>One season.</summary>
public sealed class RouletteElementConfig
{
    public string Id { get; init; } = "";

    /// <summary>In seconds of play time.</summary>
    public int Duration { get; init; }
    public int TicketRollPrice { get; init; }
    public int HardRollPrice { get; init; }
    public List<RouletteRewardsConfig> Rewards { get; init; } = [];
    public List<RouletteChestRewardsConfig> ChestRewards { get; init; } = [];
}

/// <summary>One cell of the strip.</summary>
public sealed class RouletteRewardsConfig : RewardChoice<RouletteReward>
{
    /// <summary>The free first spin stops here.</summary>
    public bool TutorialReward { get; init; }
}

public sealed class RouletteReward : RewardConfig
{
    public int Rarity { get; init; }

    /// <summary>Its weight among those of its rarity.</summary>
    public float Probability { get; init; }
}

/// <summary>What the chest of this id holds.</summary>
public sealed class RouletteChestRewardsConfig
{
    public int Id { get; init; }
    public List<RouletteChestRewardConfig> Rewards { get; init; } = [];
}

public sealed class RouletteChestRewardConfig : RewardChoice<RouletteReward>;

public sealed class ProgressChestElementConfig
{
    public int Id { get; init; }

    /// <summary>It opens after so many spins of a season.</summary>
    public int SpinCount { get; init; }

    /// <summary>Chooses its picture.</summary>
    public int Rarity { get; init; }
}

public sealed class ProbabilityElementConfig
{
    public int Rarity { get; init; }

    /// <summary>A share of 1.</summary>
    public float Probability { get; init; }
}
