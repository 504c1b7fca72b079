using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Offers;
using Vendral.Game.UI.Acts;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tours;

/// <summary>Offers: from what brings them to the till.</summary>
sealed class OffersTour : Tour
{
    const string Raise = "damage/upgradePropertyButton";

    public override Dictionary<string, Action<Visit>> Walks => new() { ["offers"] = Walk };
    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["offers-everything"] = ForTheCastle };

    /// <summary>From the hub through a won battle and back.</summary>
    public static void Win(Visit visit)
    {
        visit.EnterBattle();
        visit.Decide(BattleResult.Win);
        Visit.Get<BattleManager>().EndBattle();
        visit.Stage.Until(() => visit.IsAt(RoutKeys.Hub.hubBattlePage) || visit.IsAt(RoutKeys.Hub.offer));
    }

    /// <summary>Leaves the player one win before the end of an act, which counts from 0.</summary>
    public static void SkipToLastWave(Visit visit, int location)
    {
        var storyline = visit.State.ActivitiesState.Storyline;
        storyline.SetPassedLocation(location - 1, isCode: true);
        storyline.SetLocationState(location, storyline.Locations[location].Data.Waves.Count - 1);
    }

    /// <summary>Buys the offer that is in sight.</summary>
    public static void Buy(Visit visit, string answer = "payButton")
    {
        Click(visit, "realBuyButton");
        if (visit.Stage.Find("wayToPay") != null)
            Click(visit, "wayToPay/continueButton");
        Click(visit, $"boxOffice/{answer}");
    }

    static void Walk(Visit visit)
    {
        visit.SeesOffers = true;
        visit.OpenHub(state => state.ActivitiesState.Storyline.BattleCount = 2);
        StandIns.All["purse"] = 10;
        Win(visit);
        Admire(visit, "offers-sunrise");
        Click(visit, "infoButton", "offers-hero");
        Click(visit, "okButton");
        Click(visit, "offer/closeButton");

        SkipToLastWave(visit, 2);
        Win(visit);
        Admire(visit, "offers-on-ice");
        Click(visit, "offer/closeButton", "offers-hub");

        VNGC.Localization.CurrentLanguageCode = "ru";
        Click(visit, "shopButton");
        visit.WaitFor(RoutKeys.Hub.hubShopPage);
        Click(visit, "offersButton");
        visit.Stage.Drag("scrollRect", new(0, 130));
        visit.Stage.Run(.5f);
        visit.Shoot("offers-ru-shop");
        GoBack(visit, RoutKeys.Hub.hubBattlePage);

        Click(visit, "offer11");
        Buy(visit);
        visit.WaitFor(RoutKeys.Hub.chestRewards);
        Click(visit, "openChestButton");
        visit.Stage.Run(1);
        Click(visit, "openAllCardsButton", "offers-ru-bought");
        PassTour.SeeChests(visit);
        Click(visit, "offer12", "offers-ru-on-ice");
        Visit.Get<HeroesManager>().AddCards("rime", 20);
        Click(visit, "infoButton", "offers-ru-hero-owned");
        Click(visit, "heroStatAlert/closeButton");
        Buy(visit);
        visit.WaitFor(RoutKeys.Hub.chestRewards);
    }

    static void ForTheCastle(Visit visit)
    {
        visit.SeesOffers = true;
        visit.OpenHub(state =>
        {
            state.ActivitiesState.Storyline.SetLocationState(0, 1);
            state.CurrenciesState.SetCurrency(CurrencyType.Hard, 2000);
        });
        ShopTour.Enter(visit);
        for (var chests = 0; chests < 2; chests++)
        {
            visit.Stage.Click("chest_4/priceButton");
            visit.WaitFor(RoutKeys.Hub.chestRewards);
            GoBack(visit, RoutKeys.Hub.hubShopPage);
            visit.Stage.Run(Input.DoubleClickTime);
        }
        GoBack(visit, RoutKeys.Hub.hubBattlePage);
        Win(visit);
        Admire(visit, "offers-everything-repairs");
        Click(visit, "infoButton", "offers-everything-health");
        GoBack(visit, RoutKeys.Hub.offer);
        Click(visit, "offer/closeButton");

        Click(visit, "castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
        Click(visit, "hubCastlePage/attack");
        Click(visit, Raise);
        visit.Stage.Press(Key.Escape);
        Admire(visit, "offers-everything-annex");
        Click(visit, "offer/closeButton");

        ActsTour.Enter(visit);
        Click(visit, "offersTab", "offers-everything-lists");
        visit.Stage.Click("actsTab");
        visit.Stage.Click("miniOffers/offer3");
        visit.WaitFor(RoutKeys.Hub.offer);
        Buy(visit);
        visit.WaitFor(ActsCanvas.Route);
        visit.Stage.Until(() => Visit.Get<OffersManager>().ActiveOffers is [{ Id: "4" }], what: "The purchase");
    }

    static void GoBack(Visit visit, RoutKey to)
    {
        visit.Stage.Run(.4f);
        visit.Stage.Press(Key.Escape);
        visit.WaitFor(to);
    }

    static void Admire(Visit visit, string picture)
    {
        visit.WaitFor(RoutKeys.Hub.offer);
        visit.Stage.Run(1);
        visit.Shoot(picture);
    }

    static void Click(Visit visit, string button, string? picture = null)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(.8f);
        if (picture != null)
            visit.Shoot(picture);
    }
}
