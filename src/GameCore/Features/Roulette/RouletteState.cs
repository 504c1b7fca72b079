using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Roulette;

public sealed class RouletteState
{
    /// <summary>The season; empty before the first.</summary>
    [JsonPropertyName("id")]
    public string Id { get; set; } = "";

    [JsonPropertyName("substract_seconds")]
    public long SubstractedSeconds { get; set; }

    [JsonPropertyName("spin_count")]
    public int SpinCount { get; set; }

    /// <summary>In play time.</summary>
    [JsonPropertyName("end_timestamp")]
    public long EndTimestamp { get; set; }

    /// <summary>A spin is paid for and not yet made.</summary>
    [JsonPropertyName("bought_spin")]
    public bool BoughtSpin { get; set; }

    [JsonPropertyName("taken_chests")]
    public List<int> TakenChests { get; set; } = [];

    /// <summary>What the bought spin was paid with.</summary>
    [JsonPropertyName("spin_source")]
    public RouletteRewardSource SpinSource { get; set; } = RouletteRewardSource.None;
}
