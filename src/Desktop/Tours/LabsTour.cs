/*
 * Pictures the castle page with its paid offer, laboratory and bonuses. Walk prepares the saved
 * state while the hub opens, because the page shows what it finds there, and then clicks through
 * the tabs and lets hours of brewing pass by moving time. The other public methods let further
 * tours reuse the same player, offer, way to the castle and advertisement.
 */
using Vendral.Game.Data;
using Vendral.Game.State;

namespace Vendral.Desktop.Tours;

/// <summary>The castle page in the fourth act: levels for crystals, the laboratory, the bonuses.</summary>
sealed class LabsTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["labs"] = Walk };

    /// <summary>A rich player before the fourth act, with all of the defence open.</summary>
    public static void Prepare(GameState state)
    {
        // Acts count from zero here, so passing 0, 1 and 2 leaves the fourth act as the next one.
        for (var act = 0; act < 3; act++)
            state.ActivitiesState.Storyline.SetPassedLocation(act, false);
        state.CurrenciesState.SetCurrency(CurrencyType.Soft, 20_000);
        state.CurrenciesState.SetCurrency(CurrencyType.Hard, 200);
        state.MetaState.CategoriesInfo.GetCategory(UnitPropertyCategoryKeys.defence).Needed().SetLevel(2);
    }

    /// <summary>The next upgrade of the castle brings the offer for crystals.</summary>
    public static void MakeOfferDue(GameState state)
    {
        // A chance of 1 leaves nothing to luck. The loop then reports as many ended battles as the
        // settings ask for: with an AfterBattleCount of 3, OnEndBattle is called three times.
        var settings = Visit.Get<MainConfig>().CrystalsPaidPropertyUpgrade;
        // so few levels are left of any property
        (settings.Chance, settings.UpgradeLevelMax) = (1, 3);
        for (var i = 0; i < settings.AfterBattleCount; i++)
            state.MetaState.RandomHardUpgradeInfo.OnEndBattle();
    }

    public static void OpenCastle(Visit visit)
    {
        visit.Stage.Click("castleButton");
        visit.WaitFor(RoutKeys.Hub.hubCastlePage);
    }

    /// <summary>Watches it to its end.</summary>
    public static void WatchAdvertisement(Visit visit, string button)
    {
        visit.Stage.Click(button);
        // The reward button is clicked right after these 6 seconds, so the advertisement has to be
        // over by then.
        visit.Stage.Run(6);
        visit.Stage.Click("rewardButton");
    }

    static void Walk(Visit visit)
    {
        visit.OpenHub(state =>
        {
            Prepare(state);
            MakeOfferDue(state);
            state.MetaState.LabPropertiesInfo.MainLab.SetOpenLabState(true);
            state.MetaState.LabPropertiesInfo.GetProperty(LabPropertyKeys.damage).Needed().SetLevelGlobalUpgrade(4);
            state.MetaState.LabPropertiesInfo.GetProperty("lab_scrap").Needed().SetLevelGlobalUpgrade(3);
        });
        OpenCastle(visit);
        visit.Shoot("labs-castle");
        Step("hubCastlePage/attack");
        Step("damage/upgradePropertyButton", "offer");
        Step("miniHardUpgradePropertyButton");
        Step("labTab", "open");
        Step("lab_glue/payButton");
        // Less time than the brewing takes, so the laboratory is pictured at work and the finish
        // button is still there to click.
        visit.Pass(TimeSpan.FromMinutes(35));
        visit.Shoot("labs-brewing");
        Step("lab_glue/finishButton", "finished");
        Step("bonusesButton", "bonuses");
        Step("full_house/payButton");
        visit.Pass(TimeSpan.FromMinutes(11));
        visit.Shoot("labs-full-house");
        Step("gBonus/closeButton");
        Step("hubCastlePage/defence", "defence");

        // The .6 seconds run even without a picture, so that the next path is looked for on a
        // settled page.
        void Step(string path, string? picture = null)
        {
            visit.Stage.Click(path);
            visit.Stage.Run(.6f);
            if (picture != null)
                visit.Shoot($"labs-{picture}");
        }
    }
}
