using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>The storyline: its locations in play order, and the timings of every battle.</summary>
public sealed class MapsDataConfig : Config<MapsDataConfig>
{
    public float UnitSpawnDuration { get; set; }

    [JsonPropertyName("count_keys_limit")]
    public int KeysLimit { get; set; }

    /// <summary>Keys that come with each wave reward.</summary>
    public int CountKeysPerWave { get; set; }

    /// <summary>Battle time at which both sides' mana regenerates faster by <see cref="ManaRushValue"/> percent.</summary>
    public float ManaRushTime { get; set; }
    public float ManaRushValue { get; set; }

    /// <summary>Battle time from which both castles lose <see cref="SuddenDeathValue"/> health a second.</summary>
    public float SuddenDeathTime { get; set; }
    public float SuddenDeathValue { get; set; }

    /// <summary>Seconds between two actions of the enemy.</summary>
    public float EnemyActionCooldown { get; set; }

    /// <summary>The same in the player's first <see cref="AmountFirstBattle"/> battles.</summary>
    public float FirstEnemyActionCooldown { get; set; }

    [JsonPropertyName("amonut_first_battle")]
    public int AmountFirstBattle { get; set; }

    /// <summary>The same until the first tutorial episode is complete.</summary>
    public float EnemyActionCooldownTutorial { get; set; }
    public float EnemyReactionMin { get; set; }
    public float EnemyReactionMax { get; set; }

    /// <summary>Battle time until which the opponent throws no bomb.</summary>
    public float FirstBombTime { get; set; }

    /// <summary>Seconds for which a fuse burns where a bomb will fall, whoever walks away from there.</summary>
    public float BombFuse { get; set; }
    public List<LocationData> Locations { get; set; } = [];
}

/// <summary>One act of the storyline. Its place in the list is its index everywhere in the game.</summary>
public sealed class LocationData
{
    /// <summary>A whole number, written as text.</summary>
    public string Id { get; set; } = "";
    public int LinesCount { get; set; }
    public string ViewId { get; set; } = "";
    public float MaxMineCapacity { get; set; }
    public float RewardFactor { get; set; }

    /// <summary>Building points below this number are open on every lane.</summary>
    public int UnlockedSlots { get; set; }

    [JsonPropertyName("units_skins")]
    public List<UnitSkin> Skins { get; set; } = [];
    public List<WaveData> Waves { get; set; } = [];

    /// <summary>By lane and building point.</summary>
    public ObstacleType[][] Obstacles { get; set; } = [];
}

/// <summary>The look that enemies of one class wear.</summary>
public sealed class UnitSkin
{
    [JsonPropertyName("id")]
    public ClassType Type { get; set; }

    [JsonConverter(typeof(CardKeyConverter))]
    public string ViewId { get; set; } = "";
}

public sealed class WaveData
{
    /// <summary>Property values of every enemy of the wave.</summary>
    [JsonPropertyName("stats")]
    public List<WaveProperty> WaveProperties { get; set; } = [];
    public List<StepData> Steps { get; set; } = [];
    public List<BaseReward?> Rewards { get; set; } = [];

    /// <summary>Further rewards, of which the hub shows the currencies.</summary>
    public List<BaseReward?> SaveRewards { get; set; } = [];

    [JsonPropertyName("obstacles")]
    public List<ObstacleType[]> Obstacle { get; set; } = [];

    /// <summary>By how much the enemy's castle stands nearer, for each lane.</summary>
    public List<float> ShorterLines { get; set; } = [];
}

public sealed class WaveProperty
{
    public UnitPropertyKey Key { get; set; } = new();
    public string Type { get; set; } = "";
    public float Value { get; set; }
}

/// <summary>Some enemies of one class that come by themselves, and how long until the next step.</summary>
public sealed class StepData
{
    [JsonPropertyName("id")]
    public ClassType Type { get; set; }
    public int Count { get; set; }

    [JsonPropertyName("time")]
    public int Duration { get; set; }
    public float SpawnDelay { get; set; } = 0.1f;

    /// <summary>The weight of each lane.</summary>
    [JsonPropertyName("line_prob")]
    public List<float> LineProbability { get; set; } = [];
}

/// <summary>What may lie on a lane in the way of buildings.</summary>
public enum ObstacleType
{
    None = 0,
    Swamp = 1,
    Ruins = 2,
    Fog = 50,
}
