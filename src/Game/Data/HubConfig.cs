using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>The economy around the battles: mine, start currencies, laboratory, keys.</summary>
public sealed class HubConfig : Config<HubConfig>
{
    [JsonPropertyName("conditions")]
    public ConditionsConfig ConditionsConfig { get; set; } = new();

    [JsonPropertyName("mining")]
    public MiningConfig miningConfig { get; set; } = new();

    [JsonPropertyName("currencies")]
    public CurrenciesConfig CurrenciesConfig { get; set; } = new();

    [JsonPropertyName("labs")]
    public LabsConfig LabsConfig { get; set; } = new();
    public KeysStorageConfig KeysStorage { get; set; } = new();
    public KeysBoxConfig KeysBox { get; set; } = new();
}

public sealed class ConditionsConfig
{
    /// <summary>The battle speed button shows once this location is passed.</summary>
    [JsonPropertyName("battle_speed_location_index")]
    public int battleSpeedLocationIndex { get; set; }

    /// <summary>Who has paid for it in the subscription gets it at once.</summary>
    public bool BattleSpeedForSubscribers { get; set; }
}

public sealed class MiningConfig
{
    [JsonPropertyName("level_data")]
    public LevelData levelData { get; set; } = new();
}

/// <summary>The mine gives so much gold each tick, times the location's reward factor.</summary>
public sealed class LevelData
{
    [JsonPropertyName("softTickSizeTime")]
    public float softTickSizeTime { get; set; } = 1;

    [JsonPropertyName("softTickSize")]
    public float softTickSize { get; set; } = 2;
}

public sealed class CurrenciesConfig
{
    [JsonPropertyName("start_currency")]
    public List<CurrencyReward> StartCurrencies { get; set; } = [];

    [JsonPropertyName("start_battle_currency")]
    public List<CurrencyReward> StartBattleCurrencies { get; set; } = [];

    public double GetStartCurrency(CurrencyType type) => Amount(StartCurrencies, type);

    public double GetStartBattleCurrency(CurrencyType type) => Amount(StartBattleCurrencies, type);

    static double Amount(List<CurrencyReward> start, CurrencyType type) =>
        start.Find(c => c.Currency == type)?.Amount ?? 0;
}

/// <summary>The price of skipping so many seconds of a laboratory's work.</summary>
public sealed class LabsConfig
{
    public float TimeSkip { get; set; }
    public float PriceSkip { get; set; }

    [JsonPropertyName("currency_Type")]
    public CurrencyType CurrencyType { get; set; }
}

/// <summary>The most keys that battles give within some time.</summary>
public sealed class KeysStorageConfig
{
    public int TimeCountdown { get; set; }
    public int MaxKeys { get; set; }
    public int AdsTimeCountdown { get; set; }
    public int AdsReward { get; set; }
}

/// <summary>A box that fills with the keys won, and is bought when full.</summary>
public sealed class KeysBoxConfig
{
    public int TimeCountdown { get; set; }
    public int MaxKeys { get; set; }
    public int Price { get; set; }
    public double RewardFactor { get; set; }
}
