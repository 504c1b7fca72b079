/*
 * Exercises how a router opens, covers, closes and releases screens in a simulated game. The
 * constructor writes templates and a router configuration into a temporary folder, starts a Stage
 * on it and builds the router. Test screens write lines such as "hub init" into the Journal of the
 * stage's context; Told reads and empties that log, while Shown asks the router which screens are
 * up. Hooks and Waits in the same Journal let a test act, throw or pause in the middle of a
 * screen's preparation. Open and Back run the stage briefly after their request, so that a check
 * sees the outcome.
 */
using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.GameCore.Tests;

public sealed class RouterTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;
    readonly Router router;
    readonly List<string> log = [];

    public RouterTests()
    {
        Write("ui/page.xml", """<Canvas is="Screen"/>""");
        Write("ui/loading.xml", """<Canvas is="LoadingScreenContainer" name="curtain"/>""");
        Write(
            "config/router.json",
            """
            {
              "$kind": "RouterConfig",
              "routBuffer": { "maxContainerCount": 2, "maxLifeTime": 10, "releaseCount": 1 },
              "scenes": [{ "id": "main", "sceneAsset": "main", "isMain": true }, { "id": "side", "sceneAsset": "side" }],
              "loadingScreens": [{ "id": "load", "asset": "ui/loading" }, { "id": "wait", "asset": "ui/loading" }]
            }
            """
        );
        stage = new(content: folder);
        // Told reads this very list, so the Journal must get it before the first screen opens.
        stage.Context.Part<Journal>().Lines = log;
        GameCoreContent.Register();
        Templates.Know(typeof(RouterTests).Assembly);
        // The three screens share one template; they differ in their id and in being registered as
        // a page or as a window.
        var tables = ScreenTables.Current;
        tables.Page<Screen>("hub", "ui/page");
        tables.Page<Screen>("page", "ui/page");
        tables.Window<Screen>("alert", "ui/page");
        DInjector.CreateCompositionRoot("core");
        router = new(new DataSet("config").Get<RouterConfig>()!);
        router.PostInit(new FeatureStorage());
    }

    public void Dispose()
    {
        // The stage takes its content from the folder, so it ends before the folder is deleted.
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_page_hides_what_it_covers_and_an_alert_does_not()
    {
        Open("hub");
        Assert.Equal("hub init, hub show, hub enabled, hub post", Told());
        Open("alert");
        Assert.Equal("alert init, alert show, alert enabled, alert post", Told());
        Assert.Equal("alert hub", Shown());
        // The page hides the alert directly below it, while the hub under the alert gets no line
        // and stays in the list.
        Open("page");
        Assert.Equal("page init, page show, page enabled, page post, alert hide", Told());
        Assert.Equal("page hub", Shown());

        Back();
        Assert.Equal("page back, alert show, page hide, page disabled", Told());
        Back();
        Assert.Equal("alert back, hub show, alert hide, alert disabled", Told());
        // The last screen does not close: it is not even told "back", and the hub stays up.
        Back();
        Assert.Equal(("", "hub"), (Told(), Shown()));
    }

    [Fact]
    public void A_screen_that_takes_itself_down_when_covered_is_initialised_again()
    {
        // With this set, InitOnReturn is true and the hub goes through Init again when the page
        // above it closes. The field is static, so it has to be reset for later tests on the same
        // thread.
        Screen.Rebuilds = true;
        Open("hub");
        Open("page");
        // Throws away the lines of the two openings, so that the check below sees the return
        // alone.
        Told();

        Back();

        Assert.Equal("page back, hub init, hub show, page hide, page disabled", Told());
        Screen.Rebuilds = false;
    }

    [Fact]
    public void Openings_wait_for_each_other_and_a_failed_one_costs_only_itself()
    {
        // Four requests come before a single frame has run. "nowhere" is not registered and fails,
        // yet the page asked for last still opens.
        router.GoTo("hub", "load");
        router.GoTo("nowhere");
        router.GoTo("hub");
        router.GoTo("page", null, false, ("weight", 3));
        Assert.True(router.IsLoadingActive);

        stage.Run(2);

        Assert.Equal("page", Shown());
        Assert.Equal(3, router.GetRoutArgData<int>("weight"));
        Assert.False(router.IsLoadingActive);
        Back();
        // The argument belonged to the page's opening. With the page gone no value is found, and
        // an int then reads as 0.
        Assert.Equal(0, router.GetRoutArgData<int>("weight"));
    }

    [Fact]
    public void A_screen_that_asks_for_another_while_it_opens_stays_behind_the_curtain()
    {
        var seen = new HashSet<string>();
        // The second request is made from within the hub's Init, while the first opening is still
        // under way.
        OnTold("hub init", () => router.GoTo("page", "load", isFirstRout: true));
        router.GoTo("hub", "load");
        stage.Run(.6f);

        for (var frame = 0; frame < 180; frame++)
        {
            Loop.Frame();
            // A missing curtain gives null, which is also "not 1", so a frame counts as visible
            // when the curtain is gone or even slightly transparent. Had the hub shown through in
            // one such frame, the set would hold "hub" as well.
            if (stage.Find("curtain")?.Get<Fade>()!.Alpha is not 1)
                seen.Add(Shown());
        }

        Assert.Equal(["page"], seen);
    }

    [Fact]
    public void Nothing_lights_up_between_a_cover_and_the_loading_screen_after_it()
    {
        router.ShowLoadingScreen("wait").Forget();
        stage.Run(1);
        // No frame runs between the cancelling and the next showing, so the two covers overlap.
        router.CancelLoadingScreen().Forget();
        router.ShowLoadingScreen("load").Forget();

        for (var frame = 0; frame < 60; frame++)
        {
            Loop.Frame();
            // Both loading screens come from the template named "curtain", so the parent of
            // whichever is found is searched for every Fade. One cover at .4 and the other at .6
            // add up to 1 and pass; .4 and .5 would let the scene through.
            Assert.True(stage["curtain"].Parent!.Below<Fade>().Sum(cover => cover.Alpha) > .99f);
        }
        router.CancelLoadingScreen().Forget();
        stage.Run(.1f);
        Assert.False(router.IsLoadingActive);
    }

    [Fact]
    public void Who_answers_a_closing_with_an_opening_gets_both()
    {
        Open("hub");
        Open("alert");
        // The page is requested while the alert is closing. The alert must still go, which the
        // second Back proves by arriving at the hub.
        OnTold("alert back", () => router.GoTo("page"));

        Back();

        Assert.Equal("page", Shown());
        Back();
        Assert.Equal("hub", Shown());
    }

    [Theory]
    [InlineData("page init", false)]
    [InlineData("page post", false)]
    [InlineData("page init", true)]
    public void A_screen_that_fails_leaves_the_one_below_as_it_was(string failing, bool isDetour)
    {
        Open("hub");
        // The exception leaves Tell and so comes out of the page's own Init or PostInit. The hook
        // is used up by then, which is why the page can open at the end of the test.
        OnTold(failing, () => throw new InvalidOperationException("broken"));

        if (isDetour)
            router.Detour("page", "load", ("weight", 3)).Forget();
        else
            router.GoTo("page", "load", false, ("weight", 3));
        stage.Run(2);

        // Nothing of the failed opening may remain: no loading screen, no argument (0 instead of
        // 3) and no page object, with exactly one error reported.
        Assert.Equal(("hub", false, 0), (Shown(), router.IsLoadingActive, router.GetRoutArgData<int>("weight")));
        Assert.Null(stage.Find("page"));
        Assert.Single(stage.Errors);
        Open("page");
        Assert.Equal("page", Shown());
    }

    [Fact]
    public void Screens_that_stayed_closed_are_released_the_latest_first()
    {
        var features = new FeatureStorage(new ChronometerFeature(new(), VNGC.AppEvents));
        VNGC.InternalInit(features);
        features.Initialize(new()).Forget();
        Open("hub");
        var closed = Array.ConvertAll(
            ["page", "alert"],
            key =>
            {
                Open(key);
                // Taken before Back, because the current route is the hub again afterwards.
                var screen = router.CurrentRout.Value!;
                Back();
                stage.Run(2);
                return screen;
            }
        );

        stage.Run(10);
        // The order is that of closing: page first, alert about two seconds later. Both still
        // exist after 10 more seconds; after another 50 the alert is gone and the page remains.
        Assert.Equal([false, false], closed.Select(s => s.Gone));
        stage.Run(50);
        Assert.Equal([false, true], closed.Select(s => s.Gone));
    }

    [Fact]
    public void A_screen_stays_and_can_close_later_when_the_one_below_fails_to_return()
    {
        Screen.Rebuilds = true;
        Open("hub");
        router.GoTo("page", null, false, ("weight", 3));
        var page = (Screen)router.CurrentRout.Value!;
        // Set after the hub's first opening, so it strikes the Init that its return brings about.
        // It throws once, which lets the second GoBack succeed.
        OnTold("hub init", () => throw new InvalidOperationException("broken"));

        page.GoBack();
        Assert.Equal(("page", 3), (Shown(), router.GetRoutArgData<int>("weight")));
        Assert.Single(stage.Errors);
        page.GoBack();

        Screen.Rebuilds = false;
        Assert.Equal("hub", Shown());
    }

    [Theory]
    [InlineData(false, "alert hub")]
    [InlineData(true, "alert page")]
    public void A_screen_that_opens_while_another_closes_stays_on_top(bool doesReturnFail, string shown)
    {
        Screen.Rebuilds = true;
        Open("hub");
        Open("page");
        var (opening, returning) = (new TaskCompletionSource(), new TaskCompletionSource());
        // Both screens stop inside Init: the alert on its opening, the hub on its return, which
        // runs Init because Rebuilds is set. The test thus decides which of them finishes first.
        var waits = stage.Context.Part<Journal>().Waits;
        (waits["alert"], waits["hub"]) = (opening.Task, returning.Task);

        Open("alert");
        Back();
        // The alert is released first and the hub's return is settled after it. If the return
        // succeeds the hub lies below the alert; if it fails the page has to stay there instead.
        opening.SetResult();
        stage.Run(.05f);
        if (doesReturnFail)
            returning.SetException(new InvalidOperationException("broken"));
        else
            returning.SetResult();
        stage.Run(.05f);

        Screen.Rebuilds = false;
        Assert.Equal((shown, "alert"), (Shown(), router.CurrentRout.Value?.Data.Id));
    }

    [Fact]
    public void Screens_that_are_all_closed_while_one_goes_back_stay_closed()
    {
        Screen.Rebuilds = true;
        Open("hub");
        Open("page");
        var returning = new TaskCompletionSource();
        stage.Context.Part<Journal>().Waits["hub"] = returning.Task;

        Back();
        // Loading a main scene in place of the present one closes the screens while the hub is
        // still held in Init. Releasing the hub afterwards must neither report an error nor
        // disturb the next opening.
        router.LoadScene("main", additive: false);
        returning.SetResult();
        stage.Run(.05f);

        Screen.Rebuilds = false;
        Assert.Empty(stage.Errors);
        Open("page");
        Assert.Equal("page", Shown());
    }

    [Fact]
    public void A_screen_whose_request_to_close_was_ignored_can_ask_again()
    {
        Open("hub");
        Open("page");
        var page = (Screen)router.CurrentRout.Value!;
        Open("alert");
        // The page asks to close while the alert above it is closing, and that request has no
        // effect. It must not leave a mark that blocks the page's next one.
        OnTold("alert back", page.GoBack);
        Back();
        Assert.Equal("page", Shown());

        page.GoBack();

        Assert.Equal("hub", Shown());
    }

    [Fact]
    public void A_screen_whose_request_closed_another_one_over_it_can_ask_again()
    {
        Open("hub");
        Open("page");
        var page = (Screen)router.CurrentRout.Value!;
        Open("alert");

        page.GoBack();
        page.GoBack();

        Assert.Equal("hub", Shown());
    }

    [Fact]
    public void The_screen_on_top_may_keep_Escape_for_itself()
    {
        router.SetTutorialBackPressState(true);
        Open("hub");
        Open("page");
        ((Screen)router.CurrentRout.Value!).EscapesToKeep = 1;

        router.OnBackPress();
        Assert.Equal("page", Shown());
        router.OnBackPress();
        Assert.Equal("hub", Shown());
    }

    [Fact]
    public void An_argument_has_its_latest_value_and_only_its_own_type()
    {
        // The same name is given twice and the later value, 2, wins. The page's own 3 then comes
        // before the hub's 2, and asking for a double does not convert the int.
        router.GoTo("hub", null, false, ("weight", 1), ("weight", 2));
        Assert.Equal(2, router.GetRoutArgData<int>("weight"));
        router.GoTo("page", null, false, ("weight", 3));
        Assert.Equal(3, router.GetRoutArgData<int>("weight"));

        Assert.Throws<InvalidCastException>(() => router.GetRoutArgData<double>("weight"));
    }

    [Fact]
    public void A_detour_lasts_through_a_screen_that_takes_the_place_of_the_first()
    {
        Open("hub");
        var detour = router.Detour("alert");
        OnTold("alert back", () => router.GoTo("page"));

        Back();
        // The page took the place of the alert that began the detour, so the task stays open until
        // the page has closed too.
        Assert.Equal(("page", false), (Shown(), detour.IsCompleted));
        Back();
        Assert.True(detour.IsCompletedSuccessfully);
    }

    [Fact]
    public void Only_a_main_scene_takes_the_new_objects()
    {
        Assert.True(router.LoadScene("main", additive: true));
        Assert.True(router.LoadScene("side", additive: true));
        // A scene that is already loaded is refused, and adding "side", which is not marked as
        // main, leaves "main" current.
        Assert.False(router.LoadScene("main", additive: true));

        Assert.Equal("main", Scenes.Current.Name);
    }

    /// <summary>Once.</summary>
    void OnTold(string line, Action act) => stage.Context.Part<Journal>().Hooks[line] = act;

    void Open(string key)
    {
        router.GoTo(key);
        stage.Run(.05f);
    }

    void Back()
    {
        router.GoBack();
        stage.Run(.05f);
    }

    /// <summary>
    /// Emptying the log makes each check cover just what happened since the one before.
    /// </summary>
    string Told()
    {
        var told = string.Join(", ", log);
        log.Clear();
        return told;
    }

    /// <summary>
    /// The topmost screen comes first: an alert over the hub reads "alert hub".
    /// </summary>
    string Shown() => string.Join(' ', router.CurrentRouts.Select(r => r.Data.Id));

    void Write(string name, string text)
    {
        var path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}

public sealed class Journal
{
    public List<string> Lines = [];
    /// <summary>
    /// Keyed by the whole line, such as "page init". An entry is removed before it runs, so it acts
    /// once.
    /// </summary>
    public Dictionary<string, Action> Hooks = [];

    /// <summary>For which a screen's next preparation waits.</summary>
    public Dictionary<string, Task> Waits = [];
}

public sealed class Screen : UICanvas
{
    /// <summary>
    /// Kept per thread, so tests that run on other threads do not see the change.
    /// </summary>
    [ThreadStatic]
    public static bool Rebuilds;

    public int EscapesToKeep { get; set; }

    public override bool InitOnReturn => Rebuilds;

    public override bool OnBackPress() => EscapesToKeep-- > 0;

    public override async Task Init()
    {
        await base.Init();
        Tell("init");
        onBack.Subscribe(_ => Tell("back")).AddTo(disp);
        // The line is written and the back signal subscribed before the wait, so a held screen has
        // already told "init". Removing the entry leaves a later Init of the same screen
        // unhindered.
        if (Context.Current.Part<Journal>().Waits.Remove(Data.Id, out var wait))
            await wait;
    }

    public override async Task PostInit()
    {
        await base.PostInit();
        Tell("post");
    }

    public override void OnShow() => Tell("show");

    public override void OnHide() => Tell("hide");

    protected override void Enabled()
    {
        // Tell needs the id from Data, so being enabled without Data leaves no line.
        if (Data != null)
            Tell("enabled");
    }

    protected override void Disabled() => Tell("disabled");

    void Tell(string what)
    {
        var journal = Context.Current.Part<Journal>();
        journal.Lines.Add($"{Data.Id} {what}");
        // The line is logged before its hook acts, so lines that the hook causes come after it.
        // What the hook throws goes to the router's call of the screen.
        if (journal.Hooks.Remove(journal.Lines[^1], out var act))
            act();
    }
}
