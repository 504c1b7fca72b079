/*
 * Three walks show what a player earns between battles: quests, the mine and the takings of his
 * absence. All start from WinNineBattles, which opens these features, and move time on with Pass
 * or Restart instead of waiting for it. WatchAdvertisement serves all three and needs a screen
 * with an adsButton in front. The private Shoot lets the stage run before it takes the picture, so
 * its number is the delay since the step before.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Quests;
using Vendral.Game.State;

namespace Vendral.Desktop.Tours;

/// <summary>What pays between battles: the quests, the mine and the takings.</summary>
sealed class EarningsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["quests"] = Quests,
            ["mine"] = Mine,
            ["takings"] = Takings,
        };

    /// <summary>A player in the second act, to whom all three are open.</summary>
    public static void WinNineBattles(GameState state)
    {
        // The first location is marked as passed before CurrentLocation is read, so that the wave
        // is set on the one that follows.
        var storyline = state.ActivitiesState.Storyline;
        storyline.SetPassedLocation(0, isCode: true);
        storyline.CurrentLocation.SetCurrentWave(4);
    }

    /// <summary>Clicks a button for an advertisement, and sits through it.</summary>
    public static void WatchAdvertisement(Visit visit)
    {
        var stage = visit.Stage;
        stage.Click("adsButton");
        // A missing rewardButton and one that cannot be used yet both keep this waiting, as null
        // == true is false.
        stage.Until(() => stage.Find("rewardButton")?.Need<Button>().Usable == true);
        stage.Run(.3f);
        stage.Click("rewardButton");
        stage.Run(.5f);
    }

    static void Quests(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub(WinNineBattles);
        visit.Pass(TimeSpan.FromHours(5));
        // Quests move on by events, so these are raised by hand in place of the battles, upgrades
        // and advertisements that would cause them. The mine's reward can be taken because five
        // hours have passed.
        new UpgradeMetaPropertyEventModule().OnEvent(UnitPropertyKeys.luckChance, 1, null);
        new ViewAdsEventModule().OnEvent();
        new TakeBattleCurrencyEventModule().OnEvent(CurrencyType.Soft, 420);
        new TakeBattleCurrencyEventModule().OnEvent(CurrencyType.Battle, 45);
        Visit.Get<IMineManager>().TakeReward(ads: false);
        Shoot(visit, "quests-hub", 1);
        stage.Click("questsButton");
        Shoot(visit, "quests", 1);
        stage.Click("takeButton");
        Shoot(visit, "quests-stamped", .7f);
        // The second picture of one click, .7 + 1.6 = 2.3 seconds after it.
        Shoot(visit, "quests-next", 1.6f);
        stage.Click("pass");
        Shoot(visit, "quests-pass", 1);
        stage.Press(Key.Escape);
        stage.Run(.6f);
        stage.Click("OneTime");
        Shoot(visit, "quests-achievements", .2f);
        stage.Click("Weekly");
        Shoot(visit, "quests-week", .2f);
        stage.Click("Daily");
        WatchAdvertisement(visit);
        visit.Shoot("quests-renewed");
        // Each monthly quest has its last phase marked and its rewards taken, so that the tab
        // opened next has none left to show.
        foreach (var quest in visit.State.QuestsState.QuestsInfosByPeriod[QuestPeriodType.Monthly])
        {
            quest.GetLastPhase.Value = (true, 0);
            quest.TryTakeRewards(out _);
        }
        stage.Click("Monthly");
        Shoot(visit, "quests-none", .2f);
        stage.Click("closeButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    static void Mine(Visit visit)
    {
        var stage = visit.Stage;
        visit.OpenHub(WinNineBattles);
        visit.Pass(TimeSpan.FromHours(4));
        Shoot(visit, "mine-hub", .5f);
        stage.Click("openMine");
        Shoot(visit, "mine", 1.5f);
        // Together with the four hours above, the mine has worked for nine when this picture is
        // taken.
        visit.Pass(TimeSpan.FromHours(5));
        Shoot(visit, "mine-full", 2);
        stage.Click("takeButton");
        Shoot(visit, "mine-tipped", .8f);
        Shoot(visit, "mine-empty", 1.6f);
        // takeButton has emptied the mine, so an hour passes to give the advertisement something
        // to double.
        visit.Pass(TimeSpan.FromHours(1));
        WatchAdvertisement(visit);
        Shoot(visit, "mine-doubled", .6f);
        stage.Click("mining/addCurrency");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        // The subscription is given while the shop is open, and two hours pass under it before the
        // walk returns to the mine.
        Visit.Get<ShoppingManager>().GiveSubscription(days: 2);
        visit.Pass(TimeSpan.FromHours(2));
        stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.mining);
        Shoot(visit, "mine-patron", .5f);
        stage.Press(Key.Escape);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    static void Takings(Visit visit)
    {
        visit.OpenHub(WinNineBattles);
        visit.Stage.Click("openTakings");
        Shoot(visit, "takings-none", .5f);
        // The nine hours pass while the game is closed, which makes them takings. Before that the
        // same window was opened by hand, with nothing in it.
        visit.Restart(TimeSpan.FromHours(9));
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Shoot(visit, "takings-hub", .3f);
        // The alert comes by itself a while after the hub, which leaves time for the picture of
        // the hub above.
        visit.WaitFor(RoutKeys.Alerts.offlineAlert);
        Shoot(visit, "takings", .5f);
        visit.Stage.Click("infoButton");
        Shoot(visit, "takings-info", .5f);
        visit.Stage.Press(Key.Escape);
        // Escape closes only the information; the advertisement's button is on the alert below,
        // which has to be back first.
        visit.WaitFor(RoutKeys.Alerts.offlineAlert);
        WatchAdvertisement(visit);
        Shoot(visit, "takings-doubled", .3f);
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        Shoot(visit, "takings-card", 1);
    }

    static void Shoot(Visit visit, string name, float after)
    {
        visit.Stage.Run(after);
        visit.Shoot(name);
    }
}
