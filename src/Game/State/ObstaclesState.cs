using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.State;

/// <summary>What lies on the lanes of the present location.</summary>
public sealed class ObstaclesState : BaseState
{
    const string List = "obstacles";

    public override string Key => "obstacles_state";
    public List<ObstacleSaveData> ObstaclesData { get; } = [];

    public override void ReadSaveData(JsonNode data)
    {
        ObstaclesData.Clear();
        foreach (var o in data.Get(List) as JsonArray ?? [])
            AddObstacle((ObstacleType)o.Int("type"), o.Int("line"), o.Int("slot_id"), o.Float("hp"));
    }

    public override void CreateSaveData(JsonObject data) =>
        data[List] = new JsonArray([
            .. ObstaclesData.Select(o => new JsonObject
            {
                ["type"] = (int)o.Type,
                ["line"] = o.Line,
                ["slot_id"] = o.SlotId,
                ["hp"] = o.Hp,
            }),
        ]);

    public void AddObstacle(ObstacleType type, int line, int slotId, float hp) =>
        ObstaclesData.Add(new(type, line, slotId, hp));

    public void RemoveAllObstacles() => ObstaclesData.Clear();
}

/// <param name="SlotId">The building point on the lane.</param>
public sealed record ObstacleSaveData(ObstacleType Type, int Line, int SlotId, float Hp);
