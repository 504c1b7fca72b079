using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>What enemies play with: the last deck whose scores the player has reached.</summary>
public sealed class DeckEnemiesConfig : Config<DeckEnemiesConfig>
{
    /// <summary>In ascending order of scores.</summary>
    public List<DeckData> Decks { get; set; } = [];

    /// <summary>The deck until the first tutorial episode is complete.</summary>
    [JsonPropertyName("tutor_deck")]
    public DeckData TutorialDeck { get; set; } = new();
}

public sealed class DeckData
{
    public int Id { get; set; }

    /// <summary>Arena points.</summary>
    public int Scores { get; set; }
    public List<CardData> Cards { get; set; } = [];
}

public sealed class CardData
{
    /// <summary>The unit's id; an empty one is no card.</summary>
    [JsonConverter(typeof(CardKeyConverter))]
    public string CardId { get; set; } = "";
    public int Level { get; set; }
    public int Count { get; set; }
}
