using System.Text.Json.Nodes;

namespace Vendral.Clans.Badges;

/// <summary>Levels by their badge, as a save holds them.</summary>
static class BadgeLevels
{
    public static JsonArray ToJson(Dictionary<string, int> levels) =>
        [.. levels.Select(pair => new JsonObject { ["id"] = pair.Key, ["level"] = pair.Value })];

    public static void Read(JsonNode? data, Dictionary<string, int> levels)
    {
        levels.Clear();
        foreach (var entry in data as JsonArray ?? [])
            if (entry is JsonObject)
                levels[entry.Text("id")] = entry.Int("level");
    }
}
