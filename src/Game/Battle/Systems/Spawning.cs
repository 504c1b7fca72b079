using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

// Units come in two steps: somebody wants one, and before the fight of the frame it is one.

/// <summary>Lays the obstacles of the battle on its lanes, before the castles stand.</summary>
sealed class SpawnObstaclesSystem : ISystem
{
    /// <summary>Of those that nobody fights.</summary>
    const float Health = 10;

    [With(typeof(SpawnPlayerCycleTag))]
    readonly Filter cycle = null!;

    [With(typeof(MainPlayerCastleTag), typeof(PlayerTag)), Without(typeof(SummonedUnitTag))]
    readonly Filter castles = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly World world = null!;

    public void Run()
    {
        if (cycle.Count == 0 || castles.Count > 0)
            return;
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
            entity.Get<NotTargetTag>();
        }
        else if (state.Value.BattleInfo.Needed().WaveData.WaveProperties.Find(IsRuinsHealth) is { Value: var health })
            entity.Set(new Health(health));
        else
            entity.Set(new Health(obstacle.Data.GetComponent<HealthComponent>()?.Value ?? Health));
    }

    static bool IsRuinsHealth(WaveProperty property) => property.Key == UnitPropertyKeys.ruinsHealth;
}

/// <summary>Puts a castle of either side on every lane as soon as a battle begins.</summary>
sealed class SpawnPlayerUnitsWaveSystem : ISystem
{
    [With(typeof(SpawnPlayerCycleTag))]
    readonly Filter cycle = null!;

    [With(typeof(MainPlayerCastleTag), typeof(PlayerTag)), Without(typeof(SummonedUnitTag))]
    readonly Filter castles = null!;
    readonly LazyInject<BattleState> state = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly LazyInject<CardsConfig> cards = new();
    readonly World world = null!;

    public void Run()
    {
        if (cycle.Count == 0 || castles.Count > 0)
            return;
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
        castle.Get<CastleTag>();
        castle.Get<TTag>();
        castle.Set(new TimeSpawnHero(cards.Value.SpawnTime));
    }
}

/// <summary>Makes units of those who are to become such.</summary>
sealed class UnitSpawnSystem : ISystem
{
    [With(typeof(UnitSpawn))]
    readonly Filter requests = null!;
    readonly LazyInject<HeroesManager> heroes = new();
    readonly World world = null!;

    public void Run() => requests.EachApart(this, static (system, unit) => system.Spawn(unit));

    void Spawn(Entity unit)
    {
        var (info, position, line) = unit.Get<UnitSpawn>();
        unit.Remove<UnitSpawn>();
        unit.Set<Position>(position);
        unit.Set(new AssignedLine(line));
        try
        {
            info.SetupEntity(unit, world);
        }
        catch
        {
            // half a unit would stand in everybody's way
            unit.Get<Destroy>();
            throw;
        }
        if (heroes.OrNull?.GetStatValue(info.Id, StatKeys.Power) is > 0 and var power)
            unit.Set(new Power(power));
    }
}

/// <summary>Lets those die whose summoner is dead or gone.</summary>
sealed class SummonSystem : ISystem
{
    [With(typeof(Summoner), typeof(Health))]
    readonly Filter summoned = null!;

    public void Run()
    {
        foreach (var unit in summoned)
            if (unit.Get<Summoner>().Entity is var summoner && (!summoner.Exists || summoner.IsDead()))
                unit.Get<Health>().SetValue(0);
    }
}
