using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Puts a castle of either side on every lane as soon as a battle begins.</summary>
sealed class SpawnPlayerUnitsWaveSystem : SetUpFieldSystem
{
    readonly LazyInject<CardsConfig> cards = new();

    protected override void SetUp()
    {
        for (var line = 0; line < locations.Value.Lines.Count; line++)
        {
            var points = locations.Value.Lines[line];
            Spawn<MainPlayerCastleTag>(state.Value.PlayerArmy.Needed().Castle, points.EnemyCastlePoint, line);
            Spawn<MainEnemyCastleTag>(state.Value.EnemyArmy.Needed().Castle, points.PlayerCastlePoint, line);
        }
    }

    void Spawn<TTag>(UnitInfo unit, Node place, int line)
        where TTag : struct
    {
        var castle = world.Spawn(unit, place.World, line);
        castle.Tag<CastleTag>();
        castle.Tag<TTag>();
        castle.Set(new TimeSpawnHero(cards.Value.SpawnTime));
    }
}
