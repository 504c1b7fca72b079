using System.Net;
using R3;
using Vendral.Game.UI.Shared;
using Vendral.Game.Utils;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Shell;

namespace Vendral.Game.Tests.UI;

public sealed class SharedWidgetTests : IDisposable
{
    readonly Stage stage = new();
    readonly Node canvas;
    readonly LocalizationFeature texts;

    public SharedWidgetTests()
    {
        GameCoreContent.Register();
        Templates.Know(typeof(UIButton).Assembly);
        Network.Handler = new NoServer();
        texts = new(null);
        var features = new FeatureStorage(texts, new ChronometerFeature(new(), VNGC.AppEvents));
        VNGC.InternalInit(features);
        features.Initialize(new()).Forget();
        canvas = new("canvas");
        canvas.Add<Canvas>();
        stage.Run(.1f);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_button_that_is_switched_off_is_silent_but_knows_where_it_was_clicked()
    {
        var heard = new List<string>();
        var button = Widget<UIButton>("button");
        button.Node.Add<Image>();
        button.Node.Size = new(50);
        button.OnDown.Subscribe(_ => heard.Add("down"));
        button.OnUp.Subscribe(_ => heard.Add("up"));
        button.OnClick.Subscribe(_ => heard.Add($"click {UIButton.ClickPositionLast == stage["button"].World}"));

        stage.Click("button");
        button.Interactable = false;
        UIButton.ClickPositionLast = default;
        stage.Click("button");

        Assert.Equal(["down", "up", "click True"], heard);
        Assert.Equal(button.Node.World, UIButton.ClickPositionLast);
    }

    [Fact]
    public void A_text_keeps_its_values_in_another_language()
    {
        var text = Widget<UIText>("text", false);
        text.SetLocalizeKey("PLURAL_DAYS", "2");
        text.Node.Active = true;
        var shown = new List<string> { text.Text };
        texts.CurrentLanguageCode = "ru";
        shown.Add(text.Text);

        foreach (var show in new Action[] { () => text.SetCustomText("as it is"), () => text.SetText("alone") })
        {
            show();
            texts.CurrentLanguageCode = "en";
            shown.Add(text.Text);
        }

        Assert.Equal(["2 days", "2 дня", "as it is", "alone"], shown);
    }

    [Theory]
    [InlineData(59.9, "00:59")]
    [InlineData(3599, "59:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(90061, "25:01:01")]
    public void Hours_come_with_the_first_one(double seconds, string expected) =>
        Assert.Equal(expected, FormatTypeString.ToTimeFormat((long)seconds));

    [Fact]
    public void The_bar_follows_the_start_and_no_tip_comes_twice_before_all_were_seen()
    {
        DInjector.CreateCompositionRoot("core");
        var start = new Node("start").Add<StartUp>();
        Templates.Build("ui/loading/Start", canvas).Active = true;
        var bar = stage["progressSlider"].Get<Panel>()!;
        var tips = new List<string>();
        stage["progressText"].Get<UIText>()!.onValueChanged.Subscribe(tips.Add);
        stage.Run(.1f);

        start.RecentInitializationEvent.Value = InitializationEvent.StartingFeaturesInit;
        Assert.Equal(.3f, bar.Share);
        stage.Run(1.5f);
        Assert.Equal(.35f, bar.Share, .01f);
        Assert.Empty(tips);

        start.RecentInitializationEvent.Value = InitializationEvent.GameInitialized;
        stage.Run(30);
        Assert.Equal(1, bar.Share);
        Assert.Equal(10, tips.Take(10).Distinct().Count());
    }

    T Widget<T>(string name, bool active = true)
        where T : Component, new() => new Node(name, canvas, active).Add<T>();

    sealed class StartUp : Component, IInitializationProgress
    {
        public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(null);
    }

    sealed class NoServer : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            Task.FromResult(new HttpResponseMessage(HttpStatusCode.NotFound));
    }
}
