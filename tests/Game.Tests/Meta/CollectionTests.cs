using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;

namespace Vendral.Game.Tests.Meta;

public sealed class CollectionTests : IDisposable
{
    const string Finch = CardKeys.Finch;

    [Fact]
    public void A_card_that_a_file_names_is_saved_by_its_id()
    {
        using var home = new Home();
        home.Granter.Grant(
            RewardCause.Shop,
            JsonNode.Parse("""{ "reward_type": "Hero", "hero_key": "finch", "cards_amount": 3 }""")!
        );

        var saved = home.State.HeroesState.CreateSave()!.ToJsonString();
        using var later = new Home();
        later.State.HeroesState.ReadSave(JsonNode.Parse(saved)!);

        Assert.Contains(Finch, saved);
        Assert.DoesNotContain("finch", saved);
        var cards = later.State.HeroesState.GetSaveData(Finch)!.CardsCount;
        Assert.Equal(home.State.HeroesState.GetSaveData(Finch)!.CardsCount, cards);
        Assert.True(cards >= 3);
    }

    readonly Home home = new();

    public void Dispose() => home.Dispose();

    [Fact]
    public void A_card_rises_for_gold_and_cards_and_stops_at_the_top()
    {
        Assert.False(Rise());
        home.Heroes.AddCards(Finch, 3);
        Assert.True(Rise());
        Assert.Equal((2, 1, 80.0), (Finches.Level, Finches.CardsCount, home.Has(CurrencyType.Soft)));

        // enough gold, too few cards; then the other way round
        Assert.False(Rise());
        home.Heroes.AddCards(Finch, 100000);
        Assert.True(Rise());
        Assert.False(Rise());
        Assert.Equal((3, 0.0), (Finches.Level, home.Has(CurrencyType.Soft)));

        home.Wallet.AddCurrency(CurrencyType.Soft, 1e9);
        while (Rise()) { }
        Assert.Equal((15, 0f), (Finches.Level, home.Heroes.GetUpgradedStatValue(Finch, StatKeys.Health)));
        Assert.Equal(0, home.Heroes.GetCount());

        bool Rise() => home.Purchases.TryBuy(home.Heroes.NextLevel(Finch));
    }

    [Fact]
    public void A_tower_rises_by_stars_for_cards_alone()
    {
        Assert.False(home.Buildings.UpgradeTier(Finch));
        home.Buildings.AddCards(Finch, 12);
        Assert.Equal(1, home.Buildings.GetCount());
        Assert.True(home.Buildings.UpgradeTier(Finch));
        Assert.True(home.Buildings.UpgradeTier(Finch));
        Assert.False(home.Buildings.UpgradeTier(Finch));

        var tower = home.Buildings.GetSaveData(Finch)!;
        Assert.Equal((3, 1), (tower.Tier, tower.CardsCount));
        var health = home.Buildings.GetStatValue(Finch, UnitPropertyKeys.health!);
        Assert.True(home.Buildings.UpgradeLevel(Finch));
        Assert.True(home.Buildings.GetStatValue(Finch, UnitPropertyKeys.health!) > health);
    }

    HeroSaveData Finches => home.Heroes.GetSaveData(Finch)!;
}
