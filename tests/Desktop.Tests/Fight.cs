using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;

namespace Vendral.Desktop.Tests;

/// <summary>Steps that the tests of a battle's rewards and speed share.</summary>
static class Fight
{
    /// <summary>From the second act on there are the double speed and doubled rewards.</summary>
    public static Visit InSecondAct(Action<GameState>? prepare = null, string? user = null)
    {
        var visit = new Visit(user: user);
        visit.OpenHub(state =>
        {
            state.ActivitiesState.Storyline.SetPassedLocation(0, false);
            prepare?.Invoke(state);
        });
        visit.EnterBattle();
        return visit;
    }

    public static double Owned(CurrencyType currency) =>
        currency == CurrencyType.Battle
            ? Visit.Get<BattleCurrencyManager>().GetCurrency(currency)
            : Visit.Get<MetaCurrencyManager>().GetCurrency(currency);

    /// <summary>All that can be read on an object.</summary>
    public static string[] Texts(this Visit visit, string path) =>
        [.. visit.Stage[path].Below<Label>().Select(label => label.Text)];

    /// <summary>From the end screen to the hub.</summary>
    public static void Leave(this Visit visit)
    {
        visit.Stage.Run(2);
        visit.Stage.Click("continueButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }
}
