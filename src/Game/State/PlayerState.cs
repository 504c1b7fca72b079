using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Game.State;

/// <summary>Who the player is among all others.</summary>
public sealed class PlayerState : LocalPlayer, ISaveObserver
{
    const double MinScore = 100;
    const string StartDate = "strtgmdt";
    const string Points = "arena_points";

    public string Key => "player_state";

    /// <summary>At this start no server knew him.</summary>
    public bool IsNewPlayer { get; private set; }

    /// <summary>When the game was first started with this save, by the server's clock.</summary>
    public long StartGameDate { get; set; }

    /// <summary>What his battles have earned him in the arena.</summary>
    public int ArenaPoints { get; set; }

    public void Init()
    {
        if (DI.Get<ISaveManager>("core") is { } save)
            save.AddObserver(this);
        IsNewPlayer = Id.Length == 0;
    }

    public void UpdateScore(double value) => Score = Math.Max(MinScore, value);

    public void ReadSave(JsonNode? data)
    {
        FromJson(data ?? new JsonObject());
        StartGameDate = data.Long(StartDate, TimeModule.ActualTime);
        ArenaPoints = data.Int(Points);
    }

    public JsonObject CreateSave()
    {
        var data = ToJson();
        data[StartDate] = $"{StartGameDate}";
        data[Points] = ArenaPoints;
        return data;
    }
}
