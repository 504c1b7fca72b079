using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>What the player earns while away: gold each tick, keys and cards at some of them.</summary>
public sealed class OfflineConfig : Config<OfflineConfig>
{
    /// <summary>The most ticks that add up.</summary>
    public int TickAmount { get; set; }

    /// <summary>Seconds.</summary>
    public int TickDuration { get; set; }

    [JsonPropertyName("count_ticks_for_key")]
    public List<int> CountTickForKey { get; set; } = [];

    [JsonPropertyName("count_ticks_for_card")]
    public List<int> CountTickForCard { get; set; } = [];

    // each list in ascending order of locations; a row holds until the next one

    public List<OfflineRewardCountData> KeyCountRewards { get; set; } = [];
    public List<OfflineRewardCountData> CardCountRewards { get; set; } = [];
    public List<OfflineRewardCountData> GoldCountRewards { get; set; } = [];
    public List<CardsRarityPerLocation> CardsRarityPerLocation { get; set; } = [];
}

public sealed class OfflineRewardCountData
{
    public int LocationNumber { get; set; }
    public int Count { get; set; }
}

public sealed class CardsRarityPerLocation
{
    public int LocationNumber { get; set; }
    public RaritySlot Rarity { get; set; }
}
