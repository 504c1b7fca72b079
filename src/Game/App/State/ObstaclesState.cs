/*
 * A flat list holds the obstacles, and a lane together with a slot finds one of them. The records
 * are immutable, so a change of hit points means removing one and adding another.
 */
using Vendral.Game.Data;

namespace Vendral.Game.App.State;

/// <summary>What lies on the lanes of the present location.</summary>
public sealed class ObstaclesState
{
    readonly List<ObstacleSaveData> obstacles = [];

    public IReadOnlyList<ObstacleSaveData> ObstaclesData => obstacles;

    public void AddObstacle(ObstacleType type, int line, int slotId, float hp) =>
        obstacles.Add(new(type, line, slotId, hp));

    public ObstacleSaveData? GetSaveData(int line, int slotId) =>
        obstacles.Find(o => o.Line == line && o.SlotId == slotId);

    /// <summary>
    /// Takes away the first match only, and does nothing when the place is empty.
    /// </summary>
    public void RemoveObstacle(int line, int slotId)
    {
        if (GetSaveData(line, slotId) is { } obstacle)
            obstacles.Remove(obstacle);
    }

    public void RemoveAllObstacles() => obstacles.Clear();
}

/// <param name="SlotId">The building point on the lane.</param>
public sealed record ObstacleSaveData(ObstacleType Type, int Line, int SlotId, float Hp);
