using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>What enemies drop for the player to tap, and the prices of doubled battle speed.</summary>
public sealed class BattleRewardConfig : Config<BattleRewardConfig>
{
    /// <summary>Each is rolled for every enemy that falls.</summary>
    public List<TapChanceData> TapChances { get; set; } = [];
    public List<CurrencyType> EndBattleAds { get; set; } = [];

    /// <summary>Doubled speed is bought as time; else once, for <see cref="BaseSpeedX2Cost"/>.</summary>
    [JsonPropertyName("use_speed_x2_time")]
    public bool UseSpeedX2Timer { get; set; }

    /// <summary>Crystals for each pack of <see cref="SpeedX2Time"/>.</summary>
    [JsonPropertyName("speed_x2_cost")]
    public List<PDouble> SpeedX2Cost { get; set; } = [];

    [JsonPropertyName("base_speed_x2_cost")]
    public PDouble BaseSpeedX2Cost { get; set; }

    /// <summary>Seconds in each pack.</summary>
    [JsonPropertyName("speed_x2_time")]
    public long[] SpeedX2Time { get; set; } = [];

    /// <summary>Time as a gift is for subscribers, too, who are always fast. Else they get what stands in its place.</summary>
    [JsonPropertyName("speed_x2_gifts_for_subscribers")]
    public bool GivesSpeedToSubscribers { get; set; } = true;

    /// <summary>The tutorial episode that introduces the speed button.</summary>
    [JsonPropertyName("x2_tutorial_block_id")]
    public string X2TutorialBlockId { get; set; } = "";
}

public sealed class TapChanceData
{
    [JsonPropertyName("currency_type")]
    public CurrencyType Type { get; set; }
    public float Chance { get; set; }
    public float Value { get; set; }

    /// <summary>Seconds until it vanishes.</summary>
    public float LiveTime { get; set; }

    public TapChanceData SetData(CurrencyType type, float value, float liveTime)
    {
        (Type, Value, LiveTime) = (type, value, liveTime);
        return this;
    }
}
