using Vendral.Desktop.Tours;
using Vendral.Game.Data;

namespace Vendral.Desktop.Tests.Players;

/// <summary>Finds his way from wherever the game is, by the buttons that he can reach and by Escape.</summary>
sealed class SensiblePlayer(Visit visit)
{
    const int Patience = 80;
    const string ChooseTheTill = "wayToPay/continueButton";
    const string LeaveTheTill = "boxOffice/cancelButton";

    /// <summary>Of hints, chests and the end screen: each leads on, and the first that is in reach is taken.</summary>
    static readonly string[] waysOn =
    [
        "canvasRoot/applyButton",
        "canvasRoot/fakeTarget",
        "canvasRoot/continueButton",
        "registration/saveButton",
        "openAllCardsButton",
        "openChestButton",
        "keysBoxAlert/exitButton",
        ChooseTheTill,
        LeaveTheTill,
        "passPurchased/confirmButton",
        "newEnemyAlert/nextButton",
        "bonusContainer/btnSelect",
        "endBattle/continueButton",
        // a patron is offered only the double
        "endBattle/adsButton",
        "acceptButton",
        "pause/backButton",
    ];

    Stage Stage => visit.Stage;

    /// <summary>Gives up a battle that goes on.</summary>
    public void GoToHub() =>
        Persist("the hub", () => visit.IsAt(RoutKeys.Hub.hubBattlePage) && CanClick("startBattleButton"));

    /// <summary>Ends where time runs, and his cards are in his reach.</summary>
    public void GoToBattle()
    {
        GoToHub();
        Persist(
            "a battle",
            IsFighting,
            "attackButton",
            "takeRewardButton",
            "maxChestsAlert/button",
            "startBattleButton"
        );
    }

    /// <summary>Ends when the hints have let go of him.</summary>
    public void FollowHintsOfBattle() => Persist("the first battle", IsFighting);

    public bool CanClick(string path) => Stage.Find(path) is { } node && Reach.Hits(node);

    /// <summary>Clicks, and gives the game a moment to answer.</summary>
    public void Click(string path)
    {
        Stage.Until(() => CanClick(path), 5, $"The coming of {path}");
        Stage.Click(path);
        Settle();
    }

    void Settle()
    {
        Stage.Run(.3f);
        Stage.Until(() => !visit.Router.IsLoadingActive || IsPaying(), 30, "The rising of the curtain");
        Stage.Run(.2f);
    }

    /// <summary>The game waits for him under its cover.</summary>
    bool IsPaying() => CanClick(ChooseTheTill) || CanClick(LeaveTheTill);

    bool IsFighting() =>
        visit.IsAt(RoutKeys.Battle.main) && Loop.TimeScale > 0 && CanClick("upgradesButton") && CanClick("main/back");

    /// <summary>He takes a state for his goal only when it lasts: a hint or a chest may be about to come.</summary>
    void Persist(string goal, Func<bool> isThere, params string[] ways)
    {
        for (var (tries, wasThere) = (0, false); !(wasThere & (wasThere = isThere())); tries++)
        {
            if (tries > Patience)
                throw new TimeoutException($"No way to {goal}; in the middle lies {Input.Hit(Screen.Size / 2)}.");
            if (!wasThere)
                GoOn(ways);
            Settle();
        }
    }

    void GoOn(string[] ways)
    {
        // without energy for the arena he comes back later
        if (CanClick("buyEnergyButton"))
            visit.Pass(TimeSpan.FromHours(1));
        // whoever gives up is asked once more
        else if (visit.IsAt(RoutKeys.Battle.pause) && CanClick("okButton"))
            Stage.Click("okButton");
        else if (ways.Concat(waysOn).FirstOrDefault(CanClick) is { } button)
            Stage.Click(button);
        else
            Stage.Press(Key.Escape);
    }
}

static class Reach
{
    /// <summary>All that would answer to the pointer now.</summary>
    public static Node[] All() =>
        [
            .. Scenes
                .All.SelectMany(scene => scene.Below<Component>())
                .Where(part => part is IClick or IDrag && Hits(part.Node))
                .Select(part => part.Node),
        ];

    /// <summary>A click on its middle gets to it.</summary>
    public static bool Hits(Node node)
    {
        var hit = Input.Hit(node.WorldRect.Centre)?.Node;
        while (hit != null && hit != node)
            hit = hit.Parent;
        return hit != null;
    }
}
