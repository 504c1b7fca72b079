/*
 * Checks cards by playing them against dummies in a running battle and comparing a short text of
 * what happened. Enter clears the field, sets up the dummies and the card's unit and empties seen;
 * Run lets time pass, while the handlers hooked up in the constructor write health changes,
 * effects and summoned units into seen through See. Story then reduces seen to its distinct
 * entries in ordinal order, so neither repetition nor sequence matters there. One battle serves a
 * whole roster, so hero, dummies, power and seen hold for the card entered last.
 */
using System.Globalization;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>
/// The shipped cards, one after the other, on a real field against dummies who only stand there: four in a row (a, b,
/// c, d), one on the next lane (e), and a wounded friend.
/// </summary>
public sealed class RosterTests : IDisposable
{
    const int Lane = 1;

    readonly BattleTrial battle = new(new() { Player = PlayerKind.Nobody });
    readonly DataSet data = new("config", "blueprints");
    /// <summary>
    /// Units of the current cast and their letters; a unit missing here is called "self" or
    /// "other".
    /// </summary>
    readonly Dictionary<Entity, string> dummies = [];
    readonly List<(float Time, string What)> seen = [];
    readonly Vector2 middle;
    Entity hero;
    /// <summary>
    /// What damage is divided by to get multiples; 1 where the card has no power of its own.
    /// </summary>
    float power = 1;

    public RosterTests()
    {
        foreach (var opponent in World.Having<SpawnEnemyCycle>())
            opponent.Destroy();
        Run(0.1f);
        // The lane must have two castles, as the field's middle is reckoned between them.
        var castles = World.Having<CastleTag>().Where(c => c.Get<AssignedLine>().Value == Lane).ToList();
        middle = (castles[0].Get<Position>().Value + castles[1].Get<Position>()) / 2;
        World.Filter([typeof(HealthChanged)]).Left += OnHealthChanged;
        World.Filter([typeof(EffectsContainer)]).Entered += OnEffect;
        // A unit that gains a Summoner counts as a kid, and its card's title is noted.
        World.Filter([typeof(UnitData), typeof(Summoner), typeof(UnitController)]).Entered += kid =>
            See($"{kid.Get<UnitData>().UnitInfo.Title} comes");
    }

    World World => battle.World;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Everybody_attacks_as_often_from_as_far_and_as_many_as_his_card_says()
    {
        (string Card, float Interval, float Range, string Blow)[] roster =
        [
            ("guard", 1.1f, 1, "a -1"),
            ("finch", 1.35f, 6, "a -1"),
            ("tumblers", 0.85f, 0.8f, "a -1"),
            ("bramble", 1.3f, 4.5f, "a -1, b -1, c -1"),
            ("ember", 1.8f, 5.5f, "a -1, b -1"),
            ("brann", 1.8f, 1.2f, "a -1"),
            ("dawn", 1.4f, 4.5f, "a -1, self +1.6"),
            ("blade", 1, 1, "a -1, a -2"),
            ("dune", 3, 9, "a -1, b -1"),
            ("drummer", 1.2f, 1, "a -1, friend hastened"),
            ("rime", 1.7f, 5.5f, "a -1, a -30 %, b -1, b -30 %"),
            ("moth", 1.5f, 4, "Moth comes, a -1"),
            ("post", 1, 5.5f, "a -1"),
            ("lamp", 1.2f, 5.5f, "a -1, a -30 %, b -1, b -30 %"),
            ("mortar", 2.4f, 5.5f, "a -1, b -1"),
            ("snatchers", 0.85f, 0.8f, "a -1"),
            ("crook", 1.6f, 6, "a -1"),
            ("tusker", 1.3f, 1, "a -1"),
            ("thud", 2, 1.2f, "a -1"),
            ("hag", 1.7f, 5, "a -1, a asleep, b -1, b asleep"),
            ("rattlers", 1, 0.8f, "a -1"),
            ("count", 1, 1, "a -1, self +0.4"),
            ("wraith", 1.5f, 5.5f, "a -1, a -30 %"),
            ("baron", 1.3f, 1.2f, "Toll-keeper comes, a -1"),
            ("stomp", 2.4f, 1.4f, "a -1, b -1"),
            ("strings", 1.8f, 6, "Puppet comes, a -1, b -1"),
        ];
        // Assert.All tries the remaining rows after a failure and reports the failures together.
        Assert.All(
            roster,
            row =>
            {
                Enter(row.Card);
                Run(13);
                // Only hits on a set the rhythm; "a -2" is let in for blade, whose row has both
                // amounts.
                var blows = seen.Where(s => s.What is "a -1" or "a -2").Select(s => s.Time).ToList();
                var distance = Vector2.Distance(hero.Get<Position>(), Dummy("a").Get<Position>());

                Assert.Equal(row.Blow, Story());
                // The mean gap between hits: ten hits over 9.9 s have nine gaps of 1.1 s. A shot's
                // time of flight falls out, as it delays the first and the last hit alike. For
                // guard, 10 % allows 0.99 to 1.21.
                Assert.Equal(row.Interval, (blows[^1] - blows[0]) / (blows.Count - 1), 0.1 * row.Interval);
                // Measured at the end, when a walker has come as near as it needs: guard, with
                // range 1, may stand 0.9 to 1.6 away.
                Assert.InRange(distance, row.Range - 0.1f, row.Range + 0.6f);
            }
        );
    }

    [Fact]
    public void Thorns_spare_who_stands_far_behind_the_first()
    {
        Enter("bramble");
        // Without b and c the next in the row is d, 4 behind a (11 against 7), and it must go
        // unhurt.
        foreach (var name in new[] { "b", "c" })
            Dummy(name).Get<Destroy>();
        Run(13);

        Assert.Equal("a -1", Story());
    }

    [Fact]
    public void Spells_and_ultimate_skills_do_what_their_cards_say()
    {
        (string Card, string Story)[] roster =
        [
            ("arrows", "a -1, b -1, c -1, d -1"),
            ("thunder", "c -1, c asleep, c muted"),
            ("keg", "a -1, b -1, c -1"),
            ("curtain", "a -1, b -1, c -1, d -1"),
            ("squib", "a -1, b -1"),
            ("ember", "a -2.3, b -2.3, c -2.3"),
            ("brann", "a -1.4, a asleep, a muted"),
            ("dawn", "friend +4, self +4"),
            ("blade", "a -2.4"),
            ("rime", "a -1.5, a -50 %, b -1.5, b -50 %, c -1.5, c -50 %, d -1.5, d -50 %"),
            ("moth", "Moth comes"),
        ];
        Assert.All(
            roster,
            row =>
            {
                Enter(row.Card);
                // Spells skip this part; they work by being spawned. A unit first needs time until
                // its ultimate skill can be used, which the assertion below checks.
                if (hero.Get<Skills>().UltimateSkill.Exists)
                {
                    Run(14.1f);
                    // from here on the ultimate skill alone speaks
                    foreach (var skill in hero.Get<Skills>())
                        if (skill != hero.Get<Skills>().UltimateSkill)
                            skill.Get<MutedTag>();
                    // Gives blows that were already under way time to land before seen is emptied,
                    // or they would be taken for the ultimate skill's.
                    Run(1.5f);
                    seen.Clear();
                    // A critical hit would change the multiples, so chance is taken out of the
                    // amounts.
                    hero.Remove<CriticalChance>();
                    var figure = ((UnitView)hero.Get<UnitController>().View!).Figure;
                    Assert.True(figure.CanActivateManualSkill(World));
                    figure.ActivateManualSkill(hero.Get<Position>(), Lane);
                }
                Run(2.5f);

                Assert.Equal(row.Story, Story());
            }
        );
    }

    [Fact]
    public void Boxes_spring_and_inkwells_drip_until_their_time_is_over()
    {
        Enter("box");
        Run(46);
        Assert.Equal(7, seen.Count(s => s.What == "Jack comes"));
        // Holds if the box is gone or is dead but still on the field.
        Assert.False(hero.Exists && !hero.IsDead());

        Enter("inkwell");
        var pool = World.Having<ManaPool>().First(p => p.Has<PlayerTag>());
        // With no regeneration and an empty pool, the mana counted at the end is what came in
        // during the 55 s.
        pool.Set(new ManaRegeneration(0));
        pool.Get<ManaPool>().SetValue(0);
        Run(55);
        Assert.Equal(7, pool.Get<ManaPool>().CurrentValue);
    }

    [Fact]
    public void Fog_hides_from_shots_and_ruins_must_be_broken()
    {
        Enter("finch");
        // The fog stands on a's own place (7 - 6 = 1). The finch must hit neither it nor anybody
        // else for 8 s.
        Place(ObstacleType.Fog, 1).Get<NotTargetTag>();
        Run(0.2f);
        seen.Clear();
        Run(8);
        Assert.Empty(seen);

        Enter("guard");
        // Between the guard at -6 and a at 1, so it bars the way. Ruins are not in the cast and
        // appear as "other".
        var ruins = Place(ObstacleType.Ruins, -3);
        ruins.Set(new Health(400));
        Run(6);
        Assert.Equal("other -1", Story());
        Run(10);
        Assert.False(ruins.Exists);
        // Story still holds the first 6 s, as seen was not emptied; a's entry is what is new.
        Assert.Equal("a -1, other -1", Story());
    }

    [Fact]
    public void A_castle_answers_an_archer_who_shoots_at_it()
    {
        // Enter is not used here: no dummies stand about, and the finch begins halfway between the
        // castles.
        var finch = data.Get<UnitBlueprintData>("units/finch")!;
        hero = World.Spawn(new(finch.Id, finch, null, true), middle, Lane);

        Run(25);

        Assert.False(hero.Exists && !hero.IsDead());
    }

    Entity Place(ObstacleType type, float x)
    {
        var obstacle = data.Get<BlueprintsConfig>()!.ObstacleBlueprints.First(o => o.Type == type);
        var entity = World.Spawn(
            new ObstacleInfo(type, obstacle, Lane, 0, 0).AsUnitInfo(),
            middle + new Vector2(x, 0),
            Lane
        );
        entity.Set(new Health(10));
        return entity;
    }

    /// <summary>Clears the field and plays the card, at its first level.</summary>
    void Enter(string name)
    {
        foreach (var entity in World.Having<Position>().Where(e => !e.Has<CastleTag>()))
            entity.Get<Destroy>();
        // Set back for each card, so that a long roster does not use up the battle's time.
        foreach (var clock in World.Having<BattleTimer>())
            clock.Get<BattleTimer>() = default;
        // Lets the old units go before their names are forgotten.
        Run(0.1f);
        dummies.Clear();
        var card = data.Get<UnitBlueprintData>($"units/{name}")!;
        // Whatever neither walks nor is a protective tower is treated as a spell and is spawned on
        // a's place.
        var isSpell =
            card.GetComponent<MovementSpeedComponent>() == null && card.MainClass != ClassType.ProtectiveTower;
        // towers cannot walk up to anybody
        var front =
            card.MainClass == ClassType.ProtectiveTower ? 5.5f
            : name == "dune" ? 10
            : 7;
        (string Name, float X, int Lane)[] cast =
        [
            ("a", front, Lane),
            ("b", front + 1.2f, Lane),
            ("c", front + 2.3f, Lane),
            ("d", front + 4, Lane),
            ("e", front, Lane + 1),
            ("friend", front - 4, Lane),
        ];
        foreach (var (dummy, x, lane) in cast)
        {
            // Lane + 1 gives y = 3 * (1 - 2) = -3, while the row itself stays at 0 and the friend
            // stands 1 beside it.
            var place = middle + new Vector2(x - 6, dummy == "friend" ? 1 : 3 * (Lane - lane));
            var friend = data.Get<UnitBlueprintData>("friend")!;
            dummies[World.Spawn(new(friend.Id, friend, null, dummy == "friend"), place, lane)] = dummy;
        }
        Run(0.1f);
        foreach (var (dummy, what) in dummies)
        {
            dummy.Set(new Health(100_000));
            // Half full, so healing has room to show and no dummy dies. c has more health than the
            // others, and thunder's row expects c alone.
            dummy.Get<Health>().SetValue(what == "c" ? 60_000 : 50_000);
        }
        hero = World.Spawn(new(card.Id, card, null, true), middle + new Vector2(isSpell ? front - 6 : -6, 0), Lane);
        // The fallback to 1 also keeps OnHealthChanged from dividing by zero.
        power = DI.Need<HeroesManager>().GetStatValue(card.Id, StatKeys.Power, 1, true) is > 0 and var own ? own : 1;
        Run(0.05f);
        // A tenth is missing so that self-healing, such as dawn's, leaves a change to see.
        hero.Get<Health>().SetValue(hero.Get<Health>().TotalValue * 0.9f);
        seen.Clear();
    }

    /// <summary>
    /// Throws if nobody in the current cast has that name, so it is for use after Enter.
    /// </summary>
    Entity Dummy(string name) => dummies.First(d => d.Value == name).Key;

    /// <summary>Amounts are multiples of the card's damage.</summary>
    void OnHealthChanged(Entity unit)
    {
        // Changes caused by summoned kids and castles are skipped, which leaves those of the card
        // itself. With a power of 50, a Delta of -50 reads "-1" and one of 80 reads "+1.6".
        foreach (var change in unit.Get<HealthChanged>().All)
            if (!change.Other.Has<Summoner>() && !change.Other.Has<CastleTag>())
                See($"{Name(unit)} {(change.Delta / power).ToString("+0.##;-0.##", CultureInfo.InvariantCulture)}");
    }

    void OnEffect(Entity effect)
    {
        // Runs as an effect starts, so its end leaves no entry. A task without a word of its own
        // appears under its type's name.
        var (target, _, _, tasks) = effect.Get<EffectsContainer>();
        foreach (var task in tasks)
            See(
                $"{Name(target)} {task switch
                {
                    MovementSpeedEffectTask pace => $"{pace.Percent} %",
                    BuffAttackSpeedUnitsEffectTask => "hastened",
                    MuteEffectTask => "muted",
                    SleepingEffectTask => "asleep",
                    _ => task.GetType().Name,
                }}"
            );
    }

    string Name(Entity unit) => dummies.GetValueOrDefault(unit, unit == hero ? "self" : "other");

    void See(string what) => seen.Add((battle.Time, what));

    /// <summary>Each thing once.</summary>
    string Story() => string.Join(", ", seen.Select(s => s.What).Distinct().Order(StringComparer.Ordinal));

    static void Run(float seconds)
    {
        // A part of a step counts as a whole frame.
        for (var i = 0; i < seconds / Loop.Step; i++)
            Loop.Frame();
    }
}
