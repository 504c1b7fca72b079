using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Tests.Battle;

public sealed class SummonTests : IDisposable
{
    readonly UnitBlueprintData kid = new() { Components = [new HealthComponent { Value = 5 }] };

    readonly BattleField battle = new();
    readonly Entity summoner;

    public SummonTests()
    {
        kid.SetId("kid");
        summoner = battle.Spawn(new() { Components = [new HealthComponent { Value = 9 }] }, false, new(1, 1));
        summoner.Set(new AssignedLine(2));
    }

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Summons_come_to_the_targets_in_turn_and_go_with_their_summoner_or_their_time()
    {
        var skill = MakeSkill();
        skill.Get<SelectedTargets>().Init([MakeTarget(new(10, 0)), MakeTarget(new(20, 0))]);
        var action = new SummonUnitAction
        {
            Unit = kid,
            Count = 3,
            Lifetime = 1,
            SpawnOffsetY = 2,
        };
        action.Create(null).Execute(summoner, skill, battle.World);
        var kids = summoner.Get<HaveSummonTag>().EntityList;
        // Three summons share two targets, so the index wraps round: first, second, first again.
        // SpawnOffsetY lifts each place by 2.
        Assert.Equal([new(10, 2), new(20, 2), new(10, 2)], kids.Select(k => k.Get<Position>().Value));
        // Summons take over the side and the line of their summoner.
        Assert.All(kids, k => Assert.True(k.Has<AITag>() && k.Get<AssignedLine>().Value == 2));
        Assert.Equal(5, kids[0].Get<Health>().CurrentValue);
        // A lifetime of 1 outlasts 30 frames but not 70.
        battle.Run(30);
        Assert.True(kids[0].Exists && !kids[0].IsDead());
        battle.Run(40);
        Assert.False(kids[0].Exists);

        action.Create(null).Execute(summoner, skill, battle.World);
        summoner.Get<Health>().SetValue(0);
        battle.Run(3);
        Assert.All(summoner.Get<HaveSummonTag>().EntityList, k => Assert.False(k.Exists));
    }

    [Fact]
    public void Those_who_gather_round_somebody_take_free_places_and_upgrades_bring_more_at_once()
    {
        var skill = MakeSkill();
        var action = new SummonUnitRadiusLimitAction
        {
            Unit = kid,
            RadiusSpawnMin = 2,
            RadiusSpawnMax = 2,
        };
        // The task is kept in a variable because the upgrade has to reach the one that has already
        // summoned.
        var task = (SummonUnitRadiusLimitTask)action.Create(null);
        task.Execute(summoner, skill, battle.World);
        // The first kid stands level with the summoner, at the same height of 1.
        Assert.Equal([1], FindKids().Select(k => k.Y));
        // The upgrade sets the number to 4 and brings the three missing kids without another
        // Execute.
        task.ApplyEffect(new ExactDataEntity(skill, 4));
        var places = FindKids();
        // Rounding merges kids that stand almost on one spot, so four distinct places prove that
        // none was taken twice.
        Assert.Equal(4, places.Select(p => (MathF.Round(p.X), MathF.Round(p.Y))).Distinct().Count());
        Assert.All(places, p => Assert.Equal(2, Vector2.Distance(p, new(1, 1)), 0.001f));
    }

    List<Vector2> FindKids() => [.. battle.World.Having<SummonedUnitTag>().Select(k => k.Get<Position>().Value)];

    Entity MakeSkill()
    {
        var skill = battle.New();
        // The upgrade is handed just the skill, and this component is the skill's link to its
        // summoner.
        skill.Set(new Invoker(summoner));
        return skill;
    }

    Entity MakeTarget(Vector2 place)
    {
        var target = battle.New();
        target.Set<Position>(place);
        return target;
    }
}
