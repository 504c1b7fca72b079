using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

public sealed class ChestsConfig : Config<ChestsConfig>
{
    public const int FreeTier = 10;
    public const int ExtraWinTier = 20;

    /// <summary>The most chests that a player holds.</summary>
    [JsonPropertyName("slots_count")]
    public int ChestsCount { get; set; }

    /// <summary>Crystals for each second that is left until a chest opens.</summary>
    public float UnlockPricePerSecond { get; set; }

    /// <summary>Seconds between two free chests.</summary>
    public long FreeChestInterval { get; set; }

    /// <summary>Wins that earn an extra chest, and the most of those in a day.</summary>
    public int WinChestInterval { get; set; }
    public int WinChestMaxInDay { get; set; }

    /// <summary>The tiers of the chests won in battles, over and over.</summary>
    public int[] ChestsQueue { get; set; } = [];

    /// <summary>How many times as easily as others a card is drawn that the player lacks.</summary>
    public int LotsOfMissingCard { get; set; } = 1;

    /// <summary>Who pays for the rest of a countdown sees at once what is in the chest. Otherwise it waits for a tap.</summary>
    public bool OpensWhenPaid { get; set; }

    [JsonPropertyName("tutor_chest")]
    public ChestData[] TutorialChests { get; set; } = [];
    public List<ChestData> Chests { get; set; } = [];

    /// <summary>
    /// A chest by its tier; tier 0 is the tutorial chest of this number, or the last one. For a tier that only another
    /// balance has stands the nearest lower one.
    /// </summary>
    public ChestData GetChestData(int tier, int tutorialTier)
    {
        if (tier == 0 && TutorialChests.Length > 0)
            return TutorialChests[Math.Clamp(tutorialTier, 0, TutorialChests.Length - 1)];
        var nearest = Chests[0];
        // countdowns ask in every frame, and a query would leave garbage
        foreach (var chest in Chests)
            if (chest.Tier <= tier && (chest.Tier > nearest.Tier || nearest.Tier > tier))
                nearest = chest;
        return nearest;
    }
}

public sealed class ChestData
{
    public int Tier { get; set; }

    [JsonPropertyName("rare_description")]
    public List<RarityDescription> RarityDescriptions { get; set; } = [];

    /// <summary>One card for each.</summary>
    public List<RaritySlot> CardSlots { get; set; } = [];

    /// <summary>Granted before the cards.</summary>
    public List<BaseReward?> Rewards { get; set; } = [];

    /// <summary>Granted after the drawn cards.</summary>
    [JsonPropertyName("cards_by_default")]
    public List<BaseReward?> DefaultCards { get; set; } = [];
    public string TitleKey { get; set; } = "";

    /// <summary>Seconds.</summary>
    public int TimeToOpen { get; set; }
}

/// <summary>How likely a chest draws a rarity, and how many cards come of it.</summary>
public sealed class RarityDescription
{
    /// <summary>How often one chest may draw it; less than 0 is without end.</summary>
    public int MaxCount { get; set; }
    public RaritySlot Rarity { get; set; }
    public int Weight { get; set; }
    public int MinCards { get; set; }

    /// <summary>One more than the most.</summary>
    [JsonPropertyName("max_cards")]
    public int MaxCard { get; set; }
}
