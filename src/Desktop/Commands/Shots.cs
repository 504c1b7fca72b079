using SkiaSharp;
using Vendral.Desktop.Gallery;
using Vendral.Game.App;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Desktop.Commands;

/// <summary>Draws screens into PNG files, for looking at them.</summary>
static class Shots
{
    /// <summary>Each shot brings a fresh stage to what is to be seen.</summary>
    static readonly Dictionary<string, Action<Stage>> all = new(
        GalleryCanvas.Pages.Select(page =>
            KeyValuePair.Create<string, Action<Stage>>(
                $"gallery-{page.ToLowerInvariant()}",
                stage =>
                {
                    Templates.Build("ui/gallery/Gallery");
                    stage.Click($"tabs/{page}");
                }
            )
        )
    )
    {
        ["hub"] = OpenHub,
        ["hub-settings"] = stage =>
        {
            OpenHub(stage);
            stage.Click("settingsButton");
        },
        ["hub-languages"] = stage =>
        {
            OpenHub(stage);
            stage.Click("settingsButton");
            stage.Run(1);
            stage.Click("openLanguagesPanel");
        },
        ["hub-exit"] = stage =>
        {
            OpenHub(stage);
            stage.Press(Key.Escape);
        },
        ["start-failed"] = stage =>
        {
            AppController.FailOnce(StartUpStep.InitGame);
            Templates.Build("ui/App", Scenes.Persistent);
            stage.Until(() => stage.Find("acceptButton") != null);
        },
        ["gallery-gains"] = stage =>
        {
            Templates.Build("ui/gallery/Gallery");
            stage.Click("tabs/Currencies");
            foreach (var gift in stage["bar"].Above<GalleryPurse>()!.Node.Below<UIButton>().Take(3).ToList())
                stage.ClickAt(gift.Node.WorldRect.Centre);
            stage.Run(.6f);
        },
        ["loading-start"] = stage =>
        {
            new Node().Add<HalfStarted>();
            Cover("ui/loading/Start");
            stage.Run(1);
        },
        ["loading"] = _ => Cover("ui/loading/Loading"),
        ["battle"] = stage =>
        {
            _ = new BattleTrial(new(), stage.Context);
            DI.Get<CamerasController>("core")!.SetVirtualCamera(VirtualType.Battle, new(.5f));
            stage.Run(45);
        },
        ["alert-exit"] = _ => Alerts().AddExitAlert(null, null),
        ["alert-tracking"] = _ => Alerts().AddAlert(new AppTrackingAlert(() => { }, () => { })),
        ["alert-consent"] = _ => Alerts().AddAlert(new GDPRAlert(() => Task.FromResult(default(AsyncResult)))),
    };

    public static int Run(string[] args)
    {
        if (args.Length == 0)
        {
            Console.WriteLine($"shots FOLDER [NAME] [WIDTHxHEIGHT], with a name (or its beginning) of:");
            Console.WriteLine(string.Join('\n', all.Keys));
            return 2;
        }
        var size = args.Select(Size).FirstOrDefault(s => s != null) ?? new Vector2(1280, 720);
        var name = args.Skip(1).FirstOrDefault(a => Size(a) == null) ?? "";
        var good = true;
        foreach (var (shot, show) in all.Where(s => s.Key.StartsWith(name)))
            good &= Draw(Path.Combine(args[0], $"{shot}.png"), show, size);
        return good ? 0 : 1;
    }

    static void OpenHub(Stage stage)
    {
        Templates.Build("ui/App", Scenes.Persistent);
        stage.Until(() => stage.Find("startBattleButton") != null);
        stage.Run(1);
    }

    static AlertsFeature Alerts() =>
        new() { Root = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas").AlertsRoot };

    static void Cover(string template)
    {
        var screen = Templates.Build<LoadingScreenContainer>(template);
        screen.Node.Active = true;
        screen.Fade(1, cancel: true).Forget();
    }

    sealed class HalfStarted : Component, IInitializationProgress
    {
        public Live<InitializationEvent?> RecentInitializationEvent { get; } = new(InitializationEvent.LoadConfig);
    }

    /// <summary>Answers whether nothing went wrong on the way.</summary>
    static bool Draw(string file, Action<Stage> show, Vector2 size)
    {
        using var stage = new Stage(size: size);
        Modules.Add();
        Servers.Open();
        try
        {
            show(stage);
            stage.Run(.5f);
        }
        catch (Exception e) when (e is InvalidOperationException or KeyNotFoundException or TimeoutException)
        {
            // the picture shows how far it came
            Log.Error(file, e);
        }
        using var picture = stage.Picture();
        Save(SKImage.FromBitmap(picture), file);
        foreach (var error in stage.Errors)
            Console.Error.WriteLine(error);
        return !stage.Errors.Any();
    }

    public static void Save(SKImage picture, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        Console.WriteLine(file);
    }

    static Vector2? Size(string text) =>
        text.Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height)
            ? new(width, height)
            : null;
}
