using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Systems;

/// <summary>Raises a building by one level when its <see cref="BuildingTime"/> is over.</summary>
sealed class BuildAfterTimeSystem : ISystem
{
    [With(typeof(BuildingTime), typeof(BuildingLevel), typeof(BuildingData))]
    readonly Filter buildingFilter = null!;
    readonly LazyInject<HeroesManager> heroes = new();
    readonly LazyInject<WatchPosts> posts = new();
    readonly LazyInject<BattleVfxController> vfx = new();

    public void Run() => buildingFilter.EachApart(this, static (system, building) => system.Count(building));

    void Count(Entity building)
    {
        var time = building.Get<BuildingTime>();
        var timer = time.Timer;
        building.CreateTimer(ref timer, EntityType.Battle, time.Value, time.Value, true);
        building.Set(time with { Timer = timer });
        if (!timer.Get<Timer>().IsCompleted)
            return;
        timer.Tag<Destroy>();
        building.Remove<BuildingTime>();
        var stats = NextStats(building.Get<BuildingData>(), building.Get<BuildingLevel>().Value);
        building.Get<PendingUpgrade>().Merge(stats);
        building.Get<BuildingLevel>().Value++;
        if (building.Try<UpgradeEffect>(out var shown) && shown.Category?.Asset is { } effect)
            vfx.OrNull?.CreateEffect(effect, building);
    }

    /// <summary>Factors do not add up: the last one of a stat multiplies what the card and its stars say.</summary>
    Dictionary<UnitPropertyKey, float> NextStats(BuildingData data, int level)
    {
        var id = data.MetaData.Id;
        var card = heroes
            .Value.GetStats(id, heroes.Value.GetSaveData(id)?.Level ?? 1)
            .ToDictionary(stat => stat.Key, stat => posts.Value.Strengthen(id, stat.Key, stat.Value));
        var stats = new Dictionary<UnitPropertyKey, float>(card);
        foreach (var stat in data.BattleData.Levels.Where(l => l.Id <= level).SelectMany(l => l.Stats))
            stats[stat.Key] = card[stat.Key] * stat.ValueFactor;
        return stats;
    }
}
