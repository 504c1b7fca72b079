/*
 * Plays scripted input on the pages of the interface gallery and takes pictures of what comes of
 * it. Walks joins a plain opening for each gallery page with a set of named walks, and all of them
 * start with Open, which builds the gallery and clicks the tab of the page. From there a walk
 * alternates input, run time and Visit.Shoot, so the seconds given to Run decide which moment a
 * picture holds. The tour keeps no state of its own; everything passes through the Visit and its
 * Stage.
 */
using Vendral.Desktop.Gallery;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Tours;

sealed class GalleryTour : Tour
{
    /// <summary>
    /// Built anew at each read. The pages come first, so a page "States" gets the key
    /// "gallery-states"; the indexer entries are set afterwards and replace an equal key without an
    /// error, which puts WalkStates in the place of the plain opening. Two pages that differ only
    /// in case would throw while the dictionary is constructed.
    /// </summary>
    public override Dictionary<string, Action<Visit>> Walks =>
        new(
            GalleryCanvas.Pages.Select(page =>
                KeyValuePair.Create<string, Action<Visit>>(
                    $"gallery-{page.ToLowerInvariant()}",
                    visit => Open(visit.Stage, page)
                )
            )
        )
        {
            ["gallery-controls-used"] = WalkControls,
            ["gallery-figures-moving"] = WalkFigures,
            ["gallery-layers"] = visit =>
            {
                Open(visit.Stage, "Scenery");
                visit.Stage.Click("places/north");
                visit.Stage.Click("layers/Far");
            },
            ["gallery-music"] = visit =>
            {
                var stage = visit.Stage;
                Open(stage, "Motion");
                // ToList fixes the toggles before the first click can change the page. Time runs
                // before each click and not after it, so the last tune and the burst follow
                // without a pause.
                foreach (var tune in stage["page"].Below<Toggle>().ToList())
                {
                    stage.Run(1.5f);
                    stage.ClickAt(tune.Node.WorldRect.Centre);
                }
                stage.Click("burst");
            },
            ["gallery-gains"] = visit =>
            {
                var stage = visit.Stage;
                Open(stage, "Currencies");
                foreach (
                    var gift in stage["bar"].Above<GalleryPurse>().Needed().Node.Below<UIButton>().Take(3).ToList()
                )
                    stage.ClickAt(gift.Node.WorldRect.Centre);
                stage.Run(.6f);
            },
            ["gallery-lists-pulled"] = visit =>
            {
                // a shelf takes what goes sideways, and leaves the rest to the list
                Open(visit.Stage, "Lists");
                visit.Stage.Drag("shelf", new(-200, 0));
                visit.Stage.Drag("shelf", new(0, 100));
            },
            ["gallery-endless-end"] = visit =>
            {
                Open(visit.Stage, "Endless");
                // The click below aims at a WorldRect, which has to be laid out before its centre
                // means anything. The last child always exists, since "jump" itself is among the
                // children.
                Layout.Now();
                visit.Stage.ClickAt(visit.Stage["jump"].Parent.Needed().Children[^1].WorldRect.Centre);
            },
            ["gallery-states"] = WalkStates,
            ["gallery-fitting"] = WalkFitting,
            ["gallery-windows"] = WalkWindows,
            ["gallery-track"] = WalkTrack,
            ["gallery-asking"] = WalkAsking,
            ["gallery-keyboard"] = WalkPhone,
        };

    static void WalkTrack(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Track");
        stage.Run(.5f);
        visit.Shoot("gallery-track");
        stage.Click("stage[10]/takeButton");
        stage.Run(.6f);
        visit.Shoot("gallery-track-taken");
        stage.Drag("track", new(300, 0));
        visit.Shoot("gallery-track-pulled");
    }

    static void WalkAsking(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Asking");
        // The pictures depend on the time since opening: after .7 seconds the page is caught
        // loading, after 1.2 in its next state.
        stage.Run(.7f);
        visit.Shoot("gallery-asking-loading");
        stage.Run(.5f);
        visit.Shoot("gallery-asking");
        stage.Click("failing/repeatButton");
        // Waits for the row itself instead of a fixed time, as the repeated request decides when
        // it comes.
        stage.Until(() => stage.Find("failing/row") != null);
        visit.Shoot("gallery-asking-repeated");
    }

    static void WalkPhone(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Phone");
        stage.Run(.1f);
        foreach (var control in new[] { "keyboardSlider", "requestsSlider", "foldSlider", "toggle", "rolldownButton" })
            stage.Click(control);
        stage.Run(1);
        visit.Shoot("gallery-keyboard");
        foreach (var control in new[] { "floating/keyboardButtons", "unfoldButton", "rollupButton" })
            stage.Click(control);
    }

    static void WalkStates(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "States");
        stage.Run(1);
        visit.Shoot("gallery-states");
        stage.Click("refused");
        stage.Run(1.1f);
        stage.Click("request");
        // Sets the choice by number without opening its list, so the number of ActionState.Success
        // has to be that of the option meant.
        stage["state"].Need<Choice>().Value = (int)ActionState.Success;
        stage.Click("nick/inputField");
        stage.Type("Al");
        stage.Press(Key.Enter);
        visit.Shoot("gallery-states-used");
    }

    static void WalkFitting(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Fitting");
        // A picture taken earlier could show images whose sprites are still missing. With no Image
        // below "narrow", All is true and the wait ends at once.
        stage.Until(() => stage["narrow"].Below<Image>().All(image => image.Sprite != null));
        visit.Shoot("gallery-fitting");
        stage.Drag("width", new(-60, 0));
        stage.Click("notch");
        // The wheel event carries its own point, so it reaches "pinch" without the pointer being
        // moved there first.
        Input.Feed(new InputEvent.Wheeled(stage["pinch"].WorldRect.Centre, new(0, 8)));
        stage.Run(.5f);
        visit.Shoot("gallery-fitting-used");
    }

    static void WalkWindows(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Windows");
        Click("toasts/Positive", "gallery-windows");
        Click("Destructive", "gallery-windows-question");
        Click("cancelButton");
        Click("Panel", "gallery-windows-panel");
        Click("closeButton");
        Click("Long page", "gallery-windows-loading");
        stage.Run(1);
        visit.Shoot("gallery-windows-error");
        Click("repeatButton");
        stage.Run(1);
        stage.Drag("scroll", new(0, 300));
        stage.Run(1);
        visit.Shoot("gallery-windows-page");

        // Each step gets .6 seconds before its optional picture. "Long page" is therefore shown
        // loading at .6 and with its error at 1.6, and only then is it repeated.
        void Click(string path, string? shot = null)
        {
            stage.Click(path);
            stage.Run(.6f);
            if (shot != null)
                visit.Shoot(shot);
        }
    }

    static void WalkControls(Visit visit)
    {
        var stage = visit.Stage;
        Open(stage, "Controls");
        stage.Click("field");
        stage.Type("Old Tin Drum");
        // By the usual convention this selects the last word, "Drum", and the composed and typed
        // text that follows meets that selection.
        stage.Press(Key.Left, shift: true, control: true);
        Input.Feed(new InputEvent.Moved(stage["Buy"].WorldRect.Centre));
        Shoot("selection");
        Input.Feed(new InputEvent.Composed("барабан"));
        Shoot("composition");
        stage.Type("Барабан");
        stage.Press(Key.Tab);
        stage.Press(Key.Enter);
        stage.Press(Key.Down);
        Shoot("choice");
        stage.Press(Key.Enter);
        stage.Click("usable");
        stage.Press(Key.Tab);
        Shoot("disabled");

        void Shoot(string state)
        {
            stage.Run(.3f);
            visit.Shoot($"gallery-controls-{state}");
        }
    }

    static void WalkFigures(Visit visit)
    {
        Open(visit.Stage, "Figures");
        // Each pair names a tab and how far its animation runs before the picture. Only the part
        // before a comma goes into the name, so "Attack, shot" becomes "gallery-figures-attack".
        foreach (var (tab, seconds) in new[] { ("Run", .2f), ("Attack, shot", .42f), ("Hit", .02f), ("Death", .7f) })
        {
            visit.Stage.Click(tab);
            visit.Stage.Run(seconds);
            visit.Shoot($"gallery-figures-{tab.Split(',')[0].ToLowerInvariant()}");
        }
    }

    static void Open(Stage stage, string page)
    {
        // The tabs exist only once the template is built. The page enters the path as written, so
        // its case has to match the tab, unlike in the keys of Walks.
        Templates.Build("ui/gallery/Gallery");
        stage.Click($"tabs/{page}");
    }
}
