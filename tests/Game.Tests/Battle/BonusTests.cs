/*
 * Checks the bonuses offered during a battle: what they do, when they come and how they are
 * chosen. Most tests begin a quiet battle, add battle currency, ask the manager for an offer or
 * hand a bonus over through Pick and Give, and then compare components. Siege fights the same
 * scene with and without a bonus and returns its measures by name, while MakeOffers gathers many
 * first offers so that rules of choice can be seen. A bonus takes effect through a BonusReward
 * entity and a frame that handles it.
 */
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Tests.Battle;

/// <summary>The bonuses in a battle in which nobody plays a card.</summary>
public sealed class BonusTests
{
    /// <summary>
    /// Looked up at each use and not kept, since the tests begin battles of their own.
    /// </summary>
    static BonusConfig Config => DI.Need<IConfigsProvider>().GetConfig<BonusConfig>().Needed();
    static BonusManager Manager => DI.Need<BonusManager>();

    /// <summary>What is measured is named beside each row; the same battle is fought with and without the bonus.</summary>
    [Theory]
    [InlineData(TypeReward.Heal, "castle health", 4500, 4500)]
    [InlineData(TypeReward.HP, "castle health", 4000, 4000)]
    [InlineData(TypeReward.HP, "castle total", 4000, 4000)]
    [InlineData(TypeReward.Power, "hardest hit", 30, 30)]
    [InlineData(TypeReward.MultiShot, "share of hits on another", .55, .85)]
    [InlineData(TypeReward.DoubleAttack, "hits a second", .3, .75)]
    [InlineData(TypeReward.ExplosionEnemy, "loss beside a kill", 39.6, 39.6)]
    [InlineData(TypeReward.LifestealForKill, "castle health", 50, 50)]
    public void A_bonus_brings_what_its_card_says_to_the_player_alone(
        TypeReward kind,
        string measure,
        double least,
        double most
    )
    {
        var (without, with) = (Siege(null), Siege(kind));

        // The difference is what the bonus alone brought. It is rounded because some rows allow a
        // single value, such as 39.6, which the last digits of the arithmetic would miss.
        Assert.InRange(Math.Round(with[measure] - without[measure], 2), least, most);
        // This measure is health and power added up, so a bonus that reached the enemy's castle in
        // either way would show.
        Assert.Equal(without["enemy castle"], with["enemy castle"]);
        Assert.Equal(0, with["loss far from a kill"]);
    }

    [Fact]
    public void Each_offer_comes_once_for_iron_that_was_gained_and_all_is_forgotten_with_the_battle()
    {
        using var battle = Begin();
        var wallet = DI.Need<BattleCurrencyManager>();
        Pick(battle, TypeReward.ExplosionEnemy);
        Pick(battle, TypeReward.LifestealForKill);
        Pick(battle, TypeReward.LifestealForKill);
        // Two picks add up to 0.5, so one counts for 0.25; of the 200 health of the victim in
        // Siege that makes the 50 in the lifesteal row.
        Assert.Equal(.5f, Manager.BonusLifestealPercentStack);

        // One short: the other tests get their first offer with 16.
        wallet.AddCurrency(CurrencyType.Battle, 15);
        Assert.Null(Manager.CheckBonuses());
        // Spending does not set the count back. 15 and 45 make 60 gained, enough for two offers,
        // although the 15 have been spent.
        wallet.Buy(new(CurrencyType.Battle, 15), "");
        wallet.AddCurrency(CurrencyType.Battle, 45);
        foreach (var kind in new[] { TypeReward.Power, TypeReward.MultiShot, TypeReward.Mana, TypeReward.Card })
            Manager.AddExcludedBonuses(kind);
        TypeReward[] left = [TypeReward.HP, TypeReward.DoubleAttack];
        // With so much excluded or already taken there are two left, and the offer comes with
        // fewer than three.
        Assert.Equal(left, Manager.CheckBonuses()!.Select(bonus => bonus.TypeReward));
        Assert.NotNull(Manager.CheckBonuses());
        // Two offers were due and both have been given, so the third call finds none.
        Assert.Null(Manager.CheckBonuses());

        _ = DI.Need<BattleController>().ClearCurrentBattle();
        Manager.InitBonuses();
        // The count of gained iron starts again from nothing, so what was gained before brings no
        // offer.
        Assert.Null(Manager.CheckBonuses());
        wallet.AddCurrency(CurrencyType.Battle, 16);
        Assert.Equal(3, Manager.CheckBonuses()!.Count);
        Assert.True(Manager is { ExplosionEnemyData: null, BonusLifestealPercentStack: 0 });
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(4, true)]
    public void Offers_begin_with_the_fourth_battle(int wave, bool isMade)
    {
        using var battle = new BattleTrial(new() { Wave = wave });
        var picked = 0;
        // Listens before the first frame, so that no pick can slip by uncounted.
        battle.World.Filter([typeof(BonusReward)]).Entered += _ => picked++;
        Loop.Frame();
        Loop.Frame();

        DI.Need<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 16);
        for (var frame = 0; frame < 5; frame++)
            Loop.Frame();

        // One pick and no more, although several frames run after the iron came.
        Assert.Equal(isMade ? 1 : 0, picked);
    }

    [Theory]
    [InlineData(1, "Card HP MultiShot")]
    [InlineData(.5f, "Card HP Heal LifestealForKill MultiShot")]
    public void Each_offer_is_another_choice_and_nothing_heals_whole_walls(float health, string defences)
    {
        // Walls are set before the offers are made, since their health decides which defences may
        // appear: at half health Heal and LifestealForKill join the others.
        using var battle = Begin();
        foreach (var castle in battle.World.Having<MainPlayerCastleTag>())
            castle.Get<Health>().SetValue(health * castle.Get<Health>().TotalValue);

        var offers = MakeOffers();

        Assert.All(offers, offer => Assert.Equal(["attack", "defence", "odd"], offer.Select(b => b.Group).Order()));
        // Pairs each offer with the one after it, 399 pairs for 400 offers, and no bonus may stand
        // in both.
        Assert.All(offers.Zip(offers.Skip(1)), pair => Assert.Empty(pair.First.Intersect(pair.Second)));
        var seen = offers.SelectMany(offer => offer).Where(bonus => bonus.Group == "defence");
        Assert.Equal(defences, string.Join(' ', seen.Select(bonus => $"{bonus.TypeReward}").Distinct().Order()));
    }

    /// <summary>A player picks whatever he likes, twice in each, with walls that are whole at first.</summary>
    [Fact]
    public void No_gift_comes_in_two_battles_running_nor_two_of_a_kind_at_once_nor_the_same_three_again_for_long()
    {
        using var battle = Begin();
        var chance = new Random(7);
        HashSet<string> last = [];
        var threes = new List<string>();
        // Fifty battles with two offers each. The ids of one battle are kept in last for the next
        // one to be compared with.
        for (var number = 0; number < 50; number++)
        {
            Manager.ResetBonuses();
            Manager.InitBonuses();
            HashSet<string> seen = [];
            // The first offer comes at 16 iron with whole walls, the second at 16 + 44 = 60 with
            // walls at four fifths.
            foreach (var (iron, health) in new[] { (16, 1f), (44, .8f) })
            {
                foreach (var castle in battle.World.Having<MainPlayerCastleTag>())
                    castle.Get<Health>().SetValue(health * castle.Get<Health>().TotalValue);
                DI.Need<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, iron);
                var offer = Manager.CheckBonuses()!;
                Assert.Equal(3, offer.Count);
                // Add returns false for an id already seen in this battle, so one line covers
                // repeats within a battle and from the one before.
                Assert.All(offer, bonus => Assert.True(seen.Add(bonus.Id) && !last.Contains(bonus.Id)));
                Assert.InRange(offer.Count(bonus => bonus is RewardExplisonEnemy), 0, 1);
                var three = string.Join(' ', offer.Select(bonus => bonus.Id));
                // Twenty offers back are ten battles.
                Assert.DoesNotContain(three, threes.TakeLast(20));
                threes.Add(three);
                battle.World.CreateEntity(EntityType.Battle).Set(new BonusReward(offer[chance.Next(3)]));
                Loop.Frame();
            }
            // Clears away what the picked gifts have brought, so that the next battle starts
            // without it.
            battle.Clear();
            last = seen;
        }
    }

    /// <summary>The whole cast of each, for no mana, and only on the player's side.</summary>
    [Theory]
    [InlineData("bonus_doormen", 3)]
    [InlineData("bonus_walkons", 9)]
    [InlineData("bonus_star", 1)]
    public void A_gift_brings_figures_to_the_lanes(string id, int count)
    {
        using var battle = Begin();
        var before = Figures();

        Give(battle, id);
        battle.Run(.1f);

        Assert.Equal((before.Mine + count, before.Others), Figures());

        (int Mine, int Others) Figures()
        {
            // Whatever can move counts as a figure, which leaves out castles. The others are
            // counted as well, to show that the enemy got nothing.
            var all = battle.World.Having<MovementSpeed>().ToList();
            return (all.Count(unit => unit.Has<PlayerTag>()), all.Count(unit => !unit.Has<PlayerTag>()));
        }
    }

    [Fact]
    public void Thunder_stops_all_enemies_and_ink_brings_mana_faster_also_in_the_rush()
    {
        using var battle = Begin();
        var enemy = battle.Play("units/guard", false, battle.Middle);
        // Held by reference, so that the value read at the end is the one the bonus has changed.
        ref var pool = ref battle
            .World.Having<ManaRegeneration>()
            .First(p => p.Has<PlayerTag>())
            .Get<ManaRegeneration>();
        // Puts the pool at a raised pace first, as in the rush, so the ink has to multiply that
        // pace and not the plain one.
        pool.ApplyEffect(PercentData.OfPercent(125));
        var pace = pool.Value;

        Give(battle, "bonus_ink");
        Give(battle, "bonus_thunder");
        battle.Run(2);
        var place = enemy.Get<Position>().Value;
        battle.Run(4);

        Assert.Equal(1.2f * pace, pool.Value, 3);
        // The place was noted two seconds after the thunder and is the same four seconds later;
        // six more seconds are enough for the enemy to walk again.
        Assert.Equal(place, enemy.Get<Position>().Value);
        battle.Run(6);
        Assert.NotEqual(place, enemy.Get<Position>().Value);
    }

    [Fact]
    public void No_offer_comes_when_the_battle_is_as_good_as_won()
    {
        using var battle = Begin();
        var toll = battle.State.BattleInfo!.Toll;
        // Added once, before both checks: an offer held back by the first one is not lost and
        // comes with the second.
        DI.Need<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 100);

        toll.OpponentLeft = .2f;
        Assert.Null(Manager.CheckBonuses());
        toll.OpponentLeft = .5f;
        Assert.NotNull(Manager.CheckBonuses());
    }

    /// <summary>Also when there is iron for both offers at once.</summary>
    [Fact]
    public void Whoever_lets_the_fallen_hurt_enemies_is_offered_that_no_second_time()
    {
        using var battle = new BattleTrial(new() { Wave = 4 });
        var player = new FriendOfTheFallen();
        // Put into the container so that the battle shows its offers to this player, who answers
        // at once.
        DI.Add<IBonusContainer>(player, "core");
        Loop.Frame();
        Loop.Frame();

        DI.Need<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 100);
        for (var frame = 0; frame < 5; frame++)
            Loop.Frame();

        Assert.Equal(2, player.Offers.Count);
        // The second offer has to be made after the first answer was taken in, or it could not
        // leave out what was chosen.
        Assert.DoesNotContain(player.Offers[1], bonus => bonus is RewardExplisonEnemy || bonus.Id == "bonus_bang");
    }

    [Fact]
    public void Without_groups_chance_draws_any_three()
    {
        // Declared before the battle and so disposed after it, while the battle still uses the
        // folder.
        using var content = new PlainContent();
        using var battle = new QuietBattle(new() { Wave = 4, Content = content.Folder });

        var offers = MakeOffers();

        // eighteen bonuses make 816 threes
        var seen = offers.Select(offer => string.Join(' ', offer.Select(bonus => bonus.Id))).Distinct();
        // 400 even draws from 816 threes repeat some: 816 * (1 - (1 - 1/816)^400) is about 316,
        // and the range leaves room for chance on both sides.
        Assert.InRange(seen.Count(), 280, 350);
    }

    [Fact]
    public void Who_is_felled_by_an_explosion_makes_none()
    {
        using var battle = Begin();
        Pick(battle, TypeReward.ExplosionEnemy);
        // Steps of 1.6 between neighbours: the first one's blast reaches the second but not the
        // third, 3.2 away. The third stands within reach of the second, so it would be hurt if
        // that one made a blast too.
        var (first, second, third) = (Dummy(battle, 14, 30), Dummy(battle, 15.6f, 30), Dummy(battle, 17.2f, 30));

        first.Get<Health>().SetValue(0);
        battle.Run(.3f);

        Assert.True(second.IsDead());
        Assert.Equal(30, third.Get<Health>().CurrentValue);
    }

    /// <summary>A kill while the castles are hurt, and then their shots at two who stand still.</summary>
    static Dictionary<string, double> Siege(TypeReward? kind)
    {
        const int seconds = 110;
        using var battle = Begin();
        var castles = battle.World.Having<MainPlayerCastleTag>().ToList();
        var enemyCastle = battle.World.Having<MainEnemyCastleTag>().First();
        // Far below their full health, so that healing has room to show and is not cut off at the
        // total.
        castles.ForEach(castle => castle.Get<Health>().SetValue(1000));
        enemyCastle.Get<Health>().SetValue(1000);
        // The near one stands 1.8 from the victim and the far one 2.2, so the reach of the
        // explosion has to end between them.
        var (victim, near, far) = (Dummy(battle, 15, 200), Dummy(battle, 16.8f, 500), Dummy(battle, 12.8f, 500));
        // Handed over before the kill, because some of the bonuses act on a kill.
        if (kind != null)
            Pick(battle, kind.Value);
        victim.Get<Health>().SetValue(0);
        battle.Run(.2f);
        // Taken before the shooting starts, so that these measures hold the effect of the bonus
        // and the kill alone.
        var seen = new Dictionary<string, double>
        {
            ["castle health"] = castles[0].Get<Health>().CurrentValue,
            ["castle total"] = castles[0].Get<Health>().TotalValue,
            ["enemy castle"] = enemyCastle.Get<Health>().CurrentValue + enemyCastle.Get<Power>().Value,
            ["loss beside a kill"] = 500 - near.Get<Health>().CurrentValue,
            ["loss far from a kill"] = 500 - far.Get<Health>().CurrentValue,
        };

        // Nearer to the castle than the other figures, and with so much health that they outlast
        // the shooting.
        Entity[] targets = [Dummy(battle, 5, 100_000), Dummy(battle, 7, 100_000)];
        // Forgets the blows around the kill; what follows counts shots alone.
        battle.Blows.Clear();
        battle.Run(seconds);
        var hits = battle.Blows.FindAll(blow => targets.Contains(blow.To));
        // Hits on the nearer target count as aimed, those on the other as extra: 100 aimed and 70
        // others give a share of 0.7.
        var aimed = hits.Count(hit => hit.To == targets[0]);
        // Max throws on an empty list, so a siege without a single hit fails here.
        seen["hardest hit"] = hits.Max(hit => hit.Damage);
        seen["hits a second"] = (double)aimed / seconds;
        seen["share of hits on another"] = (double)(hits.Count - aimed) / aimed;
        return seen;
    }

    /// <summary>The first ones of many battles.</summary>
    static List<List<RewardBonus>> MakeOffers() =>
        [
            .. Enumerable
                .Range(0, 400)
                .Select(_ =>
                {
                    Manager.ResetBonuses();
                    Manager.InitBonuses();
                    DI.Need<BattleCurrencyManager>().AddCurrency(CurrencyType.Battle, 16);
                    return Manager.CheckBonuses()!;
                }),
        ];

    /// <summary>
    /// The fourth battle is the first in which offers are made.
    /// </summary>
    static QuietBattle Begin() => new(new() { Wave = 4 });

    /// <summary>An enemy who stands still, so far from the player's castle.</summary>
    static Entity Dummy(QuietBattle battle, float distance, float health) =>
        battle.Dummy(false, battle.Castle.Get<Position>() + new Vector2(distance, 0), health);

    /// <summary>
    /// Takes the first reward of the kind in the first bonus item; where several share a kind, Give
    /// with an id names the exact one.
    /// </summary>
    static void Pick(QuietBattle battle, TypeReward kind) =>
        Give(battle, Config.BonusItems[0].Rewards.First(reward => reward.TypeReward == kind).Id);

    static void Give(QuietBattle battle, string id)
    {
        var bonus = Config.BonusItems[0].Rewards.First(reward => reward.Id == id);
        // Goes the way of a player's choice: an entity carries the bonus, and the frame after it
        // lets the systems take it up.
        battle.World.CreateEntity(EntityType.Battle).Set(new BonusReward(bonus));
        Loop.Frame();
    }

    sealed class FriendOfTheFallen : IBonusContainer
    {
        public List<IReadOnlyList<RewardBonus>> Offers { get; } = [];
        public bool CanShowBonus => true;

        public void ShowBonus(IReadOnlyList<RewardBonus> rewardBonus, World world)
        {
            Offers.Add(rewardBonus);
            // Takes the explosion when it is offered and otherwise the first bonus, so each offer
            // gets an answer.
            var choice = rewardBonus.FirstOrDefault(bonus => bonus is RewardExplisonEnemy) ?? rewardBonus[0];
            world.CreateEntity(EntityType.Battle).Set(new BonusReward(choice));
        }
    }
}
