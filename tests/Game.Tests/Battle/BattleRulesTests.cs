/*
 * Runs a real battle and checks its rules on mana, castles, rewards, upgrades, card hands, heroes
 * and failed spawns. The constructor empties the field of enemy units and of the cycles that bring
 * them, so a test meets the enemies it makes itself. Tests then write straight into components
 * such as health or the battle timer, run some frames, and read components, the wallet or the
 * battle's result. The order matters: a change to a component shows its effects after frames have
 * run.
 */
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
        battle = new(new() { Player = PlayerKind.Nobody });
        // The first frames bring the battle up, so that there are cycles and units to clear.
        Run(2);
        // ToList takes a copy first, since destroying entities changes the set that is being
        // walked.
        foreach (var cycle in battle.World.Having<SpawnEnemyCycle>().ToList())
            cycle.Destroy();
        // Get adds the component where it is missing, so this marks the unit for removal; the
        // frames below carry it out.
        foreach (var unit in Units(false).ToList())
            unit.Get<Destroy>();
        Run(2);
    }

    World World => battle.World;
    /// <summary>
    /// Looked up anew at each use; First throws once no such castle is left in the world.
    /// </summary>
    Entity Castle => World.Having<MainPlayerCastleTag>().First();
    Entity EnemyCastle => World.Having<MainEnemyCastleTag>().First();

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Mana_rushes_once_and_castles_crumble_until_one_is_gone()
    {
        // Held by reference, so that setting the time below reaches the timer in the world and not
        // a copy.
        ref var clock = ref World.Having<BattleTimer>().First().Get<BattleTimer>();
        var regeneration = World.Having<ManaRegeneration>().First().Get<ManaRegeneration>().Value;

        clock.ElapsedTime = 89.99f;
        // Ten frames from 89.99 go well past 90, so a rush applied again in each later frame would
        // show as too high a value.
        Run(10);
        var rush = 1 + DI.Need<MapsDataConfig>().ManaRushValue / 100;
        Assert.Equal(rush * regeneration, World.Having<ManaRegeneration>().Last().Get<ManaRegeneration>(), 4);

        // A weak burn is laid before the crumbling begins, and another one on the other castle
        // after it has begun.
        EnemyCastle.Get<DamageOverTime>().SetPower(Castle, new(1));
        clock.ElapsedTime = 179.99f;
        Run(2);
        // One castle's health serves as the measure for all castles below, which works as long as
        // they have lost the same until now.
        var health = EnemyCastle.Get<Health>().CurrentValue;
        // lesser burns, from before it and after, do not take its place
        Castle.Get<DamageOverTime>().SetPower(EnemyCastle, new(1));
        Run(65);
        // The bounds leave room for one or two losses of 700, give or take 1 for the burns: 700 -
        // 1 = 699 and 2 * 700 + 1 = 1401.
        Assert.All(
            World.Having<CastleTag>(),
            c => Assert.InRange(c.Get<Health>().CurrentValue, health - 1401, health - 699)
        );
        EnemyCastle.Get<Health>().SetValue(0);
        Assert.Equal(BattleResult.Win, battle.Run());
        Assert.Empty(World.Having<ManaPool>());
    }

    /// <summary>They lose 700 at a time.</summary>
    [Theory]
    [InlineData(1500, 300, BattleResult.Win, 800)]
    [InlineData(300, 1500, BattleResult.Defeat, 800)]
    [InlineData(600, 300, BattleResult.Win, 600)]
    [InlineData(300, 600, BattleResult.Defeat, 600)]
    public void When_castles_crumble_the_weaker_falls_and_the_other_one_stands(
        float ours,
        float theirs,
        BattleResult expected,
        float left
    )
    {
        Castle.Get<Health>().SetValue(ours);
        EnemyCastle.Get<Health>().SetValue(theirs);
        World.Having<BattleTimer>().First().Get<BattleTimer>().ElapsedTime = 180;

        Assert.Equal(expected, battle.Run());

        // The winner's castle is the one to look up, as it has to be still in the world after the
        // end.
        var winner = expected == BattleResult.Win ? Castle : EnemyCastle;
        Assert.Equal(left, winner.Get<Health>().CurrentValue);
    }

    [Fact]
    public void Who_loses_his_last_castle_with_the_enemy_has_lost()
    {
        // Both sides are marked before any frame runs, so neither falls earlier than the other.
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
        // Thirty frames, not one, so that a reward paid again while the body lies there would be
        // noticed.
        Run(30);

        // a hundredth of 730
        Assert.Equal(MathF.Truncate(7.3f), Earned(CurrencyType.Soft) - gold);
        Assert.Equal(2, Earned(CurrencyType.Battle) - iron);
        Assert.Equal(12, DI.Need<BattleCurrencyManager>().GetCurrency(CurrencyType.Battle));
    }

    [Fact]
    public void An_upgrade_for_iron_strengthens_the_players_castles_only()
    {
        var upgrades = DI.Need<BattleUpgradeManager>();

        Assert.True(upgrades.Upgrade(UnitPropertyKeys.health, "", 1, false));
        Assert.False(upgrades.Upgrade(UnitPropertyKeys.health, "", 1, false));
        Run(2);

        Assert.InRange(Castle.Get<Health>().TotalValue, 7500, 10_000);
        Assert.Equal(7000, EnemyCastle.Get<Health>().TotalValue);
    }

    [Fact]
    public void No_hand_holds_a_card_more_often_than_its_deck_and_every_card_comes_round()
    {
        const int places = 8;
        // The fixed seed gives the same decks and plays in each run, so a failure can be repeated.
        var random = new Random(1);
        var all = DI.Need<CardsConfig>().Cards.Select(card => battle.State.CreateUnit(card.Key, true)).ToList();
        // A card stands here as often as a deck may hold it, so any eight entries drawn from the
        // shuffled list make a lawful deck.
        var choice = all.SelectMany(card => Enumerable.Repeat(card, card.Data.Needed().Data.MaxCountInDeck)).ToArray();
        for (var deals = 0; deals < 1000; deals++)
        {
            var army = new ArmyInfo(all);
            var deck = choice.OrderBy(_ => random.Next()).Take(places).ToList();
            army.GenerateDeck(deck.Select(card => card.Id));
            var (hand, seen) = (new CardHand(army), new HashSet<UnitInfo>());
            for (var played = 0; played < 60; played++)
            {
                seen.UnionWith(hand.Cards);
                // The next card counts as held: with one copy in the deck it must not wait while
                // the same card is in the hand.
                foreach (var held in hand.Cards.Append(hand.Next).CountBy(card => card))
                    Assert.InRange(held.Value, 1, deck.Count(card => card == held.Key));
                hand.Change(random.Next(CardHand.Size));
            }
            // Sixty plays have to be enough to bring up each different card of the deck.
            Assert.Equal(deck.ToHashSet(), seen);
        }
    }

    [Fact]
    public void A_fallen_hero_comes_back_behind_his_castle()
    {
        var card = battle.State.PlayerArmy!.DeckOfUnits.First();
        var hero = World.Spawn(card, new(20, 13.75f), 1);
        hero.Get<HeroTag>();
        Run(2);

        hero.Get<Health>().SetValue(0);
        // The wait in seconds is turned into frames, with 120 to spare: a wait of 10 at a step of
        // 0.02 gives 500 + 120 = 620.
        Run((int)(Castle.Get<TimeSpawnHero>().Value / Loop.Step) + 120);

        var again = Assert.Single(World.Having<HeroTag>());
        Assert.NotEqual(hero, again);
        Assert.Equal((card, 1), (again.Get<UnitData>().UnitInfo, again.Get<AssignedLine>().Value));
    }

    [Fact]
    public void A_unit_that_cannot_be_made_keeps_no_other_from_coming()
    {
        var errors = 0;
        Log.Written += line => errors += line.Level == LogLevel.Error ? 1 : 0;
        // Asked for first, so that the failure comes before the good unit in line.
        World.Spawn(new("nobody", null), new(40, 13.75f), 1);

        var enemy = Spawn("tusker", 1, new(40, 13.75f));
        Run(30);

        Assert.Equal([enemy], Units(false));
        // One error after more than thirty frames shows that the failed request is not reported
        // over and over.
        Assert.Equal(1, errors);
    }

    [Fact]
    public void A_view_that_failed_is_tried_again_and_who_dies_without_one_goes()
    {
        Log.On = false;
        var look = Castle.Get<UnitData>().UnitInfo.Data!.GetComponent<SkeletonAssetComponent>()!;
        var (lucky, unlucky) = (WithoutView(), WithoutView());
        Run(2);
        Assert.False(lucky.Has<UnitController>());

        // Gives the unit a real asset in place of the null one, taken from the castle's blueprint
        // since any working look will do.
        look.Create(lucky, null);
        unlucky.Get<Health>().SetValue(0);
        Run(40);

        Assert.True(lucky.Has<UnitController>());
        Assert.False(unlucky.Exists);

        Entity WithoutView()
        {
            var unit = World.CreateEntity(EntityType.Battle);
            unit.Set(new Position(new(40, 13.75f)));
            battle.State.CreateUnit("tusker", false).SetupEntity(unit, World);
            // Set after SetupEntity so that it replaces the asset from the blueprint and the view
            // cannot be made.
            unit.Set(new SkeletonAsset(null!));
            return unit;
        }
    }

    /// <summary>
    /// Castles and summoners are left out, though they carry the unit tag too.
    /// </summary>
    IEnumerable<Entity> Units(bool isPlayer) =>
        World.Having<UnitTag>().Where(u => !u.Has<CastleTag>() && !u.Has<Summoner>() && u.Has<PlayerTag>() == isPlayer);

    Entity Spawn(string id, int line, Vector2 position)
    {
        // Sends a request through the spawning systems and lets two frames answer it. The result
        // is the first enemy found, so it is the right one only while no other enemy is on the
        // field.
        World
            .CreateEntity(EntityType.Battle)
            .Set(new SpawnPlayerUnit(battle.State.CreateUnit(id, false), line, position, 1));
        Run(2);
        return Units(false).First();
    }

    double Earned(CurrencyType type) => battle.State.BattleInfo!.RewardInfo.GetCurrency(type);

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame();
    }
}
