using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Tests;

public sealed class SaveTests
{
    [Fact]
    public void X()
    {
        using var stage = new Stage();
        GameCoreContent.Register();
        Network.Handler = new NoServer();
        var app = new Node("app", Scenes.Persistent, false);
        app.Add(new App());
        Templates.Build("ui/core/CoreCanvas", app);
        app.Active = true;
        stage.Run(5);
        var save = VNGC.Features!.GetFeature<SaveFeature>()!;
        Console.WriteLine(save.GenerateSave().AsString);
        Console.WriteLine(string.Join("\n", stage.Lines));
        for (var i = 0; i < 20; i++) {
            var t = System.Diagnostics.Stopwatch.StartNew();
            save.Save();
            var a = t.Elapsed.TotalMilliseconds;
            save.Flush();
            Console.WriteLine($"{a} {t.Elapsed.TotalMilliseconds}");
        }
    }

    sealed class App : AppController
    {
        protected override Task<AsyncResult<IGameAdapter>> InitGame() =>
            Task.FromResult(new AsyncResult<IGameAdapter>());

        protected override Task<AsyncResult> LaunchGame() => Task.FromResult(default(AsyncResult));
    }
}
