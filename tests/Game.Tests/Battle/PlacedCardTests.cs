/*
 * Follows units in a QuietBattle from the moment they are placed: towers that rise, heroes that
 * return, upgrades that reach them, and shots whose target is gone. Each test plays its units,
 * lets the battle run up to the moment in question, and compares components with values read
 * earlier. Those values must be taken before the change, as the components are altered in place.
 * The player's profile decides in two tests whether the feature is there at all: with null nothing
 * rises or returns.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>What becomes of units after they were placed.</summary>
public sealed class PlacedCardTests
{
    [Theory]
    [InlineData(null, 1, 1)]
    [InlineData("everything", 2, 1.2f)]
    public void A_tower_is_a_building_and_rises_once_where_towers_do(string? profile, int level, float factor)
    {
        using var battle = new QuietBattle(
            new()
            {
                Profile = profile,
                Level = 3,
                Deck = ["post", "inkwell"],
            }
        );
        var tower = battle.Play("units/post", true, battle.Point(1));
        var inkwell = battle.Play("units/inkwell", true, battle.Point(0));
        var enemy = battle.Play("units/post", false, battle.Point(4));
        // Read at level 1, as the expected values are these times the factor.
        var (health, power) = (tower.Get<Health>().TotalValue, tower.Get<Power>().Value);
        Assert.False(enemy.Has<BuildingData>());
        // The enemy's post was only needed to show that his side gets no BuildingData, and it
        // leaves before the long wait.
        enemy.Get<Destroy>();

        // At 14.8 the tower is still at level 1. After 20 more it is at level 2 and no higher,
        // with health and power at 1.2 times the old values, so 100 would be 120.
        battle.Run(14.8f);
        Assert.Equal((1, 1), (tower.Get<BuildingPosition>().Value, tower.Get<BuildingLevel>().Value));
        battle.Run(20);

        Assert.True(tower.Get<BuildingData>().BattleData.ShowRange);
        Assert.Equal((level, level), (tower.Get<BuildingLevel>().Value, inkwell.Get<BuildingLevel>().Value));
        Assert.Equal((health * factor, power * factor), (tower.Get<Health>().TotalValue, tower.Get<Power>().Value));
        Assert.Empty(battle.Errors);
    }

    [Theory]
    [InlineData(null, 0)]
    [InlineData("everything", 1)]
    public void One_hero_of_a_kind_returns_with_the_stats_of_his_card(string? profile, int returning)
    {
        using var battle = new QuietBattle(
            new()
            {
                Profile = profile,
                Level = 5,
                Deck = ["ember", "guard"],
            }
        );
        Entity[] units = [Play("ember"), Play("ember"), Play("guard")];
        var stats = Stats(units[0]);
        // The range takes none of the units or just the first, so neither the second ember nor the
        // guard may be a hero.
        Assert.Equal(units[..returning], battle.World.Having<HeroTag>());

        foreach (var unit in units)
            unit.Get<Health>().SetValue(0);
        battle.Run(1);
        // An ember played while the hero is away doesn't take his place. It is played after a
        // second of running, when the deaths have been dealt with.
        Assert.False(Play("ember").Has<HeroTag>());
        battle.Run(battle.Castle.Get<TimeSpawnHero>().Value);

        // With nobody returning, the expected list is empty, which also demands that no hero is
        // there.
        Assert.Equal(Enumerable.Repeat(stats, returning), battle.World.Having<HeroTag>().Select(Stats));
        battle.Run(6);
        Assert.All(
            battle.World.Having<HeroTag>(),
            h => Assert.True(h.Get<Position>().Value.X > battle.Castle.Get<Position>().Value.X)
        );

        Entity Play(string name) => battle.Play($"units/{name}", true, battle.Point(0));

        // The total health is compared, not the current one, so wounds make no difference.
        static (float, float) Stats(Entity unit) => (unit.Get<Health>().TotalValue, unit.Get<Power>());
    }

    [Fact]
    public void An_upgrade_of_the_enemy_goes_before_his_cards_also_for_who_is_just_coming()
    {
        using var battle = new QuietBattle();
        var old = battle.Play("tusker", false, battle.Middle, 10);
        var health = old.Get<Health>().TotalValue;
        var upgrade = battle.World.CreateEntity(EntityType.Battle);
        upgrade.Get<AITag>();
        upgrade.Set(new UpgradeEvent(UnitPropertyKeys.damage, 500, ClassType.None));

        // He is placed after the upgrade was raised and with no Run in between, so both the unit
        // already there and the one arriving must end at a power of exactly 500, with health as it
        // was.
        var newcomer = battle.Play("tusker", false, battle.Middle, 10);

        Assert.All(
            [old, newcomer],
            u => Assert.Equal((health, 500f), (u.Get<Health>().TotalValue, u.Get<Power>().Value))
        );
    }

    [Fact]
    public void Who_stood_there_for_the_preparation_falls_unpaid_once_the_screen_is_up()
    {
        using var battle = new QuietBattle();
        var first = Prepare();
        Assert.False(first.IsDead());

        DI.Add<ITapRewardContainer>(new Screen(), "core");
        DI.Add<IUnitsRewardContainer>(new Screen(), "core");
        // Until now the unit stood unharmed through a run of the same length, so it is the arrival
        // of the two containers that brings it down.
        battle.Run(0.1f);

        Assert.True(first.IsDead());
        Assert.Equal(0, (double)battle.State.BattleInfo!.RewardInfo.GetCurrency(CurrencyType.Battle));
        // This second unit is prepared with the screen already up and has its own 0.1 of running,
        // and it stays alive: the clearing happens once.
        Assert.False(Prepare().IsDead());

        Entity Prepare()
        {
            var unit = battle.Play("tusker", false, battle.Middle, 1);
            unit.Get<PrepareBattleUnitTag>();
            battle.Run(0.1f);
            return unit;
        }
    }

    [Fact]
    public void A_splash_shot_comes_down_where_its_target_fell_during_the_wind_up()
    {
        using var battle = new QuietBattle();
        var target = battle.Dummy(false, battle.Middle + new Vector2(4, 0));
        var ember = battle.Play("units/ember", true, battle.Middle);
        // Waits until the ember has begun its blow but not yet let go of the shot. The target has
        // to die in this gap, before the projectile exists.
        battle.Run(5, () => ember.Get<EventTaskListener>().IsWaitEvent());

        target.Get<Health>().SetValue(0);
        battle.Run(1, () => battle.World.Having<ProjectileTag>().Any());
        var shot = battle.World.Having<ProjectileTag>().Single();
        battle.Run(3, () => !shot.Exists);

        // Run also ends after 3 with the shot still flying, so its end has to be checked by
        // itself.
        Assert.False(shot.Exists);
        Assert.Empty(battle.Blows);
    }

    /// <summary>
    /// Does nothing when called. What counts is that both interfaces can be found in DI.
    /// </summary>
    sealed class Screen : ITapRewardContainer, IUnitsRewardContainer
    {
        public void CreateTapItem(TapChanceData data, Vector2 position) { }

        public void CreateInfoItem(
            IReadOnlyList<(CurrencyType Type, float Amount)> rewards,
            Vector2 position,
            bool isOrder
        ) { }

        public void CreatePropReward(UnitPropertyKey key, Vector2 position, bool isOrder) { }
    }
}
