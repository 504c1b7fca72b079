using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DailyLogin;
using Vendral.GameCore.Features.Roulette;

namespace Vendral.Desktop.Tours;

/// <summary>A week with the calendar, and a season of the carousel from the free ride to its end.</summary>
sealed class CalendarAndCarouselTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["calendar"] = Week, ["roulette"] = Season };

    public static DailyLoginFeature DailyLogin => VNGC.Features.Need<DailyLoginFeature>();
    public static RouletteFeature Roulette => VNGC.Features.Need<RouletteFeature>();

    public static void FightEightBattles(GameState state) => state.ActivitiesState.Storyline.BattleCount = 8;

    public static void WaitForTheWheel(Visit visit) =>
        visit.Stage.Until(() => visit.Stage.Find("carousel/block") == null, what: "The end of the spin");

    static void Week(Visit visit)
    {
        visit.SeesCalendar = true;
        visit.OpenHub(FightEightBattles);
        visit.Stage.Until(() => visit.Stage.Find("calendar") != null, what: "The calendar's coming by itself");
        Shoot(visit, "calendar", 1.6f);
        Click(visit, "day1/takeButton");
        visit.Pass(TimeSpan.FromDays(3));
        Shoot(visit, "calendar-missed", 1.6f);
        EarningsTour.WatchAdvertisement(visit);
        visit.Stage.Until(() => DailyLogin.CheckRewardTaken(2), what: "The gift of the missed day");
        Click(visit, "calendar/closeButton", "calendar-hub");
        visit.Pass(TimeSpan.FromDays(3));
        Click(visit, "calendarButton", "calendar-last", 1.6f);
        visit.Stage.Click("day7/takeButton");
        visit.WaitFor(RoutKeys.Hub.chestRewards);
    }

    static void Season(Visit visit)
    {
        visit.OpenHub(PassTour.ActsWon(2));
        Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Soft2, 8);
        Shoot(visit, "roulette-hub", 1);
        Click(visit, "carouselButton", "roulette-free");
        Click(visit, "tutorialSpin", "roulette-ready");
        visit.Stage.Drag("strip", new(-600, 0));
        visit.Stage.Until(() => Roulette.GetSpinCount() == 1, what: "The spin by hand");
        WaitForTheWheel(visit);
        Shoot(visit, "roulette", .6f);
        Click(visit, "descriptionButton", "roulette-odds");
        Click(visit, "chancesAlert/closeButton");
        Click(visit, "topRewards/cell", "roulette-prize");
        Click(visit, "rewardAlert/closeButton");

        for (var rides = 0; rides < 7; rides++)
            RideUnseen();
        Click(visit, "chest1/fullButton", "roulette-chests", 1.2f);
        Click(visit, "chest1/fullButton");
        Click(visit, "takeAllChestButton", "roulette-chests-open");
        visit.Stage.Click("takeChestButton");
        PassTour.SeeChests(visit);
        Shoot(visit, "roulette-chests-taken", 1);
        Click(visit, "carouselChests/closeButton");
        visit.Pass(TimeSpan.FromDays(14));
        Shoot(visit, "roulette-ended", 1);
        Click(visit, "carousel/closeButton");
        visit.Stage.Until(() => visit.Stage.Find("carouselButton") != null, what: "The next season");
    }

    /// <summary>Without the wheel, and without the show of a chest that it wins.</summary>
    public static void RideUnseen()
    {
        Roulette.BoughtSpin(RouletteRewardSource.Tickets);
        Roulette.Spin();
        Visit.Get<Granter>().OpenedChests.TakeAll();
    }

    static void Click(Visit visit, string button, string? picture = null, float seconds = .6f)
    {
        visit.Stage.Click(button);
        Shoot(visit, picture, seconds);
    }

    static void Shoot(Visit visit, string? picture, float seconds)
    {
        visit.Stage.Run(seconds);
        if (picture != null)
            visit.Shoot(picture);
    }
}
