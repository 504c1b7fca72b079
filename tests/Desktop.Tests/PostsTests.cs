using Vendral.Desktop.Tours;
using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Offers;
using Vendral.Game.State;
using Vendral.Game.UI.Collections.Towers;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Offers;
using Health = Vendral.Game.Battle.Components.Gauge<Vendral.Game.Battle.Components.HealthRule>;
using Power = Vendral.Game.Battle.Components.Stat<Vendral.Game.Battle.Components.PowerRule>;

namespace Vendral.Desktop.Tests;

/// <summary>The watch posts, from the click that buys a star to the figure that fights with it.</summary>
public sealed class PostsTests : IDisposable
{
    const string Finch = CardKeys.Finch;

    readonly Visit visit = new();

    Stage Stage => visit.Stage;
    BuildingsState Towers => visit.State.BuildingsState;
    string[] OnPosts => [.. Towers.BuildingSlots.Select(slot => slot.Key)];
    static WatchPosts Posts => Visit.Get<WatchPosts>();

    public void Dispose()
    {
        var errors = visit.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Every_star_of_every_card_gives_in_battle_what_its_screen_promised()
    {
        visit.OpenHub(PostsTour.ReachThirdAct);
        var heroes = Visit.Get<HeroesManager>();
        var promised = new Dictionary<(string Key, int Stars), string[]>();
        foreach (var key in Towers.BuildingsAvailable.Select(card => card.Key))
        {
            heroes.HeroesState.OpenHero(key).Level = 3;
            Towers.SetCards(key, 3 + 8 + 20 + 50);
            visit.Router.GoTo(RoutKeys.Hub.towerInfo, routArgs: (RoutArgKeys.Hub.TowerInfo.buildingId, key));
            promised[(key, 1)] = Shown("value");
            for (var stars = 2; stars <= 5; stars++)
            {
                promised[(key, stars)] = Shown("upgradeValue");
                Stage.Click("upgradeTierButton");
                // the gain has to reach the number first
                Stage.Run(1);
                Assert.Equal(promised[(key, stars)], Shown("value"));
            }
            Assert.Equal((null, 0), (Stage.Find("upgradeTierButton"), Towers.GetSaveData(key)!.CardsCount));
            visit.Router.GoBack();
        }
        Assert.Equal(9 * 5, promised.Count);

        _ = new CardTable(visit, act: 3, wave: 1, "finch", "guard", "tumblers", "ember");
        foreach (var ((key, stars), numbers) in promised)
        {
            Towers.GetSaveData(key)!.Tier = stars;
            Posts.Remove(key);
            var plain = Fielded(key);
            Posts.Place(key, Posts.Slots[0]);
            var starred = Fielded(key);

            Assert.Equal(numbers, starred.Select(value => AmountUtils.ToPrettyString(value)));
            foreach (var (without, with) in plain.Zip(starred))
                Assert.InRange(with / without, 1 + .04 * stars - .03, 1 + .04 * stars + .03);
        }
    }

    [Fact]
    public void A_heros_own_screen_counts_his_stars_while_he_is_on_a_post()
    {
        OpenPosts(state => state.BuildingsState.GetSaveData(Finch)!.Tier = 5);
        Assert.Equal("432", Health());

        Stage.Click("post1/button");
        Stage.Click("teamContainer/removeButton");
        Assert.Equal("360", Health());

        string Health()
        {
            visit.Router.GoTo(RoutKeys.Hub.heroInfo, routArgs: (RoutArgKeys.Hub.HeroInfo.key, Finch));
            visit.WaitFor(RoutKeys.Hub.heroInfo);
            var health = Stage["statsContent"].Below<Label>().First(text => text.Node.Name == "value").Text;
            visit.Router.GoBack();
            visit.WaitFor(RoutKeys.Hub.hubTowersPage);
            return health;
        }
    }

    [Fact]
    public void A_star_is_nailed_on_where_its_price_stands_and_a_click_too_many_does_not_lead_away()
    {
        OpenPosts(state => state.BuildingsState.SetCards(Finch, 4));
        Stage.Click("openContent/finch");
        Stage.Run(.5f);
        var place = Stage["selectPanel/upgradeButton"].WorldRect.Centre;
        Stage.ClickAt(place);
        Stage.Run(.1f);
        Stage.ClickAt(place);
        Stage.Run(1);

        Assert.Equal((2, 1), (Towers.GetSaveData(Finch)!.Tier, Towers.GetSaveData(Finch)!.CardsCount));
        Assert.Equal(2, Stage["post1/tierContainer"].Children.Count(star => star.Active));
        Assert.True(visit.IsAt(RoutKeys.Hub.hubTowersPage));
    }

    [Fact]
    public void A_kill_keeps_a_purchase_and_a_star_with_their_prices()
    {
        OpenPosts(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 25));
        OpenInfo("lockedContent/lamp", "buyButton");
        Stage.Click("towerInfo/buyButton");
        Stage.Run(1);
        Stage.Click("confirmation/okButton");
        Kill();
        Assert.Equal((5, 1), (Fight.Owned(CurrencyType.Hard), Towers.GetSaveData("lamp")?.Tier));

        Towers.SetCards("lamp", 4);
        PostsTour.Enter(visit, "postsButton", RoutKeys.Hub.hubTowersPage);
        OpenInfo("openContent/lamp", "infoButton");
        Stage.Click("upgradeTierButton");
        Kill();
        Assert.Equal(new CardRank(2, 1, 8), Visit.Get<BuildingsManager>().GetRank("lamp"));
    }

    [Fact]
    public void Only_open_posts_are_manned_and_count()
    {
        OpenPosts(state =>
        {
            var rules = Visit.Get<BuildingSlotsConfig>().BuildingSlots;
            (rules[0].Level, rules[0].Price, rules[1].Level, rules[1].Price) = (0, 1, 99, 30);
            state.BuildingsState.BuildingSlots[1].IsOpened = false;
            state.CurrenciesState.SetCurrency(CurrencyType.Hard, 50);
        });
        Assert.Equal(["post3", "post4", "post1", "post2"], Stage["teamContainer/content"].Children.Select(n => n.Name));
        Assert.Equal(["", ""], OnPosts[..2]);
        Stage.Click("openContent/finch");
        Assert.Null(Stage.Find("chooseButton"));

        Stage.Click("post2/unlockButton");
        Stage.Click("openContent/guard");
        Stage.Click("chooseButton");
        Assert.Equal((20, "", CardTable.IdOf("guard")), (Fight.Owned(CurrencyType.Hard), OnPosts[0], OnPosts[1]));

        // whoever is picked leaves his post for the free one
        Stage.Click("post3/button");
        Stage.Click("teamContainer/removeButton");
        Stage.Click("openContent/guard");
        Stage.Click("post3/button");
        Assert.Equal(("", CardTable.IdOf("guard")), (OnPosts[1], OnPosts[2]));

        visit.State.ShopState.SubscriptionInfo.SetDays(1);
        Assert.True(Posts.Place(Finch, Posts.Slots[0]));
        Assert.Equal(374, Posts.Strengthen(Finch, UnitPropertyKeys.health, 360));
        visit.State.ShopState.SubscriptionInfo.SetDays(0);
        Assert.Equal(360, Posts.Strengthen(Finch, UnitPropertyKeys.health, 360));
    }

    [Fact]
    public void Who_was_hired_just_now_takes_the_free_post_that_is_tapped_next_and_others_are_dragged_there()
    {
        OpenPosts(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 50));
        var manned = OnPosts;
        foreach (var post in new[] { "post2", "post3" })
        {
            Stage.Click($"{post}/button");
            Stage.Click("teamContainer/removeButton");
        }
        OpenInfo("lockedContent/lamp", "buyButton");
        Stage.Click("towerInfo/buyButton");
        Stage.Run(1);
        Stage.Click("confirmation/okButton");
        Stage.Run(1);
        Stage.Click("towerInfo/closeButton");
        Stage.Run(.5f);
        Stage.Click("post3/button");
        Assert.Equal([manned[0], "", "lamp"], OnPosts[..3]);

        Stage["hubTowersPage/scrollView"].Need<Scroll>().At = new(0, 1);
        Loop.Frame();
        var idle = Stage["hubTowersPage/openContent"].Below<TowerCollectionItem>().First(item => !item.IsSelected).Key;
        Drag(idle, "post2");
        Assert.Equal([manned[0], idle, "lamp"], OnPosts[..3]);
        // two who are on watch change places, and anybody else sends the guard home
        Drag(manned[0], "post3");
        Assert.Equal(["lamp", idle, manned[0]], OnPosts[..3]);
        Drag(manned[2], "post1");
        Assert.Equal([manned[2], idle, manned[0]], OnPosts[..3]);
    }

    [Fact]
    public void A_star_on_a_post_can_bring_an_offer()
    {
        visit.OpenHub(_ =>
            VNGC.Features.Offers()!
                .ApplyConfigurationPatch(
                    """[{"op": "replace", "path": "/offers/0/triggers", "value": [{"type": 16, "slot_index": 0, "slot_level": 3}]}]"""
                )
        );
        Towers.SetCards(Finch, 3 + 8);

        foreach (var offers in new[] { 0, 1 })
        {
            Visit.Get<BuildingsManager>().UpgradeTier(Finch);
            Assert.Equal(offers, Visit.Get<OffersManager>().ActiveOffers.Count());
        }
    }

    [Fact]
    public void Before_their_time_the_posts_have_no_button_and_no_effect()
    {
        visit.OpenHub();
        Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);

        Assert.Null(Stage.Find("postsButton") ?? Stage.Find("almanacButton"));
        Assert.Equal(360, Posts.Strengthen(Finch, UnitPropertyKeys.health, 360));
    }

    /// <summary>Of the rows that grow, which stand after the cost.</summary>
    string[] Shown(string label) =>
        [
            .. Stage["statsContent"]
                .Children.Skip(1)
                .Where(row => row.Name == "stat" && row.Below<Label>().First().Text != "Range")
                .Select(row => row.Below<Label>().First(text => text.Node.Name == label).Text),
        ];

    /// <summary>Health and damage of a unit that is put on the field now, and of the one whom it summons.</summary>
    float[] Fielded(string key)
    {
        var (world, card) = (CardTable.World, visit.State.BattleState.CreateUnit(key, isPlayer: true));
        foreach (var other in world.Filter([typeof(UnitData), typeof(Health)], typeof(CastleTag)))
            other.Get<Destroy>();
        var unit = world.SpawnCard(card, world.Having<MainPlayerCastleTag>().First().Get<Position>().Value, 0, null);
        Stage.Run(.05f);
        var health = unit.Get<Health>().CurrentValue;
        if (key != "box")
            return unit.Try<Power>(out var power) && power.Value > 0 ? [health, power.Value] : [health];
        var summoned = world.Filter([typeof(SummonedUnitTag), typeof(PlayerTag), typeof(Health)]);
        Stage.Until(() => summoned.Count > 0, what: "The box's surprise");
        return [health, summoned.First().Get<Power>().Value, summoned.First().Get<Health>().CurrentValue];
    }

    void OpenPosts(Action<GameState> prepare)
    {
        visit.OpenHub(PostsTour.ReachThirdAct + prepare);
        PostsTour.Enter(visit, "postsButton", RoutKeys.Hub.hubTowersPage);
    }

    void OpenInfo(string card, string button)
    {
        Stage["hubTowersPage/scrollView"].Need<Scroll>().At = new(0, card.StartsWith("locked") ? 0 : 1);
        Stage.Click(card);
        Stage.Run(.3f);
        Stage.Click(button);
        visit.WaitFor(RoutKeys.Hub.towerInfo);
    }

    void Drag(string key, string post)
    {
        var cards = Stage["hubTowersPage/openContent"].Below<TowerCollectionItem>();
        var (from, to) = (cards.First(card => card.Key == key).Node.WorldRect.Centre, Stage[post].WorldRect.Centre);
        Input.Feed(new InputEvent.Pressed(from));
        Input.Feed(new InputEvent.Moved(from + new Vector2(20, 0)));
        Input.Feed(new InputEvent.Moved(to));
        Input.Feed(new InputEvent.Released(to));
        Loop.Frame();
    }

    void Kill()
    {
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Stage.Run(1);
    }
}
