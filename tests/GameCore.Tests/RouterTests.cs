using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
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
        Write("ui/loading.xml", """<Canvas is="LoadingScreenContainer"/>""");
        Write(
            "config/router.json",
            """
            {
              "$kind": "RouterConfig",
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

    void Tell(string what) => Context.Current.Part<Journal>().Lines.Add($"{Data.Id} {what}");
}
