using Vendral.GameCore.Core;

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
        var features = VNGC.Features!.AllFeatures;
        Assert.Equal(features.Select(f => f.Name).Order(), ready.Order());
        foreach (var feature in features)
        foreach (var needed in features.Where(f => feature.DependencyMask?.Contains(f.FeatureDependencyType) == true))
            Assert.True(ready.IndexOf(needed.Name) < ready.IndexOf(feature.Name), $"{feature.Name} {needed.Name}");
    }

    [Theory]
    [InlineData(StartUpStep.Features)]
    [InlineData(StartUpStep.InitGame)]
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
}
