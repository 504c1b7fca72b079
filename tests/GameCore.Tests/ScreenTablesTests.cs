/*
 * Checks the tables that tie alerts, panels, fragments and routed pages to their templates, and
 * how the systems that read them share the screen and the Escape key. The constructor writes
 * templates to a temporary folder, starts a Stage on it, registers content and initializes the
 * features. A test then adds rows to ScreenTables, opens things through alerts, screens or a
 * Router, and lets the Stage run so that transitions can pass. Rows must be there before the thing
 * they describe is opened. Tests with routed pages call OpenRouter first. The nested classes at
 * the end are the subject's own views, which record what they are told.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Routing;

namespace Vendral.GameCore.Tests;

/// <summary>A subject that the framework does not know brings its own alerts, panels and pages.</summary>
public sealed class ScreenTablesTests : IDisposable
{
    /// <summary>
    /// Template keys are paths below the temporary folder without the extension, which Write adds.
    /// </summary>
    const string PanelFile = "ui/own/panel";
    const string PageFile = "ui/own/page";
    const string AlertFile = "ui/own/alert";

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;
    readonly ScreenTables tables;
    readonly AlertsFeature alerts = new();
    readonly FeatureStorage features;
    readonly ICoreScreensSystem screens;

    public ScreenTablesTests()
    {
        // Write does not create folders, so this one must exist before the first template is
        // written.
        Directory.CreateDirectory(Path.Combine(folder, "ui/own"));
        Write(
            PanelFile,
            """<Node is="OwnPanel" anchor="fill"><Node name="contentGroup" anchor="fill" fade="0"/></Node>"""
        );
        Write(PageFile, """<Node is="OwnPage" anchor="fill"><Node name="container" anchor="fill"/></Node>""");
        Write(AlertFile, """<Node is="OwnAlertView" anchor="fill"><Use template="ui/kit/Window"/></Node>""");
        stage = new(profile: folder);
        GameCoreContent.Register();
        // The templates name classes of this assembly in their "is" attributes, such as OwnPanel,
        // so the assembly is made known before a template is built.
        Templates.Know(typeof(ScreenTablesTests).Assembly);
        tables = ScreenTables.Current;
        var backPress = new BackPressFeature();
        var screensFeature = new ScreensFeature();
        features = new(alerts, backPress, screensFeature);
        VNGC.InternalInit(features);
        // The canvas supplies the roots that the features need, so it is built before Initialize.
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas");
        features
            .Initialize(
                new()
                {
                    AlertsRoot = canvas.AlertsRoot,
                    ScreensFeatureInitOptions = new(canvas.ClansRoot, canvas.CoreRoot),
                }
            )
            .ReportTo(backPress.Enable, null);
        // Enable is only handed over as a callback above. The run gives the start time to finish
        // before CoreScreensSystem is read.
        stage.Run(.1f);
        screens = screensFeature.CoreScreensSystem;
    }

    public void Dispose()
    {
        // The stage works on the folder, so it ends before the folder is deleted.
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void An_alert_gets_the_first_row_that_fits_its_nearest_class_and_the_next_waits_for_its_exit()
    {
        var steps = new List<string>();
        // The steps show which row was taken. RareAlert(false) fits the row of its own class.
        // RareAlert(true) fails there and falls back to the rows of OwnAlert, where "good" comes
        // first. OwnAlert(false) fails "good" and takes "plain".
        tables.Alert<OwnAlert, OwnAlertView>(AlertFile, a => a.IsGood, (_, _) => steps.Add("good"));
        tables.Alert<OwnAlert, OwnAlertView>(AlertFile, extraStep: (_, _) => steps.Add("plain"));
        tables.Alert<RareAlert, OwnAlertView>(AlertFile, a => !a.IsGood, (_, _) => steps.Add("rare"));
        Assert.Empty(tables.Faults());

        foreach (var alert in new OwnAlert[] { new RareAlert(false), new RareAlert(true), new(false) })
            alerts.AddAlert(alert);
        for (var shown = 1; shown <= 3; shown++)
        {
            // Half a second lets the alert enter before Escape is pressed.
            stage.Run(.5f);
            stage.Press(Key.Escape);
            stage.Run(.3f);
            // The closed alert is still leaving after .3 seconds, so the next one must not have
            // added its step yet. The .2 seconds below let the exit finish.
            Assert.Equal(shown, steps.Count);
            stage.Run(.2f);
        }

        Assert.Equal(["rare", "good", "plain"], steps);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("ui/own/nothing")]
    [InlineData(PageFile)]
    public void An_alert_without_a_view_is_an_error_that_ends_the_wait_and_frees_the_queue(string? template)
    {
        // The three cases are no row at all, a row whose template has no file, and a template
        // whose root is an OwnPage instead of the view.
        if (template != null)
            tables.Alert<OwnAlert, OwnAlertView>(template);

        // The stage does not run after this, so the task must have failed and the queue must be
        // empty by the time Ask returns.
        var answer = alerts.Ask(_ => new OwnAlert(true));

        Assert.Contains(nameof(OwnAlert), answer.Exception?.Message);
        Assert.Single(stage.Errors);
        Assert.False(alerts.IsHasAnyAlert);
        Assert.Empty(alerts.Root!.Children);
    }

    /// <summary>
    /// Untouched leaves HasOpenedPanels false, Set makes it true, and RefusedWhenShown makes it
    /// true and turns down a second opening while it is.
    /// </summary>
    [Theory]
    [InlineData(ShownFlag.Untouched, false, true)]
    [InlineData(ShownFlag.Set, true, true)]
    [InlineData(ShownFlag.RefusedWhenShown, true, false)]
    public void A_panel_opens_by_the_rule_of_its_row(ShownFlag flag, bool isBusy, bool opensAgain)
    {
        tables.Panel<OwnPanel>(PanelFile, flag);

        Assert.True(screens.OpenPanel<OwnPanel>());

        // The tuple is evaluated from left to right, so the flag is read before the second opening
        // can change it.
        Assert.Equal((isBusy, opensAgain), (screens.HasOpenedPanels, screens.OpenPanel<OwnPanel>()));
    }

    [Fact]
    public void A_panel_has_a_say_in_its_entrance_and_exit_and_hears_when_it_is_on_top_again()
    {
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        var lower = screens[ScreenType.Core].OpenCorePanel<OwnPanel>(p => p.Told.Add("data"))!;
        // The panel is still entering and refuses to close, although IsBusy is false.
        Assert.False(lower.CloseRequest());
        screens.OpenPanel<OwnPanel>();
        stage.Run(.5f);

        // The first Escape closes the upper panel, and the lower one hears "refresh". The second
        // reaches the lower one, which refuses while it is busy. The third closes it.
        Escape();
        lower.IsBusy = true;
        Escape();
        Assert.True(screens.HasOpenedPanels);
        lower.IsBusy = false;
        Escape();

        // The list belongs to the lower panel alone. The data step runs after injection and before
        // Show, and CancelTransition follows both Show and Hide.
        Assert.Equal(["injected", "data", "show", "cancel", "refresh", "hide", "cancel"], lower.Told);
        Assert.False(screens.HasOpenedPanels);
    }

    [Fact]
    public void A_page_gets_its_data_and_may_refuse_plain_options()
    {
        tables.Fragment<OwnPage>(
            ClanFragmentKind.ClanInfo,
            PageFile,
            o => o is CustomFragmentOptions,
            p => p.Data += "row"
        );
        // Without options the condition of the row fails: nothing opens and no panel remains in
        // sight.
        Assert.False(screens.OpenFragment(ClanFragmentKind.ClanInfo));
        Assert.False(screens.HasPanelInSight);

        Assert.True(screens.OpenFragment(ClanFragmentKind.ClanInfo, new CustomFragmentOptions()));
        stage.Run(.5f);
        // DataAtStart is copied in Created, so "row" proves that the step of the row ran before
        // the page was created.
        Assert.Equal(("row", false), (Page().DataAtStart, screens.HasOpenedPanels));

        // The step of the row runs first and that of the caller second, which gives "row
        // argument". HasOpenedPanels turns true through the flag given here.
        screens.OpenFragment(ShownFlag.Set, pages => pages.Show<OwnPage>(null, p => p.Data += " argument"));
        stage.Run(.5f);
        Assert.Equal(("row argument", true), (Page().DataAtStart, screens.HasOpenedPanels));
    }

    [Fact]
    public void A_page_colours_its_loader_and_offers_the_way_to_the_top()
    {
        tables.Fragment<OwnPage>(ClanFragmentKind.ClanInfo, PageFile);
        screens.OpenFragment(ClanFragmentKind.ClanInfo);
        stage.Run(.5f);
        Assert.Null(stage.Find("scrollButton"));

        // The loader and the scroll button are asked for on a page that is already open; the run
        // below lets both appear.
        Page().ShowLoader("wait", Colour.Black, Colour.Black);
        Page().CanScrollToTop = true;
        stage.Run(.5f);

        using var picture = stage.Picture();
        // A point near the left edge at half height shows the background of the loader, away from
        // its text.
        Assert.Equal(SkiaSharp.SKColors.Black, picture.GetPixel(5, picture.Height / 2));
        Assert.Equal(Colour.Black, stage["titleText"].Need<Label>().Colour);
        Assert.NotNull(stage.Find("scrollButton"));
    }

    [Fact]
    public void The_clans_bring_the_controller_of_their_layer()
    {
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        var states = new List<bool>();
        screens.ClansShowStateChanged += states.Add;

        // The system passes the root and the factory of the clans layer, and the caller decides
        // which controller is built from them.
        screens.ConnectClans((root, factory) => new PanelsController(root, factory)).OpenCorePanel<OwnPanel>();
        Assert.True(screens is { IsClansShowed: true, HasOpenedPanels: true });
        screens.CloseClans();
        stage.Run(.5f);

        Assert.Equal([true, false], states);
    }

    [Fact]
    public void Escape_goes_to_what_is_in_sight_and_layers_return_after_a_screen()
    {
        var router = OpenRouter();
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Untouched);
        tables.Fragment<OwnPage>(ClanFragmentKind.ClanInfo, PageFile);
        // An Untouched panel does not count in HasOpenedPanels, yet Escape must still find it, so
        // the test looks at HasPanelInSight.
        screens.OpenPanel<OwnPanel>();
        router.GoTo("hubHeroesPage");
        stage.Run(.5f);
        Escape();
        // Escape took the panel and left the routed page alone; otherwise the router would have
        // gone back to hubBattlePage.
        Assert.Equal((false, "hubHeroesPage"), (screens.HasPanelInSight, Top()));

        screens.OpenFragment(ClanFragmentKind.ClanInfo);
        stage.Run(.5f);
        alerts.AddAlert(new YesNoAlert(AlertType.Positive, "OK", "OK", "OK", "CANCEL"));
        stage.Run(.5f);
        // The detour hides the fragment and the alert. Its task completes when heroInfo is left,
        // which is checked below.
        var visit = router.Detour("heroInfo");
        // as if the page had come later than the screen, and so were asked first
        features.Need<BackPressFeature>().RemoveListener(Page());
        features.Need<BackPressFeature>().AddListener(Page());
        // a detour within the detour leaves hidden what it did not hide
        router.Detour("hubCastlePage").Forget();
        // This leaves only the inner detour. The fragment was listed last for back presses but is
        // hidden, so it must not take the key.
        Escape();
        Assert.Equal((false, false, "heroInfo"), (screens.HasPanelInSight, alerts.HasAlertInSight, Top()));
        Escape();

        Assert.Equal((true, "hubHeroesPage"), (visit.IsCompletedSuccessfully, Top()));
        // The fragment page survived both detours and still belongs to its controller.
        Assert.NotNull(Page().FragmentsController);
        Assert.True(screens.HasPanelInSight && alerts.HasAlertInSight);

        string Top() => router.CurrentRout.Value!.Data.Title;
    }

    /// <summary>A panel makes room for a screen, and what lies below both is never seen in between.</summary>
    [Fact]
    public void A_panel_stays_in_sight_until_the_screen_is_there_and_returns_in_the_frame_that_closes_it()
    {
        var router = OpenRouter();
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        screens.OpenPanel<OwnPanel>();
        stage.Run(.5f);
        var layer = stage["coreRoot"].Need<Fade>();
        var opening = new TaskCompletionSource();
        // The page cannot finish opening until this task completes, which holds the test at the
        // moment between request and arrival.
        stage.Context.Part<Journal>().Waits["heroInfo"] = opening.Task;

        router.Detour("heroInfo").Forget();
        stage.Run(.5f);
        // The panel no longer counts as in sight once the detour begins, but its layer stays
        // visible until the page is there.
        Assert.Equal((1, false), (layer.Alpha, screens.HasPanelInSight));
        opening.SetResult();
        stage.Run(.5f);
        Assert.Equal(0, layer.Alpha);

        // Press is used without a run after it, since the panel must be back in the same frame.
        stage.Press(Key.Escape);
        Assert.Equal((1, true), (layer.Alpha, screens.HasPanelInSight));
    }

    /// <summary>A panel is never left over a page whose clicks it would hide.</summary>
    [Theory]
    [InlineData("heroInfo")]
    [InlineData("nowhere")]
    public void A_panel_leaves_also_when_a_second_opening_that_came_to_nothing_waited_for_the_page(string second)
    {
        var router = OpenRouter();
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        screens.OpenPanel<OwnPanel>();
        var layer = stage["coreRoot"].Need<Fade>();
        var opening = new TaskCompletionSource();
        stage.Context.Part<Journal>().Waits["heroInfo"] = opening.Task;
        router.Detour("heroInfo").Forget();
        // The second request comes while heroInfo still waits. It is either the same page again or
        // an unknown one, and neither may stop heroInfo from arriving and hiding the panel.
        router.GoTo(second);
        opening.SetResult();
        stage.Run(.5f);

        Assert.Equal("heroInfo", router.CurrentRout.Value!.Data.Title);
        Assert.Equal(0, layer.Alpha);
    }

    [Fact]
    public void A_window_stands_over_the_panel_that_asked_for_it_and_a_page_over_both()
    {
        var router = OpenRouter();
        tables.Window<Screen>("ask", "ui/own/screen", name: "ask");
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        screens.OpenPanel<OwnPanel>();
        var layer = stage["coreRoot"].Need<Fade>();

        router.Detour("ask").Forget();
        stage.Run(.5f);
        var (place, window) = (layer.Node.Need<Canvas>(), router.CurrentRout.Value!.Canvas);
        // For a window the layer is not faded out. Its own canvas is switched on with an order
        // below that of the window.
        Assert.Equal((1, true, true), (layer.Alpha, place.On, place.Order < window.Order));
        router.GoTo("heroInfo");
        stage.Run(.5f);
        Assert.Equal((0, false), (layer.Alpha, screens.HasPanelInSight));

        // The first Escape leaves heroInfo and the second the window. After that the layer no
        // longer needs an order of its own, and its canvas is off.
        Escape();
        Escape();
        Assert.Equal((1, false, true), (layer.Alpha, place.On, screens.HasPanelInSight));
    }

    [Fact]
    public void The_check_names_each_row_that_cannot_work()
    {
        tables.Add(new CarelessScreens());

        // Six rows give nine faults, since a row can have several. The file name comes from the
        // class name, as CarelessScreens is nested here and has no file of its own. The filter
        // keeps out faults of other tables.
        Assert.Equal(
            [
                "alert ErrorAlert: a OwnAlertView cannot show it",
                "alert ErrorAlert has a row in AlertScreens.cs already",
                "panel OwnPanel: there is no template \"ui/own/nothing\"",
                $"fragment \"own\": \"{PanelFile}\" has no OwnPage at its root",
                "fragment CoreFragmentKind.Settings: OwnPage says that it is of another kind",
                "fragment CoreFragmentKind.Settings has a row in SettingsScreens.cs already",
                $"page own: \"{PanelFile}\" has no Screen at its root",
                $"page second: \"{PanelFile}\" has no Screen at its root",
                "page second has a row in CarelessScreens.cs already",
            ],
            tables.Faults().Where(f => f.File == "CarelessScreens.cs").Select(f => f.Text)
        );
    }

    [Fact]
    public void The_check_names_each_class_that_nothing_shows()
    {
        Type[] classes = [typeof(RareAlert), typeof(OwnPanel)];
        Assert.Equal(
            ["RareAlert has no row in any ISubjectScreens", "OwnPanel has no row in any ISubjectScreens"],
            Faults()
        );

        // A row for the base class is enough for RareAlert, as an alert without a fitting row of
        // its own falls back to that of its base.
        tables.Alert<OwnAlert, OwnAlertView>(AlertFile);
        tables.Panel<OwnPanel>(PanelFile, ShownFlag.Set);
        Assert.Empty(Faults());

        IEnumerable<string> Faults() => ScreensCheck.MissingRows(tables, classes).Select(f => f.Text);
    }

    /// <summary>
    /// Sets up four routed pages that share one template and starts on hubBattlePage. The pages are
    /// in the tables and the composition root exists before the router is created, and PostInit
    /// comes before the first GoTo. Escape reaches the router only through the features passed
    /// there.
    /// </summary>
    Router OpenRouter()
    {
        Write("ui/own/screen", """<Canvas is="Screen"/>""");
        foreach (var name in new[] { "hubBattlePage", "hubHeroesPage", "hubCastlePage", "heroInfo" })
            tables.Page<Screen>(name, "ui/own/screen", name: name);
        DInjector.CreateCompositionRoot("core");
        var router = new Router(new DataSet("config").Get<RouterConfig>()!);
        router.PostInit(features);
        router.SetTutorialBackPressState(true);
        router.GoTo("hubBattlePage");
        return router;
    }

    /// <summary>
    /// The half second lets the transition that the key starts come to its end, so the next check
    /// or key meets a settled screen.
    /// </summary>
    void Escape()
    {
        stage.Press(Key.Escape);
        stage.Run(.5f);
    }

    /// <summary>
    /// Single throws when there is no such page or more than one, so a leftover page fails the
    /// test.
    /// </summary>
    OwnPage Page() => stage["fragmentsRoot"].Below<OwnPage>().Single();

    void Write(string key, string text) => File.WriteAllText(Path.Combine(folder, $"{key}.xml"), text);

    sealed class CarelessScreens : ISubjectScreens
    {
        public void AddTo(ScreenTables tables)
        {
            // OwnAlertView is made for OwnAlert, and the framework already has a row for
            // ErrorAlert.
            tables.Alert<ErrorAlert, OwnAlertView>(AlertFile);
            tables.Panel<OwnPanel>("ui/own/nothing", ShownFlag.Set);
            tables.CustomFragment<OwnPage>("own", PanelFile);
            // OwnPage reports the id of ClanInfo, which contradicts the kind given here.
            tables.Fragment<OwnPage>(CoreFragmentKind.Settings, PageFile);
            tables.Page<Screen>("own", PanelFile);
            // The key "own" is taken by the page above; the fault speaks of "second", the name.
            tables.Window<Screen>("own", PanelFile, name: "second");
        }
    }

    class OwnAlert(bool isGood) : Alert
    {
        public bool IsGood => isGood;
    }

    sealed class RareAlert(bool isGood) : OwnAlert(isGood);

    sealed class OwnAlertView : SlidingAlertController<OwnAlert>;

    sealed class OwnPanel : CorePanel
    {
        public List<string> Told { get; } = [];
        public bool IsBusy { get; set; }

        /// <summary>
        /// A busy panel refuses at once, without asking the base class.
        /// </summary>
        public override bool CloseRequest() => !IsBusy && base.CloseRequest();

        public override void Refresh(Block? onSuccess = null, FailBlock? onFail = null) => Told.Add("refresh");

        protected override void InjectFinished() => Told.Add("injected");

        protected override void Show(bool notify)
        {
            Told.Add("show");
            base.Show(notify);
        }

        protected override void Hide(bool notify)
        {
            Told.Add("hide");
            base.Hide(notify);
        }

        protected override void CancelTransition()
        {
            Told.Add("cancel");
            base.CancelTransition();
        }
    }

    /// <summary>
    /// Data may be changed at any time, while DataAtStart keeps what it held when Created ran. The
    /// difference shows whether data arrived before the start.
    /// </summary>
    sealed class OwnPage : Fragment
    {
        public string Data { get; set; } = "";
        public string DataAtStart { get; private set; } = "";

        public override int FragmentId => FragmentKindUtils.GetFragmentId(ClanFragmentKind.ClanInfo);

        protected override void Created() => DataAtStart = Data;
    }
}
