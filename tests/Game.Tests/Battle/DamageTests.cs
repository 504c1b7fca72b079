/*
 * Checks how requests to change health are carried out, on bare entities that bear just the
 * components a case needs. Request puts a CreateChangeHealth on a new skill entity, the battle
 * runs, and the tests read the Health that is left. The cases go from armour through criticals,
 * returned damage and the shared health of castles to burning over time. A new BattleField for
 * each test, disposed at its end, keeps them apart.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

public sealed class DamageTests : IDisposable
{
    readonly BattleField battle = new();

    public void Dispose() => battle.Dispose();

    /// <summary>Of a blow of 40.</summary>
    [Theory]
    [InlineData(DamageType.None, 0, 0, 0, 0, 40)]
    [InlineData(DamageType.None, 0.5, 0, 0, 0, 20)]
    [InlineData(DamageType.None, 0.5, 15, 0, 0, 5)]
    [InlineData(DamageType.None, 0, 50, 0, 0, 0)] // never a heal
    [InlineData(DamageType.None, 0, 0, 100, 100, 40)]
    [InlineData(DamageType.Physical, 0, 0, 100, 0, 20)]
    [InlineData(DamageType.Physical, 0, 0, -100, 0, 60)]
    [InlineData(DamageType.Magic, 0.5, 0, 100, 300, 5)]
    public void Armour_keeps_off(DamageType type, float part, float points, float physical, float magical, float loss)
    {
        // The rows fit one order: first the part, then the armour of the blow's own type as 100 /
        // (100 + armour), then the points. For None, 40 halves to 20 and loses 15, which leaves 5;
        // for Magic, 40 halves to 20 and 300 magical armour leaves a quarter, 5, while the 100
        // physical plays no role. Armour of -100 raises 40 to 60.
        var (attacker, target) = (battle.New(), Target(100));
        target.Set(new Armor(part));
        target.Set(new ArmorAbsolute(points));
        target.Set(new PhysicalArmor(physical));
        target.Set(new MagicalArmor(magical));

        Request(attacker, type, (target, -40));
        battle.Run();
        Assert.Equal(100 - loss, target.Get<Health>().CurrentValue, 3);

        // The same blow with the tag goes through whole: the full 40 comes off what the first blow
        // left.
        Request(attacker, type, (target, -40)).Get<IgnoreArmorTag>();
        battle.Run();
        Assert.Equal(60 - loss, target.Get<Health>().CurrentValue, 3);
    }

    [Fact]
    public void A_request_is_changed_as_a_whole_carried_out_and_told()
    {
        var screen = new Screen();
        DI.Add<IDamageInfoContainer>(screen, "core");
        var (attacker, projectile, hurt, healed, frozen) = (
            Target(100),
            battle.New(),
            Target(100),
            Target(100),
            Target(100)
        );
        attacker.Set(new UnitData(new("archer", null)));
        // The attacker has an invoker of its own, yet the returned damage must stop at the
        // attacker and not climb on to that one.
        attacker.Set(new Invoker(battle.New()));
        projectile.Set(new Invoker(attacker));
        projectile.Set(new ParentSkill(attacker));
        projectile.Set(new CriticalChance(1));
        projectile.Set(new CriticalMultiplier(3));
        hurt.Set(new ReturnDamageBuff(0.5f));
        healed.Get<Health>().SetValue(10);
        frozen.Get<IceBlock>();
        var request = Request(projectile, DamageType.None, (hurt, -10), (healed, 10), (frozen, -10));
        // A modificator of 1 doubles the 10 of each change to 20. The critical makes 60 of the
        // blow but leaves the healing at 20, so hurt ends at 40 and healed at 30. Half of the 60
        // goes back to the attacker, who ends at 70, and the ice block keeps frozen at 100.
        request.Set(new PowerModificator(1));

        battle.Run();

        Assert.Equal(
            [70, 40, 30, 100],
            new[] { attacker, hurt, healed, frozen }.Select(e => e.Get<Health>().CurrentValue)
        );
        Assert.Equal([(DamageInfoKeys.crit, hurt, null)], screen.Shown);
        // The frozen target is missing here, because a change that came to nothing is not told.
        Assert.Equal(
            [(hurt, -60), (healed, 20)],
            projectile.Get<HealthChangeInvoker>().All.ToArray().Select(c => (c.Other, c.Delta))
        );
        // The request must be taken off once carried out, or the next frame would carry it out
        // again.
        Assert.False(request.Has<CreateChangeHealth>());
    }

    /// <summary>Three castles of 1000 share one health.</summary>
    [Theory]
    [InlineData(0, 0, 0, 1000)]
    [InlineData(0, -100, 0, 900)]
    [InlineData(-100, -300, -100, 700)]
    [InlineData(-100, -200, -300, 600)]
    [InlineData(-600, -600, 0, 0)]
    public void What_castles_lose_in_a_frame_adds_up_but_what_they_lose_together_counts_once(
        float one,
        float two,
        float three,
        float left
    )
    {
        var castles = Castles<MainPlayerCastleTag>();
        var others = Castles<MainEnemyCastleTag>();
        battle.Run();

        // The loss common to all three counts once and the rest is summed: for 100, 200 and 300
        // that is 100 + 0 + 100 + 200 = 400, which leaves 600. For 600, 600 and 0 nothing is
        // common, so 1200 is lost and health stops at 0.
        Change(castles, one, two, three);
        Assert.All(castles, c => Assert.Equal(left, c.Get<Health>().CurrentValue));

        Change(castles, 50, 0, 0);
        // Healing one castle heals all of its side, up to the total of 1000, and the other side
        // keeps its own health.
        Assert.All(castles, c => Assert.Equal(Math.Min(left + 50, 1000), c.Get<Health>().CurrentValue));
        Assert.All(others, c => Assert.Equal(1000, c.Get<Health>().CurrentValue));
    }

    [Fact]
    public void Fires_burn_once_a_second_and_the_older_goes_on_when_the_newer_ends()
    {
        var target = Target(100);
        var burns = Enumerable.Range(0, 2).Select(_ => battle.New()).ToArray();
        // One task serves both burns, so it must tell them apart by the burn entity handed to
        // Apply and Revoke.
        var task = new DamageOverTimeEffectComponent().Create(null);
        foreach (var burn in burns)
        {
            var invoker = battle.New();
            invoker.Set(new DOTPower(burn == burns[0] ? 3 : 5));
            task.Apply(target, invoker, default, burn, battle.World);
        }

        // 62 frames are just over a second. The loss of 10 can only be two ticks of 5, so the
        // older burn of 3 is silent while the newer one lasts; after the revoke a single tick of 3
        // takes 90 to 87.
        battle.Run(62);
        Assert.Equal(90, target.Get<Health>().CurrentValue);
        task.Revoke(target, default, default, burns[1], battle.World);
        battle.Run(62);
        Assert.Equal(87, target.Get<Health>().CurrentValue);
        task.Revoke(target, default, default, burns[0], battle.World);
        battle.Run(62);
        Assert.Equal(87, target.Get<Health>().CurrentValue);
    }

    Entity Target(float health)
    {
        var target = battle.New();
        target.Set(new Health(health));
        return target;
    }

    Entity Request(Entity invoker, DamageType type, params (Entity Target, float Value)[] changes)
    {
        var skill = battle.New();
        skill.Set(new Invoker(invoker));
        // The ref local lets Init and Add write into the component on the skill and not into a
        // copy.
        ref var request = ref skill.Get<CreateChangeHealth>();
        request.Init(type, null);
        foreach (var (target, value) in changes)
            request.Add(target, value);
        return skill;
    }

    Entity[] Castles<TSide>()
        where TSide : struct
    {
        Entity[] castles = [Target(1000), Target(1000), Target(1000)];
        foreach (var castle in castles)
            castle.Get<TSide>();
        return castles;
    }

    void Change(Entity[] castles, params float[] changes)
    {
        // Zip pairs by place, so a change of 0 is sent along as well, and castles beyond the last
        // change would get none.
        Request(default, DamageType.None, [.. castles.Zip(changes)]);
        battle.Run();
    }

    sealed class Screen : IDamageInfoContainer
    {
        public readonly List<(DamageInfoKey, Entity, float?)> Shown = [];

        public void ShowInfo(DamageInfoKey key, Entity entity, float? value) => Shown.Add((key, entity, value));
    }
}
