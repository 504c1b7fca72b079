using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Systems;

/// <summary>Lays the obstacles of the battle on its lanes, before the castles stand.</summary>
sealed class SpawnObstaclesSystem : SetUpFieldSystem
{
    /// <summary>Of those that nobody fights.</summary>
    const float Health = 10;

    protected override void SetUp()
    {
        foreach (var obstacle in state.Value.Obstacles)
            Spawn(obstacle);
    }

    void Spawn(ObstacleInfo obstacle)
    {
        var (line, point) = (obstacle.AssignedLine, obstacle.AssignedPoint);
        var place = locations.Value.Lines[line].BuildingPoints[point].World;
        var entity = world.Spawn(obstacle.AsUnitInfo(), place, line);
        if (obstacle.Type != ObstacleType.Ruins)
        {
            entity.Set(new Health(Health));
            entity.Tag<NotTargetTag>();
        }
        else if (state.Value.BattleInfo.Needed().WaveData.WaveProperties.Find(IsRuinsHealth) is { Value: var health })
            entity.Set(new Health(health));
        else
            entity.Set(new Health(obstacle.Data.GetComponent<HealthComponent>()?.Value ?? Health));
    }

    static bool IsRuinsHealth(WaveProperty property) => property.Key == UnitPropertyKeys.ruinsHealth;
}
