using Vendral.Game.Data;

namespace Vendral.Desktop.Tours;

/// <summary>What the backend and the split test do to a start.</summary>
sealed class BackendTour : Tour
{
    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["services-start"] = Start };

    static void Start(Visit visit)
    {
        var stage = visit.Stage;
        visit.SeesConsent = true;
        visit.Start(state => state.TutorialState.Complete());
        stage.Until(() => stage.Find("signUpButton") != null, 30, "The question for consent");
        stage.Run(1);
        visit.Shoot("services-start-consent");

        stage.Click("signUpButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        stage.Until(() => Visit.Get<OfflineConfig>().TickDuration == 60, what: "The downloaded balance");
        stage.Until(
            () => Visit.Get<HubConfig>().CurrenciesConfig.GetStartCurrency(CurrencyType.Hard) == 500,
            what: "The patch of the split test"
        );
        stage.Run(2);
        visit.Shoot("services-start-generous-house");
    }
}
