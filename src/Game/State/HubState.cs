using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>What the main menu has shown to the player so far.</summary>
public sealed class HubState : BaseState
{
    const string Met = "met";

    readonly HashSet<string> met = [];

    public override string Key => "hub";

    public bool HasMet(string place) => met.Contains(place);

    /// <summary>True only the first time that it is asked for a place.</summary>
    public bool Meet(string place)
    {
        if (!met.Add(place))
            return false;
        Save();
        return true;
    }

    public override void ReadSaveData(JsonNode data) =>
        met.UnionWith(data.Text(Met).Split(' ', StringSplitOptions.RemoveEmptyEntries));

    public override void CreateSaveData(JsonObject data) => data[Met] = string.Join(' ', met.Order());
}
