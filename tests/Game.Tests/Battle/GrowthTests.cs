/*
 * Compares numbers in the balance files with what a running battle shows for them. The tests raise
 * levels through the game's own state and upgrade managers, play units or let the castle shoot in
 * a QuietBattle, and read health, blows, pay or timers. RaiseForGood prepares the upgrades that
 * last beyond a battle and is handed over as the step before it starts; the helpers at the end
 * each turn one property into a number. Since expected values mostly come from the configs, a
 * change of balance need not touch these tests.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.Toolkit.Battle;

namespace Vendral.Game.Tests.Battle;

/// <summary>All that has levels is raised, and a battle must show the number that its balance file promises.</summary>
public sealed class GrowthTests
{
    /// <summary>
    /// The distance from a unit to its dummy, short enough for a blow; it is turned round for the
    /// enemy's units, which face the other way.
    /// </summary>
    static readonly Vector2 step = new(1.2f, 0);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Cards_and_enemies_are_as_strong_as_their_level_says(bool isPlayer)
    {
        using var battle = new QuietBattle();
        var heroes = DI.Need<GameState>().HeroesState;
        // The player's units come from the cards, the enemy's from the decks and from the skins of
        // the maps. Union drops an id that occurs in both.
        var ids = isPlayer
            ? DI.Need<CardsConfig>().Cards.Select(c => c.Key)
            : DI.Need<DeckEnemiesConfig>()
                .Decks.SelectMany(d => d.Cards)
                .Select(c => c.CardId)
                .Union(DI.Need<MapsDataConfig>().Locations.SelectMany(l => l.Skins).Select(s => s.ViewId));
        // Takes the second and the last entry of the levels of each unit. With just two entries
        // they are the same, and the row is checked twice.
        var rows =
            from id in ids
            let levels = heroes.GetUpgradeData(id)!.StatsUpgradeData.FlatStatChanges
            from row in new[] { levels[1], levels[^1] }
            select (Id: id, row.Level);

        // Assert.All goes through all rows even if some fail and reports the failures together, so
        // one wrong unit does not hide the next.
        Assert.All(
            rows.ToList(),
            row =>
            {
                battle.Clear();
                if (isPlayer)
                    heroes.SetHeroLevel(row.Id, row.Level);
                // A player's unit takes its level from the state set above and is played with 0,
                // while an enemy is told its level directly. The dummy belongs to the other side,
                // so that there is somebody to strike.
                var dummy = battle.Dummy(!isPlayer, battle.Middle + (isPlayer ? step : -step));
                var unit = battle.Play(row.Id, isPlayer, battle.Middle, isPlayer ? 0 : row.Level);

                ShowsItsStats(unit, StatKeys.Health, StatKeys.Power);
                if (Promised(StatKeys.SummonHealth) == 0)
                    return;
                // A summoned unit appears some time after its summoner, so the battle gets up to
                // 20 seconds to bring it.
                battle.Run(20, () => Summoned().Exists);
                ShowsItsStats(Summoned(), StatKeys.SummonHealth, StatKeys.SummonPower);

                // Looks anew at each call, since the unit does not exist when the wait begins.
                Entity Summoned() => battle.World.Having<SummonedUnitTag>().FirstOrDefault();

                float Promised(string stat) => heroes.GetUpgradeData(row.Id)!.GetStat(row.Level, s => s.Type == stat);

                // a spell has no health, an inkwell no blow
                void ShowsItsStats(Entity who, string health, string damage)
                {
                    if (Promised(health) > 0)
                        Assert.Equal(Promised(health), who.Get<Health>().TotalValue);
                    if (Promised(damage) == 0)
                        return;
                    // The blow must match in striker, victim and exact damage, so a blow by a
                    // neighbour does not count.
                    var blow = (who, dummy, Promised(damage));
                    battle.Run(10, () => battle.Blows.Contains(blow));
                    Assert.Contains(blow, battle.Blows);
                }
            }
        );
        Assert.Empty(battle.Errors);
    }

    [Fact]
    public void Each_property_of_the_castle_does_what_its_last_level_says()
    {
        // how a battle shows it, and how exactly
        var measures = new Dictionary<UnitPropertyKey, (Func<QuietBattle, float> Measure, float Tolerance)>
        {
            // Health, damage, regeneration and the like are read exactly. The two chances are
            // shares of a limited number of draws, 150 shots and 80 tries, and so get a wide
            // tolerance. Pay is set against a worth of 1000 gold and 2 iron: 1250 gold would read
            // as a bonus of 0.25, and 12 iron as a factor of 6.
            [UnitPropertyKeys.health] = (b => b.Castle.Get<Health>().TotalValue, 0),
            [UnitPropertyKeys.damage] = (b => Shots(b, 1)[0], 0),
            [UnitPropertyKeys.criticalChance] = (b => Shots(b, 150).Average(d => d > 44 ? 1f : 0), 0.08f),
            [UnitPropertyKeys.criticalMultiplier] = (CriticalFactor, 0),
            [UnitPropertyKeys.regeneration] = (b => Mended(b, 5) / 5, 0),
            [UnitPropertyKeys.vampirism] = (MendedByAKill, 0),
            [UnitPropertyKeys.rewardUnitSoft] = (b => Pay(b, CurrencyType.Soft) / 1000 - 1, 0.002f),
            [UnitPropertyKeys.rewardUnitBattle] = (b => Pay(b, CurrencyType.Battle) / 2, 0),
            [UnitPropertyKeys.luckChance] = (LuckyShare, 0.1f),
            [UnitPropertyKeys.luckCooldown] = (b => LuckTimer(b).Get<Timer>().TotalTime, 0),
        };

        Assert.All(
            measures,
            row =>
            {
                // Each property gets a battle of its own, so that no other raised property mixes
                // into its measure.
                using var battle = new QuietBattle(before: () => RaiseForGood(row.Key));
                var properties = DI.Need<UpgradePropertiesConfig>().properties;

                Assert.Equal(
                    properties.Single(p => p.Key == row.Key).levels[^1].Value,
                    row.Value.Measure(battle),
                    row.Value.Tolerance + 1e-4f
                );
                // Works the other way round: a property added to the config without a measure
                // above fails here.
                Assert.All(properties, p => Assert.Contains(p.Key, measures));
                Assert.Empty(battle.Errors);
            }
        );
    }

    [Theory]
    [InlineData(false, 7000, 44)]
    [InlineData(true, 14000, 85)]
    public void The_enemys_castle_gains_only_by_what_is_not_the_players_own(bool isPlain, float health, float damage)
    {
        // Null is allowed in a using and means the ordinary content. As it is declared before the
        // battle, the folder is disposed after it, when nothing reads from it any more.
        using var content = isPlain ? new PlainContent() : null;
        using var battle = new QuietBattle(
            new() { Content = content?.Folder },
            () =>
            {
                RaiseForGood(UnitPropertyKeys.health);
                RaiseForGood(UnitPropertyKeys.damage);
            }
        );
        var enemy = battle.World.Having<MainEnemyCastleTag>().First();

        // The player's castle has the same strength with either content, so only the enemy's tells
        // the two cases apart.
        Assert.Equal((14000, 85), (battle.Castle.Get<Health>().TotalValue, battle.Castle.Get<Power>().Value));
        Assert.Equal((health, damage), (enemy.Get<Health>().TotalValue, enemy.Get<Power>().Value));
    }

    [Fact]
    public void Each_level_of_the_iron_upgrade_pays_more_for_an_ordinary_enemy()
    {
        // With 0 levels the group is opened but the property itself is not raised, so the first
        // pay is that of the start.
        using var battle = new QuietBattle(before: () => RaiseForGood(UnitPropertyKeys.rewardUnitBattle, 0));
        var pay = new List<float>();

        // Pays first and upgrades afterwards, until Upgrade finds no further level and returns
        // false. Six payments thus mean five upgrades, with factors from 1.5 to 6 on the 2 iron of
        // the enemy.
        do pay.Add(Pay(battle, CurrencyType.Battle));
        while (DI.Need<BattleUpgradeManager>().Upgrade(UnitPropertyKeys.rewardUnitBattle, "", 1, true));

        // the group opens with half as much again
        Assert.Equal([3, 5, 7, 9, 11, 12], pay);
    }

    [Theory]
    [InlineData(0, 0.6f, true)]
    [InlineData(1, 0.62f, true)]
    [InlineData(8, 0.76f, false)]
    public void Both_sides_gain_mana_as_fast_as_the_players_level_says(int upgrades, float aSecond, bool hasNext)
    {
        using var battle = new QuietBattle();
        var mana = DI.Need<GameState>().ManaState;
        for (var i = 0; i < upgrades; i++)
            mana.UpgradeLevel();
        // The pools that are there already would be counted along with those that Enter brings at
        // the raised level, and Single would fail.
        foreach (var pool in battle.World.Having<ManaPool>().ToList())
            pool.Destroy();

        DI.Need<BattleController>().Enter();
        battle.Run(2.5f);

        Assert.Equal(hasNext, mana.GetNextLevelData() != null);
        // Mana starts at 4, so 2.5 seconds at 0.6 make 5.5. The tolerance is a little more than
        // the gain of one frame. Each upgrade adds 0.02, which gives 0.76 after eight, where no
        // next level is left.
        Assert.Equal(
            4 + 2.5f * aSecond,
            battle.World.Having<ManaPool>().Single(p => p.Has<PlayerTag>()).Get<ManaPool>().CurrentValue,
            0.015f
        );
        Assert.Equal([aSecond, aSecond], battle.World.Having<ManaPool>().Select(p => p.Get<ManaRegeneration>().Value));
    }

    [Fact]
    public void Luck_never_strikes_without_its_cooldown()
    {
        // Raises the chance directly and not through RaiseForGood, which would open the rest of
        // its group, too.
        using var battle = new QuietBattle(before: () =>
            DI.Need<MetaUpgradeManager>().Upgrade(UnitPropertyKeys.luckChance, "", 100, true)
        );
        var gifts = 0;
        DI.Need<BattleUpgradeManager>()
            .OnUpgrade.Subscribe(gift =>
            {
                gifts++;
                // or all would be had before long
                ((IUpgradeable)gift).SetLevel(0);
            });

        battle.Run(1);

        Assert.Equal(0, gifts);
    }

    /// <summary>With a guard and a post on the field, and three castles with a gunner each.</summary>
    [Theory]
    [InlineData("UpgradeTarget", "guard", "Tin Guard")]
    [InlineData("UpgradeTarget", "finch", "")]
    [InlineData("AttachedUnit", "post", "")]
    [InlineData("AttachedUnit", "castle", "Castle Gunner, Castle Gunner, Castle Gunner")]
    public void An_upgrade_is_shown_on_the_unit_that_it_names(string effect, string unit, string shownOn)
    {
        // The upgrade in this content names another kind of target and a blueprint, so the same
        // property can be tried on different units.
        using var content = new SpoiltContent(
            "config/unit_properties.json",
            "\"Castle\", \"upgrades\": [{ \"componentData\": { \"$kind\": \"Vampirism\"",
            $"\"{effect}\", \"upgrades\": [{{ \"blueprint\": \"units/{unit}\", \"componentData\": {{ \"$kind\": \"Vampirism\""
        );
        using var battle = new QuietBattle(new() { Content = content.Folder });
        battle.Play("units/guard", true, battle.Point(1));
        battle.Play("units/post", true, battle.Point(0));
        var units = battle.World.Having<UnitData>().ToList();
        foreach (var (number, each) in units.Index())
        {
            // The place becomes a name tag: x is the unit's number in the list and y a row where
            // nothing else stands. Every unit also gets the castle's effect, so a missing one
            // cannot be what keeps a unit from showing it.
            each.Set(new Position(new(number, -50)));
            each.Set(battle.Castle.Get<UpgradeEffect>());
        }

        battle.World.CreateEntity(EntityType.Battle).Set(new UpgradePropertyEffect(UnitPropertyKeys.vampirism));

        // No frame runs in between, so the effect must appear as soon as the component is set. The
        // x of each effect leads back to its unit, and effects elsewhere on the field are left
        // out.
        var places = battle.World.Having<FxView>().Select(fx => fx.Get<Position>().Value).Where(p => p.Y == -50);
        Assert.Equal(shownOn, string.Join(", ", places.Select(p => units[(int)p.X].Get<UnitData>().UnitInfo.Title)));
    }

    /// <summary>The other properties of its group come into the battle, too.</summary>
    static void RaiseForGood(UnitPropertyKey key, int levels = 100)
    {
        var upgrades = DI.Need<MetaUpgradeManager>();
        var category = upgrades.State.CategoriesInfo.GetPropertyCategoryKey(key)!;
        // Opens group after group until the property is within reach. The assertion also keeps the
        // loop from running for ever when a category cannot be raised further.
        while (!upgrades.IsAvailableUnitPropertyInCategory(key))
            Assert.True(upgrades.UpgradeCategory(category, true));
        // The wanted property gets all its levels and the others of the group 0. The 100 is more
        // than there are, and the tests above count on ending at the last level.
        foreach (var opened in upgrades.State.CategoriesInfo.GetLastOpenGroup(category)!.Properties)
            Assert.True(upgrades.Upgrade(opened, "", opened == key ? levels : 0, true));
    }

    static List<float> Shots(QuietBattle battle, int count)
    {
        // The dummy stands 3.6 to the right of the castle, and each shot has up to 3 seconds. If
        // too few fall in that time, the list is shorter than asked for.
        battle.Dummy(false, battle.Castle.Get<Position>() + 3 * step);
        battle.Run(3 * count, () => battle.Blows.Count == count);
        return battle.Blows.ConvertAll(b => b.Damage);
    }

    static float CriticalFactor(QuietBattle battle)
    {
        // With a chance of 1 the first shot is surely critical, so one shot divided by the
        // castle's power gives the factor.
        battle.Castle.Set(new CriticalChance(1));
        return Shots(battle, 1)[0] / battle.Castle.Get<Power>();
    }

    static float Mended(QuietBattle battle, float seconds)
    {
        // Health is brought down to 1000 to make room for mending, and on all castles of the
        // player because they share one health. The 0.3 seconds more let the last tick of the span
        // fall inside it.
        foreach (var castle in battle.World.Having<MainPlayerCastleTag>())
            castle.Get<Health>().SetValue(1000);
        battle.Run(seconds + 0.3f);
        return battle.Castle.Get<Health>().CurrentValue - 1000;
    }

    static float MendedByAKill(QuietBattle battle)
    {
        // The dummy has a health of 1, so the castle's first shot kills it and whatever a kill
        // mends shows up within the 4 seconds.
        battle.Dummy(false, battle.Castle.Get<Position>() + 3 * step, 1);
        return Mended(battle, 4);
    }

    /// <summary>For an enemy who is worth 1000 gold and 2 iron.</summary>
    static float Pay(QuietBattle battle, CurrencyType currency)
    {
        var earned = battle.State.BattleInfo!.RewardInfo;
        var before = earned.GetCurrency(currency);
        // The enemy enters with no health left and so dies at once. Only the difference is
        // returned, which allows several calls in one battle.
        battle.Play("tusker", false, battle.Middle, 1).Set(new Health(100_000, 0));
        battle.Run(0.1f);
        return (float)(earned.GetCurrency(currency) - before);
    }

    static float LuckyShare(QuietBattle battle)
    {
        var (gifts, timer) = (0, LuckTimer(battle));
        DI.Need<BattleUpgradeManager>()
            .OnUpgrade.Subscribe(gift =>
            {
                gifts++;
                // or all would be had before long
                ((IUpgradeable)gift).SetLevel(0);
            });
        for (var i = 0; i < 80; i++)
        {
            // Ends the cooldown by hand, so each frame makes one try and 80 frames are enough for
            // a share.
            timer.Get<Timer>().Complete();
            Loop.Frame();
        }
        return gifts / 80f;
    }

    /// <summary>Nothing else takes as long.</summary>
    static Entity LuckTimer(QuietBattle battle) => battle.World.Having<Timer>().MaxBy(t => t.Get<Timer>().TotalTime);
}
