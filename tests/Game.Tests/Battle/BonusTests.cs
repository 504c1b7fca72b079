using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Tests.Battle;

/// <summary>The bonuses of the profile, in a battle in which nobody plays a card.</summary>
public sealed class BonusTests
{
    static BonusConfig Config => DI.Need<IConfigsProvider>().GetConfig<BonusConfig>().Needed();
    static BonusManager Manager => DI.Need<BonusManager>();

    /// <summary>What is measured is named beside each row; the same battle is fought with and without the bonus.</summary>
    [Theory]
    [InlineData(TypeReward.Heal, "castle health", 600, 600)]
    [InlineData(TypeReward.HP, "castle health", 400, 400)]
    [InlineData(TypeReward.HP, "castle total", 400, 400)]
    [InlineData(TypeReward.Power, "hardest hit", 12, 12)]
    [InlineData(TypeReward.MultiShot, "share of hits on another", .25, .45)]
    [InlineData(TypeReward.DoubleAttack, "hits a second", .18, .45)]
    [InlineData(TypeReward.ExplosionEnemy, "loss beside a kill", 66, 66)]
    [InlineData(TypeReward.LifestealForKill, "castle health", 20, 20)]
    public void A_bonus_brings_what_its_card_says_to_the_player_alone(
        TypeReward kind,
        string measure,
        double least,
        double most
    )
    {
        var (without, with) = (Siege(null), Siege(kind));

        Assert.InRange(Math.Round(with[measure] - without[measure], 2), least, most);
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
        Assert.Equal(.2f, Manager.BonusLifestealPercentStack);

        wallet.AddCurrency(CurrencyType.Battle, 7);
        Assert.Null(Manager.CheckBonuses());
        wallet.Buy(new(CurrencyType.Battle, 15), "");
        wallet.AddCurrency(CurrencyType.Battle, 13);
        foreach (var kind in new[] { TypeReward.Heal, TypeReward.HP, TypeReward.Power, TypeReward.MultiShot })
            Manager.AddExcludedBonuses(kind);
        TypeReward[] left = [TypeReward.DoubleAttack, TypeReward.LifestealForKill];
        Assert.Equal(left, Manager.CheckBonuses()!.Select(bonus => bonus.TypeReward));
        Assert.NotNull(Manager.CheckBonuses());
        Assert.Null(Manager.CheckBonuses());

        _ = DI.Need<BattleController>().ClearCurrentBattle();
        Manager.InitBonuses();
        Assert.Null(Manager.CheckBonuses());
        wallet.AddCurrency(CurrencyType.Battle, 8);
        Assert.Equal(3, Manager.CheckBonuses()!.Count);
        Assert.True(Manager is { ExplosionEnemyData: null, BonusLifestealPercentStack: 0 });
    }

    [Fact]
    public void Who_is_felled_by_an_explosion_makes_none()
    {
        using var battle = Begin();
        Pick(battle, TypeReward.ExplosionEnemy);
        var (first, second, third) = (Dummy(battle, 26, 50), Dummy(battle, 27.6f, 50), Dummy(battle, 29.2f, 50));

        first.Get<Health>().SetValue(0);
        Run(.3f);

        Assert.True(second.IsDead());
        Assert.Equal(50, third.Get<Health>().CurrentValue);
    }

    /// <summary>A kill beside a hurt castle's lane, and then two minutes of its shots at two who stand still.</summary>
    static Dictionary<string, double> Siege(TypeReward? kind)
    {
        const int seconds = 110;
        using var battle = Begin();
        var castles = battle.World.Having<MainPlayerCastleTag>().ToList();
        var enemyCastle = battle.World.Having<MainEnemyCastleTag>().First();
        castles.ForEach(castle => castle.Get<Health>().SetValue(1000));
        enemyCastle.Get<Health>().SetValue(1000);
        var (victim, near, far) = (Dummy(battle, 27, 200), Dummy(battle, 28.8f, 500), Dummy(battle, 24.8f, 500));
        if (kind != null)
            Pick(battle, kind.Value);
        victim.Get<Health>().SetValue(0);
        Run(.2f);
        var seen = new Dictionary<string, double>
        {
            ["castle health"] = castles[0].Get<Health>().CurrentValue,
            ["castle total"] = castles[0].Get<Health>().TotalValue,
            ["enemy castle"] = enemyCastle.Get<Health>().CurrentValue + enemyCastle.Get<Power>().Value,
            ["loss beside a kill"] = 500 - near.Get<Health>().CurrentValue,
            ["loss far from a kill"] = 500 - far.Get<Health>().CurrentValue,
        };

        Entity[] targets = [Dummy(battle, 17, 100_000), Dummy(battle, 19, 100_000)];
        var hits = new List<(Entity Target, float Damage)>();
        for (var frame = 0; frame < 60 * seconds; frame++)
        {
            var before = Array.ConvertAll(targets, target => target.Get<Health>().CurrentValue);
            Loop.Frame();
            hits.AddRange(targets.Zip(before, (t, was) => (t, was - t.Get<Health>().CurrentValue)).Where(h => h.Item2 > 0));
        }
        var aimed = hits.Count(hit => hit.Target == targets[0]);
        seen["hardest hit"] = hits.Max(hit => hit.Damage);
        seen["hits a second"] = (double)aimed / seconds;
        seen["share of hits on another"] = (double)(hits.Count - aimed) / aimed;
        return seen;
    }

    /// <summary>The castles stand, and the opponent brings nobody.</summary>
    static BattleTrial Begin()
    {
        var battle = new BattleTrial(new() { Profile = "everything" }) { HasPlayer = false };
        Run(.2f);
        foreach (var cycle in battle.World.Having<SpawnEnemyCycle>())
            cycle.Destroy();
        foreach (var unit in battle.World.Having<AITag>().Where(unit => unit.Has<UnitWaveInfo>()))
            unit.Get<Destroy>();
        while (battle.State.BattleInfo!.CheckCurrentStep())
            battle.State.BattleInfo.NextStep();
        Run(.1f);
        return battle;
    }

    /// <summary>An enemy tower that does nothing.</summary>
    static Entity Dummy(BattleTrial battle, float x, float health)
    {
        var place = new Vector2(x, DI.Need<LocationsController>().Lines[1].Node.World.Y);
        var dummy = battle.World.Spawn(battle.State.CreateUnit("lamp", false), place, 1);
        Run(.05f);
        dummy.Set(new Health(health));
        dummy.Set(new Power(0));
        dummy.Remove<Lifetime>();
        return dummy;
    }

    static void Pick(BattleTrial battle, TypeReward kind)
    {
        var bonus = Config.BonusItems[0].Rewards.Single(reward => reward.TypeReward == kind);
        battle.World.CreateEntity(EntityType.Battle).Set(new BonusReward(bonus));
        Loop.Frame();
    }

    static void Run(float seconds)
    {
        for (var frame = 0; frame < 60 * seconds; frame++)
            Loop.Frame();
    }
}
