/*
 * Tests how stats add up absolute, percent and exact changes, and how authored components create
 * and upgrade those stats. The table tests write their changes as short strings, which Change
 * parses and applies from left to right to a copy of the stat. The remaining tests work on
 * entities, where effects and components meet in the same stat.
 */
using System.Globalization;
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Tests.Battle;

public sealed class StatTests : IDisposable
{
    readonly Context game = new();
    readonly World world = new();

    public void Dispose() => game.Dispose();

    /// <summary>Changes are written as +kind or -kind and a number: a absolute, p percent, e exact.</summary>
    [Theory]
    [InlineData("Power", 10, "+a5", 15)]
    [InlineData("Power", 10, "+a5 +p50 +e20", 35)] // percentages count from the base that holds
    [InlineData("Power", 10, "+a5 +p50 +e20 -e1", 20)]
    [InlineData("Power", 10, "+e20 +e30 -e30", 10)]
    [InlineData("Power", 10, "+a-50", 0)]
    [InlineData("Armor", 0.4, "+p50", 0.6)]
    [InlineData("Armor", 0.4, "+p50 +e0.8", 1)] // percentages count from the first base
    [InlineData("MagicalArmor", 10, "+a-30", -20)]
    [InlineData("CriticalMultiplier", 1.5, "+a-2", 1)]
    [InlineData("CriticalChance", 0.1, "+a25", 0.35)]
    [InlineData("Range", 5, "+a2 +p10", 7.5)]
    [InlineData("Cooldown", 10, "+a1 +p20 +e8", 5)]
    public void Changes_add_up(string stat, float value, string changes, float expected)
    {
        // The rows show the limits as well: Power stops at 0 and CriticalMultiplier at 1, while
        // MagicalArmor may fall below zero. Power 10 with +a5 +p50 +e20 gives 20 + 5 + 10 = 35.
        // Taking off an exact change brings back the first base, whatever number is removed: 10 +
        // 5 + 5 = 20.
        var result = stat switch
        {
            "Power" => Change(new Power(value), changes).Value,
            "Armor" => Change(new Armor(value), changes).Value,
            "MagicalArmor" => Change(new MagicalArmor(value), changes).Value,
            "CriticalMultiplier" => Change(new CriticalMultiplier(value), changes).Value,
            "CriticalChance" => Change(new CriticalChance(value), changes).Value,
            "Range" => Change(new Range(value), changes).Value,
            _ => Change(new Stat<CooldownRule>(value), changes).Value,
        };

        Assert.Equal(expected, result, 4);
    }

    /// <summary>
    /// A larger total raises the current value by the same amount, 50 to 70 for +a20. Taking the
    /// bonus off lowers the total to 100 and leaves the 70, which still fits. For +e200 the unit
    /// stands at 120 of 150, or 0.8, and 0.8 of the new base 200 is 160. A total of zero is filled
    /// completely.
    /// </summary>
    [Theory]
    [InlineData(100, 50, "+a20", 120, 70)]
    [InlineData(100, 50, "+a20 -a20", 100, 70)]
    [InlineData(100, 50, "+a20 -a20 +p50", 150, 120)]
    [InlineData(100, 50, "+a20 -a20 +p50 +e200", 300, 160)] // as full as before
    [InlineData(100, 100, "+a40 +e120", 160, 160)] // an upgrade takes nothing of a bonus
    [InlineData(10, 9, "+a-3", 7, 6)]
    [InlineData(10, 10, "+p50 -p50", 10, 10)]
    [InlineData(0, 0, "+e40", 40, 40)]
    public void Changes_of_the_total_fill_or_cut_what_is_there(
        float total,
        float current,
        string changes,
        float newTotal,
        float newCurrent
    )
    {
        var health = new Health(total);
        health.SetValue(current);

        // The stat is a struct and Change works on a copy, so the result has to be assigned back.
        health = Change(health, changes);

        Assert.Equal((newTotal, newCurrent), (health.TotalValue, health.CurrentValue));
        health.AddValue(-1000);
        Assert.Equal(0, health.CurrentValue);
    }

    /// <summary>
    /// Both effects come before the authored value. The multiplier keeps its effect, 2 + 0.5 = 2.5,
    /// while Power is replaced and loses its 5.
    /// </summary>
    [Fact]
    public void Authored_armour_builds_on_what_effects_did_and_authored_power_forgets_it()
    {
        var unit = world.New();
        unit.Get<CriticalMultiplier>().ApplyEffect(new AbsoluteData(0.5f));
        unit.Get<Power>().ApplyEffect(new AbsoluteData(5));

        new CriticalMultiplierComponent { Multiplier = 2 }.Create(unit, null);
        new PowerComponent { Value = 7 }.Create(unit, null);

        Assert.Equal((2.5f, 7), (unit.Get<CriticalMultiplier>().Value, unit.Get<Power>().Value));
    }

    [Fact]
    public void An_upgrade_changes_the_stat_where_it_is_and_adds_none()
    {
        var (unit, other) = (world.New(), world.New());
        var armor = new ArmorPenetrationComponent { Value = 1 };
        armor.Create(unit, null);

        armor.Apply(unit, 3);
        // The second unit has no such stat, and the upgrade must not give it one.
        armor.Apply(other, 3);
        Assert.Equal(4, unit.Get<ArmorPenetration>().Value);
        armor.Remove(unit, 3);

        Assert.Equal((1, false), (unit.Get<ArmorPenetration>().Value, other.Has<ArmorPenetration>()));
    }

    [Fact]
    public void Rebounds_keep_their_first_count()
    {
        var unit = world.New();
        new ReboundCountComponent { Count = 3 }.Create(unit, null);
        new ReboundChanceComponent { Chance = 0.5f }.Create(unit, null);

        // The count is cut to a whole number, 5.9 to 5, and OriginCount keeps the authored 3.
        // Count and chance come from two components but share one Rebound.
        new ReboundCountComponent().Apply(unit, 5.9f);

        var rebound = unit.Get<Rebound>();
        Assert.Equal((3, 5, 0.5f), (rebound.OriginCount, rebound.Count, rebound.Chance.Value));
    }

    static T Change<T>(T stat, string changes)
        where T : struct, IChangeableByEffect
    {
        foreach (var change in changes.Split(' '))
        {
            // The first two characters are sign and kind and the rest is the number, so +a-50 adds
            // minus 50. The invariant culture keeps the point in 0.8 a decimal point on every
            // machine.
            var value = float.Parse(change[2..], CultureInfo.InvariantCulture);
            switch (change[..2])
            {
                case "+a":
                    stat.ApplyEffect(new AbsoluteData(value));
                    break;
                case "-a":
                    stat.RemoveEffect(new AbsoluteData(value));
                    break;
                case "+p":
                    stat.ApplyEffect(PercentData.OfPercent(value));
                    break;
                case "-p":
                    stat.RemoveEffect(PercentData.OfPercent(value));
                    break;
                case "+e":
                    stat.ApplyEffect(new ExactData(value));
                    break;
                case "-e":
                    stat.RemoveEffect(new ExactData(value));
                    break;
            }
        }
        return stat;
    }
}
