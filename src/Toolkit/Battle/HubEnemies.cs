using Vendral.Game;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;

namespace Vendral.Toolkit.Battle;

public struct SpawnEnemyHubTag;

public struct SpawnBuildingHubTag;

/// <summary>Marks the field behind a screen of the hub as one on which enemies of its own may come on.</summary>
public static class HubEnemies
{
    extension(LocationMode mode)
    {
        public void StartSpawnHubEnemy()
        {
            var world = DI.Need<GameSystems>().World;
            if (world.Having<SpawnEnemyHubTag>().Any())
                return;
            var mark = world.CreateEntity(EntityType.Battle);
            mark.Tag<SpawnEnemyHubTag>();
            mark.Tag<SpawnBuildingHubTag>();
        }

        public void EndSpawnHubEnemy()
        {
            foreach (var mark in DI.Need<GameSystems>().World.Having<SpawnEnemyHubTag>())
                mark.Tag<Destroy>();
        }
    }
}
