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
    const string Owed = "arena_owed";
    const string Enemy = "arena_enemy";
    const string Abandoned = "arena_abandoned";

    public string Key => "player_state";

    /// <summary>At this start no server knew him.</summary>
    public bool IsNewPlayer { get; private set; }

    /// <summary>When the game was first started with this save, by the server's clock.</summary>
    public long StartGameDate { get; set; }

    /// <summary>What his battles have earned him in the arena.</summary>
    public int ArenaPoints { get; set; }

    /// <summary>Results that are in those points but not yet on the server, the oldest first.</summary>
    public List<OwedResult> ArenaOwed { get; private set; } = [];

    /// <summary>Against whom the server has begun a battle that has no result yet; empty for none.</summary>
    public string ArenaEnemy { get; set; } = "";

    /// <summary>Points that a battle has cost which he left, until he is told.</summary>
    public int AbandonedPoints { get; set; }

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
        ArenaOwed = [.. (data.Get(Owed) as JsonArray ?? []).Select(OwedResult.Read).OfType<OwedResult>()];
        ArenaEnemy = data.Text(Enemy);
        AbandonedPoints = data.Int(Abandoned);
    }

    public JsonObject CreateSave()
    {
        var data = ToJson();
        data[StartDate] = $"{StartGameDate}";
        data[Points] = ArenaPoints;
        data[Owed] = new JsonArray([.. ArenaOwed.Select(result => result.ToJson())]);
        data[Enemy] = ArenaEnemy;
        data[Abandoned] = AbandonedPoints;
        return data;
    }
}

/// <param name="Total">His points after the battle.</param>
/// <param name="Enemy">Empty for a battle that the server did not begin.</param>
public sealed record OwedResult(bool Win, int Total, string Enemy)
{
    /// <summary>Null for one that has lost its total.</summary>
    public static OwedResult? Read(JsonNode? json) =>
        json.Get("total").AsInt() is { } total ? new(json.Bool("win"), total, json.Text("enemy")) : null;

    public JsonObject ToJson() =>
        new()
        {
            ["win"] = Win,
            ["total"] = Total,
            ["enemy"] = Enemy,
        };
}
