using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.Server.Clans;

/// <summary>What the content says about the clan server.</summary>
public sealed record ClanRules
{
    static readonly JsonSerializerOptions options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectRequiredConstructorParameters = true,
    };

    /// <summary>Those that the troupe sends.</summary>
    public required string[] Stickers { get; init; }

    /// <summary>The cards that the troupe asks for, by name.</summary>
    public required string[] Wishes { get; init; }

    /// <summary>The same, as clients know them.</summary>
    [JsonIgnore]
    public Wish[] WishedCards { get; init; } = [];

    /// <summary>Null where clans have none.</summary>
    public PerkRules? Perks { get; init; }

    /// <summary>Null where there is no such event.</summary>
    public VersusRules? Versus { get; init; }

    /// <summary>The chat also shows applications, photos, rises in the top and duels.</summary>
    public bool Extras { get; init; }

    /// <summary>What the troupe says: by language, then by occasion.</summary>
    [JsonIgnore]
    public Dictionary<string, Dictionary<string, string[]>> Scripts { get; init; } = [];

    /// <param name="scripts">The text of each language's file.</param>
    /// <param name="findCard">By its name.</param>
    public static ClanRules Read(string rules, IReadOnlyDictionary<string, string> scripts, Func<string, Wish> findCard)
    {
        var read = Parse<ClanRules>(rules);
        return read with
        {
            WishedCards = Array.ConvertAll(read.Wishes, name => findCard(name)),
            Scripts = scripts.ToDictionary(file => file.Key, file => Parse<Dictionary<string, string[]>>(file.Value)),
        };
    }

    /// <summary>A language without a script hears the English one.</summary>
    /// <param name="number">Any; it goes round the lines of the occasion.</param>
    internal string Line(string language, string occasion, long number = 0)
    {
        var lines = (Scripts.GetValueOrDefault(language) ?? Scripts["en"])[occasion];
        return lines[number % lines.Length];
    }

    static T Parse<T>(string text) =>
        JsonSerializer.Deserialize<T>(text, options) ?? throw new JsonException("The document is empty.");
}

/// <summary>So many of a card.</summary>
/// <param name="Type">Its rarity.</param>
/// <param name="Id">Its place among all cards, from 1.</param>
public sealed record Wish(int Type, long Id, int Value);

public sealed record PerkRules(int Count, int MaxLevel, int WinsForPoint);

/// <param name="BossId">Among the points, from 1.</param>
/// <param name="EnergyTime">Seconds in which one comes back.</param>
/// <param name="Buys">Of full energy, in one round.</param>
public sealed record VersusRules(MapPoint[] Points, int BossId, int MinStars, int MaxEnergy, int EnergyTime, int Buys);

/// <param name="Stars">For a win there.</param>
/// <param name="Bonus">For the clan that holds it.</param>
public sealed record MapPoint(int Stars, int Bonus);
