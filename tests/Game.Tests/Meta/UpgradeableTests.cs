using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Tests.Meta;

public sealed class UpgradeableTests
{
    static readonly UpgradePropertyLevelData[] levels =
    [
        .. Enumerable
            .Range(0, 5)
            .Select(i => new UpgradePropertyLevelData
            {
                Value = i,
                MetaPrice = 100 + i,
                BattlePrice = 10 + i,
            }),
    ];

    readonly MetaUpgradeProperty property = new(levels, CurrencyType.Soft, null, 2);

    [Fact]
    public void Levels_stay_within_the_table_and_say_so()
    {
        Assert.Equal(
            (4, 2f, 3f, 102.0),
            (property.MaxLevel, property.CurrentLevel!.Value, property.NextLevel!.Value, property.Price.Value.Value)
        );

        Assert.True(property.Upgrade(9));
        Assert.Equal(
            (4, (object?)null, 104.0),
            (property.Level, (object?)property.NextLevel, property.Price.Value.Value)
        );
        Assert.False(property.Upgrade(1));
        Assert.True(property.Upgrade(0));
        property.SetLevel(-2);
        Assert.Equal(0, property.Level);
        Assert.Throws<ArgumentOutOfRangeException>(() => property.Upgrade(-1));
    }

    [Theory]
    [InlineData(1, 2, 3f)]
    [InlineData(3, 1, 4f)]
    [InlineData(0, 2, 3f)]
    [InlineData(int.MaxValue, 1, 4f)]
    public void In_battle_the_steps_begin_with_the_first_price_whatever_the_permanent_level(
        int step,
        int steps,
        float next
    )
    {
        var stepped = new MetaUpgradeProperty(levels, CurrencyType.Soft, null, 2) { BattleStep = step };
        var battle = new BattleUpgradeProperty(stepped, CurrencyType.Battle, null, 0);
        Assert.Equal((steps, 2f, 10.0), (battle.MaxLevel, battle.CurrentLevel!.Value, battle.Price.Value.Value));

        battle.Upgrade(1);

        Assert.Equal((next, 11.0), (battle.CurrentLevel!.Value, battle.Price.Value.Value));
    }

    [Fact]
    public void A_saved_level_beyond_a_shortened_table_counts_as_its_last_and_is_kept()
    {
        var old = new MetaUpgradeProperty(levels[..2], CurrencyType.Soft, null, 9);
        var battle = new BattleUpgradeProperty(old, CurrencyType.Battle, null, 0);

        Assert.True(old.Upgrade(0) && battle.Upgrade(0));

        Assert.Equal((9, 1f, 101.0), (old.Level, old.CurrentLevel!.Value, old.Price.Value.Value));
        Assert.Equal((0, 1f), (battle.MaxLevel, battle.CurrentLevel!.Value));
    }

    /// <param name="steps">So many a save counts: the table once had as many.</param>
    [Theory]
    [InlineData(0, 3, 0, 3, 3)]
    [InlineData(0, null, 0, 1, 0)]
    [InlineData(0, null, 1, 2, 2)]
    [InlineData(10, null, 0, 1, 0)]
    [InlineData(10, 3, 0, 2, 3)]
    [InlineData(10, 3, 1, 3, 7)]
    [InlineData(10, 7, 0, 3, 7)]
    [InlineData(10, 10, 0, 4, 10)]
    public void A_save_from_the_time_of_smaller_steps_loses_nothing_and_gains_only_what_is_bought(
        int steps,
        int? saved,
        int bought,
        int level,
        int savedAgain
    )
    {
        var info = new MetaPropertiesInfo();
        if (saved != null)
            info.LoadSaveData([new JsonObject { ["key"] = "damage", ["lvl"] = saved }]);
        var table = new UpgradePropertyData
        {
            Key = "damage",
            FirstLevel = 1,
            LevelsInSave = steps,
            levels = levels,
        };

        info.Init(new() { properties = [table] }, new(), new());
        info.GetProperty("damage")!.Upgrade(bought);

        Assert.Equal((level, savedAgain), (info.GetProperty("damage")!.Level, info.CreateSaveData()[0].Int("lvl")));
    }

    [Fact]
    public void A_category_keeps_its_last_price_once_all_is_open()
    {
        var category = new PropertyUpgradeCategory([5, 6, 7], 5, CurrencyType.Soft, 0);

        while (category.Upgrade(1)) { }

        Assert.Equal((3, true, 7.0), (category.MaxLevel, category.IsMaxLevel, category.Price.Value.Value));
    }

    [Fact]
    public void A_property_of_two_categories_is_open_as_soon_as_one_has_opened_it()
    {
        var info = new PropertiesCategoriesInfo();
        info.Init(
            new()
            {
                PropCategories =
                [
                    Category("late", UnitPropertyKeys.health, UnitPropertyKeys.damage),
                    Category("early", UnitPropertyKeys.damage),
                ],
            },
            new() { categories = [new() { Key = "late", prices = [1] }, new() { Key = "early", prices = [1] }] }
        );

        Assert.True(info.IsAvailableProperty(UnitPropertyKeys.damage));

        static UnitPropertyCategory Category(string id, params UnitPropertyKey[] keys)
        {
            var category = new UnitPropertyCategory
            {
                Groups = [.. keys.Select(key => new UnitPropertyGroup { Properties = [key] })],
            };
            category.SetId(id);
            return category;
        }
    }
}
