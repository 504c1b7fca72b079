using Vendral.Clans.Core;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A moderator spends the points that his clan has won, and takes them back.</summary>
sealed class PerksTour : Tour
{
    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["clans-everything-perks"] = RaiseAndReset };

    /// <summary>From the hub into a clan with so many wins, in which the player is a moderator.</summary>
    public static OtherPlayer Join(Visit visit, int wins)
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        var ann = ChatTour.JoinAnn(visit);
        // the first report only sets where the count begins
        foreach (var count in (int[])[0, wins])
            ann.Ask("clan-user/update-score", ("spheres_count", count));
        var asked = ClanCore.Current.Validate();
        visit.Stage.Until(() => asked.IsCompleted);
        return ann;
    }

    static void RaiseAndReset(Visit visit)
    {
        Join(visit, wins: 337);
        ClansTour.Enter(visit);
        visit.Shoot("perks-won");
        Step(visit, "perkPointMessage/button", "perks");
        Step(visit, "perk0", "perks-first");
        Step(visit, "raiseButton");
        Step(visit, "raiseButton", "perks-raised");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.5f);
        Step(visit, "faqButton", "perks-explained");
        Step(visit, "resetButton", "perks-reset");
        Step(visit, "confirmButton", "perks-returned");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        visit.Shoot("perks-told");
    }
}
