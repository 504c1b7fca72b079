/*
 * One walk visits the developers' tools from the hub, then those of a battle, and ends with the
 * picture of the wipe key. Enter and Press are public, so that other tours can reach the tools and
 * click a control in their long list. Press needs the tools to be open already if the control is
 * to be scrolled to.
 */
using Vendral.Game.Data;
using Vendral.GameCore;

namespace Vendral.Desktop.Tours;

/// <summary>The developers' tools in the hub and in a battle, and the key that wipes the game.</summary>
sealed class DebugTour : Tour
{
    public override Dictionary<string, Action<Visit>> WalksWithEverything => new() { ["debug"] = Walk };

    /// <summary>From the hub through the settings.</summary>
    public static void Enter(Visit visit)
    {
        var stage = visit.Stage;
        stage.Click("settingsButton");
        stage.Run(.6f);
        for (var taps = 0; taps < 3; taps++)
            stage.Click("devModeController");
        stage.Run(.6f);
        visit.Shoot("debug-way");
        stage.Click("toolsButton");
        visit.WaitFor(RoutKeys.Hub.debug);
        stage.Run(.6f);
    }

    /// <summary>Scrolls a control into the middle of the panel and clicks it.</summary>
    public static void Press(Visit visit, string path)
    {
        var stage = visit.Stage;
        if (stage.Find("tools")?.Need<Scroll>() is { } scroll)
        {
            // The rectangles below are read at once, so the layout has to be up to date first.
            Layout.Now();
            var (all, seen) = (scroll.Content.WorldRect, scroll.Node.WorldRect.Height);
            // The share of the scroll that puts the control in the middle, counted from the
            // bottom. With content 1000 high, a view of 400 and a control 500 above the bottom, it
            // is (500 - 200) / 600 = .5. A control 100 above the bottom gives less than 0 and is
            // held at 0.
            scroll.At = new(0, Math.Clamp((stage[path].World.Y - all.Bottom - seen / 2) / (all.Height - seen), 0, 1));
            stage.Run(.05f);
        }
        stage.Click(path);
    }

    static void Walk(Visit visit)
    {
        var stage = visit.Stage;
        ActsTour.OpenHub(visit);
        Enter(visit);
        visit.Shoot("debug");
        VNGC.Localization.CurrentLanguageCode = "ru";
        Press(visit, "showButton");
        Press(visit, "calculateButton");
        visit.Shoot("debug-ru-quests");
        stage.Click("topContainer/closeButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        HubTour.DismissPopups(visit);
        visit.EnterBattle();
        stage.Press(Key.Escape);
        stage.Run(.5f);
        visit.Shoot("debug-ru-pause");
        stage.Click("debugButton");
        stage.Run(.5f);
        visit.Shoot("debug-ru-battle");
        stage.Press(Key.Q);
        stage.Run(.5f);
        visit.Shoot("debug-ru-wipe");
    }
}
