using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>The list of the makers' other games, and their icons.</summary>
sealed class OtherGames : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["games/banners"] = _ => new JsonObject { ["banners"] = Setup.StandIns["banners"]?.DeepClone() } };

    public override Dictionary<string, Func<Query, byte[]>> Downloads => new() { ["games/icon"] = Icon };

    byte[] Icon(Query query) =>
        Setup.GameIcons.TryGetValue(query["name"], out var path)
            ? File.ReadAllBytes(path)
            : throw new RefusedException(Refusal.Invalid, "There is no such icon.");
}
