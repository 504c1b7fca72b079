using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

/// <summary>The whole start as it is shipped, without a display and without any server.</summary>
public sealed class AppControllerTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];

    public AppControllerTests()
    {
        GameCoreContent.Register();
        Network.Handler = new NoServer();
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_game_starts_without_a_server()
    {
        Start();

        stage.Until(() => log.Contains("launch"), 5);

        Assert.Equal(["init", "launch"], log);
        Assert.Empty(stage.Errors);
        var ready = stage.Lines.Where(l => l.Text == "Initialized").Select(l => l.Tag).ToList();
        var features = VNGC.Features.AllFeatures;
        Assert.Equal(features.Select(f => f.Name).Order(), ready.Order());
        foreach (var feature in features)
        foreach (var needed in features.Where(f => feature.DependencyMask?.Contains(f.FeatureDependencyType) == true))
            Assert.True(ready.IndexOf(needed.Name) < ready.IndexOf(feature.Name), $"{feature.Name} {needed.Name}");
    }

    [Theory]
    [InlineData(StartUpStep.Features)]
    [InlineData(StartUpStep.InitGame)]
    [InlineData(StartUpStep.Language)]
    [InlineData(StartUpStep.Consent)]
    [InlineData(StartUpStep.Clock)]
    [InlineData(StartUpStep.Launch)]
    public void A_step_that_fails_is_repeated_when_the_player_wants_it(StartUpStep step)
    {
        AppController.FailOnce(step);
        Start();

        stage.Until(() => stage.Find("acceptButton") != null, 5);
        stage.Run(1);
        Assert.DoesNotContain("launch", log);
        stage.Click("acceptButton");
        stage.Until(() => log.Contains("launch"), 5);
        stage.Run(1);

        Assert.Equal(["init", "launch"], log);
        Assert.Null(stage.Find("acceptButton"));
    }

    [Fact]
    public void A_feature_that_fails_is_told_with_its_code_and_started_again()
    {
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas");
        var alerts = new AlertsFeature { Root = canvas.AlertsRoot };
        var feature = new Shy();
        VNGC.InternalInit(new FeatureStorage(alerts, feature));

        var start = VNGC.Initialize(new() { OnError = (code, _) => log.Add($"{code}") });
        stage.Run(1);
        Assert.EndsWith("(Error: -1)", stage["descriptionText"].Get<Label>()!.Text);
        stage.Click("acceptButton");
        stage.Run(1);

        Assert.True(start.IsCompletedSuccessfully);
        Assert.Equal(["-1"], log);
        Assert.Equal(2, feature.Attempts);
    }

    void Start()
    {
        var app = new Node("app", Scenes.Persistent, false);
        app.Add(new App(log));
        Templates.Build("ui/core/CoreCanvas", app);
        app.Active = true;
    }

    sealed class App(List<string> log) : AppController
    {
        protected override Task<AsyncResult<IGameAdapter>> InitGame()
        {
            log.Add("init");
            return Task.FromResult(new AsyncResult<IGameAdapter>());
        }

        protected override Task<AsyncResult> LaunchGame()
        {
            log.Add("launch");
            return Task.FromResult(default(AsyncResult));
        }
    }

    /// <summary>Only ready at the second call.</summary>
    sealed class Shy() : Feature(FeatureDependencyType.Offers)
    {
        public int Attempts;

        protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
        {
            if (++Attempts == 1)
                throw new InvalidOperationException("Not yet.");
        }
    }
}
