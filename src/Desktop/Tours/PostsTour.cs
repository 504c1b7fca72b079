using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tours;

/// <summary>Where the heroes' page leads: to the watch posts, and to the almanac of the enemies.</summary>
sealed class PostsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["posts"] = Posts, ["almanac"] = Almanac };

    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["posts-patron"] = PatronsPost };

    /// <summary>Two acts are won, and the next wave brings somebody new.</summary>
    public static void ReachThirdAct(GameState state)
    {
        state.ActivitiesState.Storyline.SetPassedLocation(0, isCode: true);
        state.ActivitiesState.Storyline.SetPassedLocation(1, isCode: true);
    }

    /// <summary>From the hub, through the heroes' page.</summary>
    public static void Enter(Visit visit, string button, RoutKey page, string? pictureOnTheWay = null)
    {
        visit.Stage.Click("heroesButton");
        visit.WaitFor(RoutKeys.Hub.hubHeroesPage);
        if (pictureOnTheWay != null)
            visit.Shoot(pictureOnTheWay);
        visit.Stage.Click(button);
        visit.WaitFor(page);
    }

    static void Posts(Visit visit)
    {
        visit.OpenHub(state =>
        {
            ReachThirdAct(state);
            state.CurrenciesState.SetCurrency(CurrencyType.Hard, 300);
            state.BuildingsState.SetCards(CardKeys.Finch, 5);
            state.BuildingsState.OpenBuilding("mortar").Tier = 5;
        });
        var step = CollectionTour.Steps(visit, "posts");
        Enter(visit, "postsButton", RoutKeys.Hub.hubTowersPage, "posts-way");
        visit.Shoot("posts");
        step("post3/button", .3f, "panel");
        step("teamContainer/removeButton", .1f, null);
        step("openContent/mortar", .4f, "vacant");
        step("post3/button", .3f, null);
        step("openContent/finch", .4f, null);
        step("collectionContainer/infoButton", 1.5f, "info");
        step("upgradeTierButton", .3f, "knock");
        visit.Stage.Run(.7f);
        visit.Shoot("posts-star");
        step("towerInfo/closeButton", .3f, null);
        visit.Stage["hubTowersPage/scrollView"].Need<Scroll>().At = default;
        step("lockedContent/lamp", .4f, "locked");
        step("buyButton", 1.5f, "buy");
        step("towerInfo/buyButton", 1, "buy-asked");
        step("confirmation/okButton", 1, null);
        step("towerInfo/closeButton", .3f, null);
        step("hubTowersPage/closeButton", .5f, null);
        step("hubHeroesPage/openContent/finch", .4f, null);
        step("collectionContainer/infoButton", 1.5f, "hero");
    }

    static void PatronsPost(Visit visit)
    {
        visit.OpenHub(ReachThirdAct);
        Enter(visit, "postsButton", RoutKeys.Hub.hubTowersPage);
        visit.Shoot("posts-patron");
        visit.Stage.Click("post4/proButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
    }

    static void Almanac(Visit visit)
    {
        visit.SeesNewEnemies = true;
        visit.OpenHub(ReachThirdAct);
        var step = CollectionTour.Steps(visit, "almanac");
        Enter(visit, "almanacButton", RoutKeys.Hub.almanac);
        step("availableContent/baron", .5f, "strings");
        step("almanac/buttons[1]", .1f, null);
        step("availableContent/hag", 1.6f, "orcs");
        step("almanac/buttons[3]", 1.6f, "hired");
        step("almanac/closeButton", .3f, null);
        step("hubHeroesPage/closeButton", .5f, null);
        visit.EnterBattle();
        visit.WaitFor(RoutKeys.Alerts.newEnemyAlert);
        visit.Stage.Run(1.6f);
        visit.Shoot("almanac-new");
        step("nextButton", .1f, null);
    }
}
