using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Systems;

/// <summary>Of the units that the player has just placed, makes towers buildings and marks the heroes who come back.</summary>
sealed class PlacedCardSystem : ISystem
{
    [With(typeof(UnitSpawn), typeof(UnitWaveInfo)), Without(typeof(HeroTag))]
    readonly Filter placed = null!;

    [With(typeof(HeroTag)), Without(typeof(DeathHandledTag))]
    readonly Filter standingHeroes = null!;

    [With(typeof(SpawnHeroEvent))]
    readonly Filter waitingHeroes = null!;
    readonly LazyInject<IConfigsProvider> provider = new();
    readonly LazyInject<UpgradeBuildingsConfig> buildings = new();
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<LocationsController> locations = new();
    ExtrasConfig Extras => field ??= provider.Value.GetConfig<ExtrasConfig>().Needed();

    public void Run() => placed.EachApart(this, static (system, unit) => system.Mark(unit));

    void Mark(Entity unit)
    {
        var spawn = unit.Get<UnitSpawn>();
        var card = spawn.UnitInfo;
        if (!card.IsPlayer)
            return;
        if (card.MainClass == ClassType.ProtectiveTower)
            MakeBuilding(unit, spawn);
        else if (Extras.ReturningHeroes.Any(hero => hero.Id == card.Id) && !StandsOrWaits(card.Id))
            unit.Tag<HeroTag>();
    }

    void MakeBuilding(Entity tower, UnitSpawn spawn)
    {
        var id = spawn.UnitInfo.Id;
        var points = locations.Value.Lines[spawn.Line].BuildingPoints;
        tower.Set(
            new BuildingPosition(points.Index().MinBy(p => Vector2.Distance(p.Item.World, spawn.Position)).Index)
        );
        tower.Set(new BuildingLevel(1));
        tower.Set(
            new BuildingData(
                heroes.Value.GetUpgradeData(id).Needed(),
                buildings.Value.Buildings.Find(b => b.Id == id).Needed()
            )
        );
        if (Extras.TowerLevelTime > 0)
            tower.Set(new BuildingTime(Extras.TowerLevelTime));
    }

    /// <summary>Only one of a kind comes back, or each card that is played would add one for good.</summary>
    bool StandsOrWaits(string id)
    {
        foreach (var hero in standingHeroes)
            if ((hero.Try<UnitSpawn>(out var spawn) ? spawn.UnitInfo : hero.Get<UnitData>().UnitInfo).Id == id)
                return true;
        foreach (var request in waitingHeroes)
            if (request.Get<SpawnHeroEvent>().IdHero == id)
                return true;
        return false;
    }
}
