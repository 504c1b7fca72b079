using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>All cards that a player can collect, heroes and towers alike.</summary>
public sealed class CardsConfig : Config<CardsConfig>
{
    public int SpawnTime { get; set; }
    public List<CardsData> Cards { get; set; } = [];

    /// <summary>Those that the player can collect and that have levels in a table.</summary>
    public List<CardsData> GetAvailable(List<UpgradeData> levels) =>
        Cards.FindAll(c => c.IsAvailable && levels.Exists(l => l.Id == c.Key));
}

public sealed class CardsData
{
    /// <summary>The unit's id.</summary>
    [JsonConverter(typeof(CardKeyConverter))]
    public string Key { get; set; } = "";

    /// <summary>For logs.</summary>
    public string Name { get; set; } = "";

    [JsonPropertyName("isAvailable")]
    public bool IsAvailable { get; set; }
    public RaritySlot Rarity { get; set; } = RaritySlot.AnyRarity;

    /// <summary>Counted from 1. Before this act neither chance nor crystals bring it.</summary>
    public int Act { get; set; } = 1;
}

/// <summary>The places of the hero deck.</summary>
public sealed class SlotsConfig : Config<SlotsConfig>
{
    [JsonPropertyName("count_slots")]
    public int CountSlot { get; set; }

    /// <summary>The first price is that of place 1.</summary>
    [JsonPropertyName("price_buy_slot")]
    public List<int> PriceBuySlots { get; set; } = [];
}

/// <summary>The places of the tower deck.</summary>
public sealed class BuildingSlotsConfig : Config<BuildingSlotsConfig>
{
    public List<BuildingSlot> BuildingSlots { get; set; } = [];
}

public sealed class BuildingSlot
{
    /// <summary>Counted from 1.</summary>
    public int Id { get; set; }

    /// <summary>0: it comes with the subscription; else it is sold for <see cref="Price"/> crystals.</summary>
    public int Level { get; set; }
    public float Price { get; set; }
}
