using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Seasonal;

namespace Vendral.Game.Tests.Meta;

public sealed class RewardTests : IDisposable
{
    readonly Home home = new();

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("""{"type": 0, "currency": 42, "amount": 1}""")]
    [InlineData("""{"type": 9, "hard_coef": 77, "amount": 1}""")]
    public void The_programme_leaves_out_what_only_a_newer_version_can_show(string reward) =>
        Assert.Null(new FeatureRewards().CreateReward(JsonNode.Parse(reward)!));

    [Fact]
    public void A_reward_with_a_value_of_the_wrong_kind_costs_only_itself()
    {
        var sent = JsonNode.Parse("""[{"amount": "twenty"}, {"amount": 5}, {"type": 1, "tier": {}}, "gold"]""")!;

        Assert.False(home.Granter.CanGrant(sent));
        home.Granter.Grant(RewardCause.Pass, sent);

        Assert.Equal(105, home.Has(CurrencyType.Soft));
    }

    /// <summary>Each kind as files write it, whether it can be taken, and what it changes.</summary>
    [Theory]
    [InlineData("""{"amount": 50}""", true, "gold", 100, 150)]
    [InlineData("""{"currency": 5, "amount": 2}""", true, "keys", 3, 5)]
    [InlineData("""{"reward_type": 9, "amount": 2.5}""", true, "gold", 100, 102)]
    [InlineData("""{"reward_type": 9, "amount": 3, "hard_coef": 1}""", true, "gold", 100, 130)]
    [InlineData("""{"reward_type": 1, "tier": 3}""", true, "chests", 0, 1)]
    [InlineData("""{"reward_type": 2, "hero_key": "rime", "cards_amount": 3}""", true, "heroes", 5, 6)]
    [InlineData("""{"reward_type": 12, "key": "mortar", "cards_amount": 3}""", true, "towers", 4, 5)]
    [InlineData("""{"reward_type": 10, "rarity": 2, "cards_amount": 4}""", true, "heroes", 5, 6)]
    [InlineData("""{"reward_type": 10, "rarity": -1, "cards_amount": 4}""", false, "heroes", 5, 5)]
    [InlineData("""{"reward_type": 4, "property_id": "damage", "upgrade_count": 3}""", true, "damage", 0, 3)]
    [InlineData("""{"reward_type": 4, "property_id": "damage", "upgrade_count": 99}""", false, "damage", 0, 8)]
    [InlineData(
        """{"reward_type": 5, "category_id": "3bcb7779cb104f86b00bcb3948fad56a", "group_id": "attack_1"}""",
        true,
        "attack",
        0,
        1
    )]
    [InlineData(
        """{"reward_type": 5, "category_id": "3bcb7779cb104f86b00bcb3948fad56a", "group_id": "attack_0"}""",
        false,
        "attack",
        0,
        1
    )]
    [InlineData("""{"reward_type": 7, "amount": 600}""", true, "speed", 0, 600)]
    [InlineData("""{"reward_type": 8, "amount": 20}""", false, "gold", 100, 100)]
    [InlineData("""{"reward_type": 6, "amount": 20}""", false, "gold", 100, 100)]
    [InlineData("""{"reward_type": 2, "hero_key": "of a newer version", "cards_amount": 3}""", false, "heroes", 5, 5)]
    [InlineData("""{"reward_type": 12, "key": "of a newer version", "cards_amount": 3}""", false, "towers", 4, 4)]
    [InlineData("""{"reward_type": 1, "tier": 77}""", false, "chests", 0, 0)]
    public void Every_kind_gives_what_it_says(string json, bool canTake, string what, double before, double after)
    {
        var reward = System.Text.Json.JsonSerializer.Deserialize<BaseReward>(json, MainConfig.Settings)!;

        Assert.Equal((canTake, before), (home.Rewards.CheckCanTakeReward(reward), Count(what)));
        home.Rewards.TakeReward(reward);

        Assert.Equal(after, Count(what));
    }

    [Fact]
    public void Nobody_joins_with_no_cards()
    {
        var result = home.Rewards.TakeReward(
            new HeroReward
            {
                RewardType = RewardType.Hero,
                HeroKey = "rime",
                CardsAmount = 0,
            }
        );

        Assert.False(((RandomCardTakeResult)result!).IsNew);
    }

    double Count(string what) =>
        what switch
        {
            "gold" => home.Has(CurrencyType.Soft),
            "keys" => home.Has(CurrencyType.Keys),
            "chests" => home.State.ChestsState.Chests.Count,
            "heroes" => home.State.HeroesState.HeroesOpen.Count,
            "towers" => home.State.BuildingsState.BuildingsOpen.Count,
            "damage" => home.State.MetaState.PropertiesInfo.GetProperty(UnitPropertyKeys.damage)!.Level,
            "attack" => home.State.MetaState.CategoriesInfo.GetCategory(UnitPropertyCategoryKeys.attack)!.Level,
            _ => home.State.MetaState.BattleSpeedInfo.Timer,
        };
}
