/*
 * Serves a list of banners from the settings, with names in the sender's language, and icon files
 * by name.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>The list of the makers' other games, and their icons.</summary>
sealed class OtherGames : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands => new() { ["games/banners"] = Banners };

    public override Dictionary<string, Func<Query, byte[]>> Downloads => new() { ["games/icon"] = Icon };

    JsonObject Banners(Query query)
    {
        // A copy, because the names are replaced below and a node can hang in only one tree; the
        // settings must stay whole for the next request.
        var banners = Setup.StandIns["banners"]?.DeepClone().AsArray() ?? [];
        // A name given as an object by language, like {"en": "Farm", "de": "Hof"}, becomes "Hof"
        // for "de" and "Farm" for a language it lacks. A name that is plain text stays.
        foreach (var banner in banners)
            if (banner?["name"] is JsonObject names)
                banner["name"] = (names[query.Language] ?? names["en"])?.DeepClone();
        return new() { ["banners"] = banners };
    }

    /// <summary>
    /// The requested name is only a key into GameIcons; the path comes from the setup.
    /// </summary>
    byte[] Icon(Query query) =>
        Setup.GameIcons.TryGetValue(query["name"], out var path)
            ? File.ReadAllBytes(path)
            : throw new RefusedException(Refusal.Invalid, "There is no such icon.");
}
