using Vendral.Game.App.State;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>What holds on the field of a real battle in which nobody plays a card by himself.</summary>
public sealed class BattleRulesTests : IDisposable
{
    readonly BattleTrial battle;

    public BattleRulesTests()
    {
        battle = new(new() { Act = 2 }) { HasPlayer = false };
        Run(2);
        foreach (var cycle in battle.World.Having<SpawnEnemyCycle>().ToList())
            cycle.Destroy();
        foreach (var unit in Units(false).ToList())
            unit.Get<Destroy>();
        Run(2);
    }

    World World => battle.World;
    Entity Castle => World.Having<MainPlayerCastleTag>().First();
    Entity EnemyCastle => World.Having<MainEnemyCastleTag>().First();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Mana_rushes_once_and_castles_crumble_until_one_is_gone()
    {
        ref var clock = ref World.Having<BattleTimer>().First().Get<BattleTimer>();
        var regeneration = World.Having<ManaRegeneration>().First().Get<ManaRegeneration>().Value;

        clock.ElapsedTime = 119.99f;
        Run(10);
        Assert.Equal(2 * regeneration, World.Having<ManaRegeneration>().Last().Get<ManaRegeneration>(), 4);

        clock.ElapsedTime = 179.99f;
        Run(2);
        var health = EnemyCastle.Get<Health>().CurrentValue;
        // the end of another burn takes this one off, too
        Castle.Remove<DamageOverTime>();
        Run(60);
        Assert.All(World.Having<CastleTag>().Where(c => !c.Has<Summoner>()), c => Assert.InRange(c.Get<Health>().CurrentValue, health - 200, health - 100));
        EnemyCastle.Get<Health>().SetValue(0);
        Assert.Equal(BattleResult.Win, battle.Run());
        Assert.Empty(World.Having<ManaPool>());
    }

    [Fact]
    public void Who_loses_his_last_castle_with_the_enemy_has_lost()
    {
        foreach (var castle in World.Having<CastleTag>().ToList())
            castle.Get<Destroy>();

        Assert.Equal(BattleResult.Defeat, battle.Run());
    }

    [Fact]
    public void A_fallen_enemy_pays_gold_by_his_health_and_iron_once()
    {
        var enemy = Spawn("tusker", 1, new(40, 13.75f));
        var (gold, iron) = (Earned(CurrencyType.Soft), Earned(CurrencyType.Battle));

        enemy.Get<Health>().SetValue(0);
        Run(30);

        // a hundredth of 730, by the factor of the act
        Assert.Equal(MathF.Truncate(7.3f * 1.2f), Earned(CurrencyType.Soft) - gold);
        Assert.Equal(2, Earned(CurrencyType.Battle) - iron);
        Assert.Equal(12, DI.Get<BattleCurrencyManager>("core")!.GetCurrency(CurrencyType.Battle));
    }

    [Fact]
    public void An_upgrade_for_iron_strengthens_the_players_castles_only()
    {
        var upgrades = DI.Get<BattleUpgradeManager>("core")!;

        Assert.True(upgrades.Upgrade(UnitPropertyKeys.health, "", 1, false));
        Assert.False(upgrades.Upgrade(UnitPropertyKeys.health, "", 1, false));
        Run(2);

        Assert.Equal(4200, Castle.Get<Health>().TotalValue);
        Assert.Equal(4000, EnemyCastle.Get<Health>().TotalValue);
    }

    [Fact]
    public void A_swamp_slows_until_it_is_left_and_takes_a_place_for_cards()
    {
        // of the second act: on the third points of the outer lanes
        var speed = Spawn("tusker", 0, new(30, 16.75f));
        var placement = new CardPlacement(World);
        var guard = battle.State.CreateUnit("087d78d063914b02a920b2b58bf18e39", true);

        Assert.Equal(1.5f, speed.Get<MovementSpeed>());
        RunUntil(() => speed.Get<Position>().Value.X < 27.5f);
        Assert.Equal(1.05f, speed.Get<MovementSpeed>(), 3);
        RunUntil(() => speed.Get<Position>().Value.X < 24);
        Assert.Equal(1.5f, speed.Get<MovementSpeed>(), 3);
        Assert.Single(placement.Points(guard, 0));
    }

    /// <summary>Arena points and finished tutorials against the opponent's deck.</summary>
    [Theory]
    [InlineData(0, 5000, 0)]
    [InlineData(1, -5, 1)]
    [InlineData(1, 60, 2)]
    [InlineData(1, 119, 2)]
    public void The_opponent_plays_as_well_as_the_player(int episodes, int points, int deck)
    {
        var state = DI.Get<GameState>("core")!;
        state.TutorialState.CompletedEpisodesCount = episodes;
        DI.Add<IArenaPoints>(new Points(points), "core");

        try
        {
            battle.State.CreateStorylineBattle(0, 0, ["087d78d063914b02a920b2b58bf18e39", ArmyInfo.TutorialHero]);
        }
        catch (ContentException)
        {
            // cards that nobody has described yet
        }

        Assert.Equal(deck, battle.State.EnemyDeck.Id);
    }

    [Fact]
    public void Wins_lead_through_the_waves_to_the_next_act()
    {
        var story = DI.Get<GameState>("core")!.ActivitiesState.Storyline;
        for (var wave = 0; wave < 5; wave++)
        {
            Assert.Equal((wave, 0), (story.CurrentLocation.SelectedWave, story.GetNextLocation()));
            var info = new StorylineBattleInfo(story, 0, wave);
            info.SetBattleResult(BattleResult.Defeat);
            info.Complete();
            info.SetBattleResult(BattleResult.Win);
            info.Complete();
        }

        Assert.Equal((0, 1), (story.LastPassedLocation, story.GetNextLocation()));
        Assert.Equal(5, story.GetPassedLevelsCount());
    }

    IEnumerable<Entity> Units(bool isPlayer) =>
        World.Having<UnitTag>().Where(u => !u.Has<CastleTag>() && !u.Has<Summoner>() && u.Has<PlayerTag>() == isPlayer);

    Entity Spawn(string id, int line, Vector2 position)
    {
        World.CreateEntity(EntityType.Battle).Set(new SpawnPlayerUnit(battle.State.CreateUnit(id, false), line, position, 1));
        Run(2);
        return Units(false).First();
    }

    double Earned(CurrencyType type) => battle.State.BattleInfo!.RewardInfo.GetCurrency(type);

    void RunUntil(Func<bool> condition)
    {
        for (var frames = 0; !condition(); frames++)
        {
            Assert.InRange(frames, 0, 3600);
            Loop.Frame();
        }
    }

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame();
    }

    sealed class Points(int points) : IArenaPoints
    {
        public int GetPlayerPoints() => points;
    }
}
