using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.Clans.Core;

public sealed partial class ClanEventsParams
{
    public ClanBattleParams Battle { get; init; } = new();
}

/// <summary>The prizes are written as the game's own rewards are, the first place first.</summary>
public sealed class ClanBattleParams
{
    /// <summary>So many seconds before its start a battle is announced.</summary>
    public float TimeToAlert { get; init; }

    /// <summary>So many of the clan's best members win a prize of their own.</summary>
    [JsonPropertyName("pers_prizes_count")]
    public int NumberOfPersonalPrizes { get; init; }

    /// <summary>For each member, by the clan's place.</summary>
    public IReadOnlyList<JsonArray> ClanPrizes { get; init; } = [];

    /// <summary>By the member's place in his clan.</summary>
    [JsonPropertyName("pers_prizes")]
    public IReadOnlyList<JsonArray> PersonalPrizes { get; init; } = [];

    /// <summary>What else a game wants to set.</summary>
    public JsonObject AdditionalInfo { get; init; } = [];

    public string GetAdditionalString(string key, string otherwise) => AdditionalInfo.Get(key).Scalar() ?? otherwise;

    public float GetAdditionalFloat(string key, float otherwise) =>
        float.TryParse(AdditionalInfo.Get(key).Scalar(), CultureInfo.InvariantCulture, out var value)
            ? value
            : otherwise;
}
