using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Features.Offers;

namespace Vendral.Game.Data;

public enum RewardType
{
    Currency = 0,
    Chest = 1,
    Hero = 2,
    Artifact = 3,
    PropertiesUpgrade = 4,
    CategoryUpgrade = 5,
    CurrencyRandom = 6,
    BattleSpeed = 7,
    BattlePassExperience = 8,
    SoftCurrency = 9,
    RandomCard = 10,
    Building = 12,
    Hard = 13,
    Keys = 14,
}

/// <summary>The rarity of a card, and of a place in a chest, where <see cref="AnyRarity"/> means that it is drawn.</summary>
public enum RaritySlot
{
    AnyRarity = -1,
    Common = 0,
    Epic = 1,
    Legendary = 2,
}

/// <summary>Which coefficient turns crystals into gold; <see cref="None"/> is 1.</summary>
public enum TypeOfCrystalsCoefficient
{
    None = 0,
    GoldPack_1 = 1,
    GoldPack_2 = 2,
    GoldPack_3 = 3,
    GoldPack_4 = 4,
    GoldPack_5 = 5,
    UpgradeProperty = 6,
}

/// <summary>What a player receives. Files tell the kinds apart by "reward_type".</summary>
public class BaseReward : IOfferReward
{
    public RewardType RewardType { get; set; }
}

public sealed class CurrencyReward : BaseReward
{
    public CurrencyReward() { }

    public CurrencyReward(CurrencyType currency, double amount, RewardType rewardType = RewardType.Currency)
    {
        RewardType = rewardType;
        Currency = currency;
        Amount = amount;
    }

    public CurrencyType Currency { get; set; }
    public double Amount { get; set; }
}

public sealed class ChestReward : BaseReward
{
    public ChestReward() { }

    public ChestReward(int tier)
    {
        RewardType = RewardType.Chest;
        Tier = tier;
    }

    public int Tier { get; set; }

    /// <summary>It is just this one, whatever the turn of a player's first chests and of those for won battles brings.</summary>
    public bool OutOfTurn { get; set; }
}

/// <summary>Cards of one hero.</summary>
public sealed class HeroReward : BaseReward
{
    public HeroReward() { }

    public HeroReward(string heroKey, int cardsAmount) =>
        (RewardType, HeroKey, CardsAmount) = (RewardType.Hero, heroKey, cardsAmount);

    [JsonConverter(typeof(CardKeyConverter))]
    public string HeroKey { get; set; } = "";
    public int CardsAmount { get; set; }
}

/// <summary>Cards of one tower.</summary>
public sealed class BuildingReward : BaseReward
{
    public BuildingReward() { }

    public BuildingReward(string buildingKey, int cardsAmount) =>
        (RewardType, BuildingKey, CardsAmount) = (RewardType.Building, buildingKey, cardsAmount);

    [JsonPropertyName("key")]
    [JsonConverter(typeof(CardKeyConverter))]
    public string BuildingKey { get; set; } = "";
    public int CardsAmount { get; set; }
}

/// <summary>Cards of one card of this rarity, picked at random.</summary>
public sealed class RandomCardReward : BaseReward
{
    public RandomCardReward() { }

    public RandomCardReward(RaritySlot rarity, int cardsAmount)
    {
        RewardType = RewardType.RandomCard;
        Rarity = rarity;
        CardsAmount = cardsAmount;
    }

    public RaritySlot Rarity { get; set; }
    public int CardsAmount { get; set; }
}

/// <summary>Levels of one unit property.</summary>
public sealed class PropertyUpgradeReward : BaseReward
{
    public PropertyUpgradeReward() { }

    public PropertyUpgradeReward(string propertyId, int upgradeCount)
    {
        RewardType = RewardType.PropertiesUpgrade;
        PropertyId = propertyId;
        UpgradeCount = upgradeCount;
    }

    public string PropertyId { get; set; } = "";
    public int UpgradeCount { get; set; }
}

/// <summary>One level of a property category, which opens the group.</summary>
public sealed class CategoryUpgradeReward : BaseReward
{
    public UnitPropertyCategoryKey CategoryId { get; set; } = new();
    public string GroupId { get; set; } = "";
}

/// <summary>Tells what a chest may hold; it is shown and never granted.</summary>
public sealed class CurrencyRandomReward : BaseReward
{
    [JsonPropertyName("currency")]
    public CurrencyType CurrencyType { get; set; }
    public int Probability { get; set; }
    public int Min { get; set; }
    public int Max { get; set; }
}

/// <summary>Seconds of doubled battle speed.</summary>
public sealed class BattleSpeedReward : BaseReward
{
    public int Amount { get; set; }
}

/// <summary>Points for every battle pass that has started.</summary>
public sealed class BattlePassExperienceReward : BaseReward
{
    public int Amount { get; set; }
}

/// <summary>Gold worth so many crystals at the player's place in the storyline.</summary>
public sealed class SoftCurrencyReward : BaseReward
{
    public SoftCurrencyReward() { }

    public SoftCurrencyReward(RewardType rewardType, double amount, TypeOfCrystalsCoefficient hardCoefficient)
    {
        RewardType = rewardType;
        Amount = amount;
        HardCoefficient = hardCoefficient;
    }

    public double Amount { get; set; }

    [JsonPropertyName("hard_coef")]
    public TypeOfCrystalsCoefficient HardCoefficient { get; set; }
}

/// <summary>Reads a reward as the record of its "reward_type". Kinds without a record read as no reward.</summary>
public sealed class RewardJsonConverter : JsonConverter<BaseReward>
{
    internal Action<JsonNode>? OnRead { get; init; }

    public override BaseReward? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var reward = JsonNode.Parse(ref reader);
        if (reward != null)
            OnRead?.Invoke(reward);
        try
        {
            return RecordOf(reward, options) is { } record ? (BaseReward?)reward.Deserialize(record, options) : null;
        }
        catch (JsonException e)
        {
            // a new one gets the place in the file, where this one counts from the reward's beginning
            throw new JsonException(e.Message);
        }
    }

    public override void Write(Utf8JsonWriter writer, BaseReward value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value, value.GetType(), options);

    static Type? RecordOf(JsonNode? reward, JsonSerializerOptions options) =>
        ((reward as JsonObject)?["reward_type"]?.Deserialize<RewardType>(options) ?? RewardType.Currency) switch
        {
            RewardType.Currency => typeof(CurrencyReward),
            RewardType.Chest => typeof(ChestReward),
            RewardType.Hero => typeof(HeroReward),
            RewardType.PropertiesUpgrade => typeof(PropertyUpgradeReward),
            RewardType.CategoryUpgrade => typeof(CategoryUpgradeReward),
            RewardType.CurrencyRandom => typeof(CurrencyRandomReward),
            RewardType.BattleSpeed => typeof(BattleSpeedReward),
            RewardType.BattlePassExperience => typeof(BattlePassExperienceReward),
            RewardType.SoftCurrency => typeof(SoftCurrencyReward),
            RewardType.RandomCard => typeof(RandomCardReward),
            RewardType.Building => typeof(BuildingReward),
            _ => null,
        };
}
