using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests.Players;

/// <summary>Looks in on all that no odd file may close to a player.</summary>
static class Newcomer
{
    static readonly (string Button, RoutKey Screen)[] pages =
    [
        ("shopButton", RoutKeys.Hub.hubShopPage),
        ("questsButton", RoutKeys.Hub.quests),
        ("heroesButton", RoutKeys.Hub.hubHeroesPage),
    ];

    /// <summary>
    /// Throws where something stays closed although he has started the game twice. His progress is made up, unless his
    /// save is what is odd: then he only knows the lessons, to which a lost record leads back.
    /// </summary>
    /// <param name="starts">With 1 the first fault counts, which a second start might hide.</param>
    public static void LookAround(Visit visit, bool hasSave = false, int starts = 2)
    {
        Action<GameState> prepare = hasSave ? state => state.TutorialState.Complete() : Prepare;
        try
        {
            visit.Start(prepare);
            GoRound(visit);
        }
        catch (Exception) when (starts > 1)
        {
            visit.Restart(isKilled: true, prepare: prepare);
            try
            {
                GoRound(visit);
            }
            catch (Exception e)
            {
                throw new InvalidOperationException($"{string.Join('\n', visit.Stage.Errors)}\n{e}");
            }
        }
    }

    static void Prepare(GameState state)
    {
        state.TutorialState.Complete();
        (state.PlayerState.Nick, state.PlayerState.Country) = (Visit.Nickname, "gb");
        VNGC.Features.PlayerCore().SynchronizeRegistration(true);
        HubTour.PlayForAWeek(state);
    }

    static void GoRound(Visit visit)
    {
        // what has not come by then will not come
        visit.Stage.Grace = .5f;
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        visit.EnterBattle();
        visit.Stage.Run(1);
        visit.Decide(BattleResult.Win);
        Visit.Get<BattleManager>().EndBattle();
        foreach (var (button, screen) in pages)
        {
            visit.WaitFor(RoutKeys.Hub.hubBattlePage);
            HubTour.DismissPopups(visit);
            visit.Stage.Click(button);
            visit.WaitFor(screen);
            visit.Stage.Run(.3f);
            visit.Stage.Press(Key.Escape);
        }
    }
}
