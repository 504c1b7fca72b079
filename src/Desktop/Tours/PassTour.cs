using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Seasonal;
using Vendral.Game.State;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tours;

/// <summary>A pass is filled, bought and runs out; a season follows, up to its last chance.</summary>
sealed class PassTour : Tour
{
    public const int FirstNight = 101;
    public const int OnTour = 102;
    public const int GalaSeason = 111;

    public override Dictionary<string, Action<Visit>> Walks => new() { ["pass"] = Walk };

    public static IBattlePassInstance Pass(int id) => Visit.Get<LiveEvents>().Passes.Get(id);

    public static Action<GameState> ActsWon(int count) =>
        state => state.ActivitiesState.Storyline.SetPassedLocation(count - 1, isCode: true);

    /// <summary>Looks at the chests that come by themselves, until the page below is back: the main menu, or another.</summary>
    public static void SeeChests(Visit visit, RoutKey? below = null)
    {
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        for (var presses = 0; presses < 60 && visit.IsAt(RoutKeys.Hub.chestRewards); presses++)
        {
            visit.Stage.Press(Key.Escape);
            visit.Stage.Run(.3f);
        }
        visit.WaitFor(below ?? RoutKeys.Hub.hubBattlePage);
    }

    static void Walk(Visit visit)
    {
        visit.OpenHub(ActsWon(1));
        Visit.Get<ShoppingManager>().AddCurrency(CurrencyType.Hard, 200);
        Pass(FirstNight).AddPoints(170);
        visit.Stage.Run(1.5f);
        visit.Shoot("pass-hub");
        Click(visit, "passButton", "pass", seconds: 2);
        visit.Stage.Click("takeButton");
        Click(visit, "skipButton", "pass-skip");
        Click(visit, "skipAlert/purchaseButton", seconds: 1.6f);
        Buy(visit, "purchaseButton", "pass-bought");
        visit.Stage.Run(.5f);
        visit.Shoot("pass-bought-locks");
        visit.Stage.Run(1);

        visit.Pass(TimeSpan.FromDays(15));
        visit.Stage.Run(1);
        visit.Shoot("pass-ended");
        visit.Stage.Drag("track", new(400, 0));
        visit.Stage.Run(1);
        while (Pass(FirstNight).GetWaitingRewards().Count > 0)
            Click(visit, "takeButton", seconds: .1f);
        Click(visit, "pass/closeButton", seconds: 2);
        Season(visit);
    }

    static void Season(Visit visit)
    {
        Click(visit, "passButton", "pass-season");
        visit.Stage.Click("attackButton");
        visit.WaitFor(RoutKeys.Battle.main);
        visit.Decide(BattleResult.Win);
        Visit.Get<BattleManager>().EndBattle();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Pass(GalaSeason).AddPoints(250);
        Pass(OnTour).TriggerBattlePass();
        visit.Stage.Run(1);
        Click(visit, "passButton", "pass-season-resting", seconds: 2);
        Click(visit, $"pass{OnTour}", "pass-beside-season", seconds: 2);
        Click(visit, $"pass{GalaSeason}", seconds: 2);
        // the next season would wait for it
        Pass(OnTour).Finish();

        visit.Pass(TimeSpan.FromDays(13));
        Click(visit, "showInfoAlertButton", "pass-season-info");
        Click(visit, "passInfo/closeButton", "pass-season-last-chance");
        Buy(visit, "takeAllRewardButton");
        SeeChests(visit);
        visit.Stage.Run(.5f);
        visit.Shoot("pass-season-all-taken");
        visit.Stage.Until(() => Pass(GalaSeason).IsComplete, what: "The old season, as long as its page is open");
        visit.Stage.Until(() => Pass(GalaSeason) is { Level: 1, IsBattlePassStarted: true }, what: "The next season");
    }

    static void Buy(Visit visit, string button, string? picture = null)
    {
        Click(visit, button);
        ShopTour.AgreeToPay(visit);
        Click(visit, "boxOffice/payButton", picture, seconds: 1.5f);
        visit.Stage.Click("passPurchased/confirmButton");
    }

    static void Click(Visit visit, string button, string? picture = null, float seconds = 1)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(seconds);
        if (picture != null)
            visit.Shoot(picture);
    }
}
