/*
 * Splits targets by whether they carry ObstacleData, and which half passes is settled when the
 * component creates its task.
 */
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

public enum ObstacleFilterType
{
    Obstacle = 0,
    ExcludeObstacle = 1,
}

public sealed class ObstacleFilterTypeOverrideData : OverrideData<ObstacleFilterType>;

/// <summary>What lies in the way of buildings, or anything else.</summary>
public sealed class ObstacleFilter : TargetFilter<ObstacleFilterTask>
{
    public ObstacleFilterType FilterType { get; init; }

    protected override ObstacleFilterTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, FilterType));
}

/// <summary>
/// Shared stays None because a party in the Muster does not record ObstacleData: its members could
/// differ here, and one speaker could not answer for them.
/// </summary>
public sealed class ObstacleFilterTask(ObstacleFilterType filterType) : TargetFilterTask
{
    public override bool Check(Entity target, Entity skill, Entity invoker) =>
        filterType switch
        {
            ObstacleFilterType.Obstacle => target.Has<ObstacleData>(),
            ObstacleFilterType.ExcludeObstacle => !target.Has<ObstacleData>(),
            _ => throw new NotImplementedException($"{filterType}"),
        };
}
