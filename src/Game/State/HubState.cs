using System.Text.Json.Nodes;

namespace Vendral.Game.State;

/// <summary>What the player has met so far: attractions, and the places of the main menu that are no longer empty.</summary>
public sealed class HubState : BaseState
{
    const string Met = "met";

    readonly HashSet<string> met = [];

    public override string Key => "hub";

    public bool HasMet(string name) => met.Contains(name);

    /// <summary>True only the first time that it is asked for a name.</summary>
    public bool Meet(string name)
    {
        if (!met.Add(name))
            return false;
        Save();
        return true;
    }

    public override void ReadSaveData(JsonNode data)
    {
        met.Clear();
        met.UnionWith(data.Text(Met).Split(' ', StringSplitOptions.RemoveEmptyEntries));
    }

    public override void CreateSaveData(JsonObject data) => data[Met] = string.Join(' ', met.Order());
}
