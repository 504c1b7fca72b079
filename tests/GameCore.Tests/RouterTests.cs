using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Shell;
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
              "loadingScreens": [{ "id": "load", "asset": "ui/loading" }],
              "routGroups": [{ "routs": [
                { "$kind": "BaseRoutData", "id": "hub", "title": "hub", "asset": "ui/page" },
                { "$kind": "BaseRoutData", "id": "page", "title": "page", "asset": "ui/page" },
                { "$kind": "AlertRoutData", "id": "alert", "title": "alert", "asset": "ui/page", "hidePrevRout": false }
              ] }]
            }
            """
        );
        stage = new(content: folder);
        stage.Context.Part<Journal>().Lines = log;
        GameCoreContent.Register();
        Templates.Know(typeof(RouterTests).Assembly);
        DInjector.CreateCompositionRoot("core");
        router = new(new DataSet("config").Get<RouterConfig>()!);
        router.PostInit(new FeatureStorage());
    }

    public void Dispose()
    {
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
        Open("page");
        Assert.Equal("page init, page show, page enabled, page post, alert hide", Told());
        Assert.Equal("page hub", Shown());

        Back();
        Assert.Equal("page back, alert show, page hide, page disabled", Told());
        Back();
        Assert.Equal("alert back, hub show, alert hide, alert disabled", Told());
        Back();
        Assert.Equal(("", "hub"), (Told(), Shown()));
    }

    [Fact]
    public void A_screen_that_takes_itself_down_when_covered_is_initialised_again()
    {
        Screen.Rebuilds = true;
        Open("hub");
        Open("page");
        Told();

        Back();

        Assert.Equal("page back, hub init, hub show, page hide, page disabled", Told());
        Screen.Rebuilds = false;
    }

    [Fact]
    public void Openings_wait_for_each_other_and_a_failed_one_costs_only_itself()
    {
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
        Assert.Equal(0, router.GetRoutArgData<int>("weight"));
    }

    [Fact]
    public void A_screen_that_asks_for_another_while_it_opens_stays_behind_the_curtain()
    {
        var seen = new HashSet<string>();
        OnTold("hub init", () => router.GoTo("page", "load", isFirstRout: true));
        router.GoTo("hub", "load");
        stage.Run(.6f);

        for (var frame = 0; frame < 180; frame++)
        {
            Loop.Frame();
            if (stage.Find("curtain")?.Get<Fade>()!.Alpha is not 1)
                seen.Add(Shown());
        }

        Assert.Equal(["page"], seen);
    }

    [Fact]
    public void Who_answers_a_closing_with_an_opening_gets_both()
    {
        Open("hub");
        Open("alert");
        OnTold("alert back", () => router.GoTo("page"));

        Back();

        Assert.Equal("page", Shown());
        Back();
        Assert.Equal("hub", Shown());
    }

    [Theory]
    [InlineData("page init")]
    [InlineData("page post")]
    public void A_screen_that_fails_leaves_the_one_below_as_it_was(string failing)
    {
        Open("hub");
        OnTold(failing, () => throw new InvalidOperationException("broken"));

        router.GoTo("page", "load", false, ("weight", 3));
        stage.Run(2);

        Assert.Equal(("hub", false, 0), (Shown(), router.IsLoadingActive, router.GetRoutArgData<int>("weight")));
        Assert.Null(stage.Find("page"));
        Assert.Single(stage.Errors);
        Open("page");
        Assert.Equal("page", Shown());
    }

    [Fact]
    public void Screens_that_stayed_closed_are_released_the_latest_first()
    {
        Open("hub");
        var closed = Array.ConvertAll(
            ["page", "alert"],
            key =>
            {
                Open(key);
                var screen = router.CurrentRout.Value!;
                Back();
                stage.Run(2);
                return screen;
            }
        );

        stage.Run(10);
        Assert.Equal([false, false], closed.Select(s => s.Gone));
        stage.Run(50);
        Assert.Equal([false, true], closed.Select(s => s.Gone));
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

    string Told()
    {
        var told = string.Join(", ", log);
        log.Clear();
        return told;
    }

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
    public Dictionary<string, Action> Hooks = [];
}

public sealed class Screen : UICanvas
{
    [ThreadStatic]
    public static bool Rebuilds;

    public override bool InitOnReturn => Rebuilds;

    public override async Task Init()
    {
        await base.Init();
        Tell("init");
        onBack.Subscribe(_ => Tell("back")).AddTo(disp);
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
        if (Data != null)
            Tell("enabled");
    }

    protected override void Disabled() => Tell("disabled");

    void Tell(string what)
    {
        var journal = Context.Current.Part<Journal>();
        journal.Lines.Add($"{Data.Id} {what}");
        if (journal.Hooks.Remove(journal.Lines[^1], out var act))
            act();
    }
}
