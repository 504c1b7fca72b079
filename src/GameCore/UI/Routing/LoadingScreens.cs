using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>Covers the interface while a screen or scene loads.</summary>
public sealed class LoadingScreensModule(RouterConfig config) : IDisposable
{
    const string ControllerName = "--- Loading Screen Controller ---";

    readonly Dictionary<string, LoadingScreenContainer> screens = [];
    readonly Node controller = new(ControllerName, Scenes.Persistent);
    LoadingScreenContainer? current;

    /// <summary>A loading screen is up, if only half faded.</summary>
    public bool IsLoadingActive { get; private set; }

    /// <summary>Without a key nothing is shown.</summary>
    public async Task Show(LoadingScreenKey? screenKey)
    {
        if (config.GetLoadingScreen(screenKey) is not { } data)
            return;
        if (!screens.TryGetValue(data.Id, out var screen))
            screen = screens[data.Id] = Templates.Build<LoadingScreenContainer>(data.Asset, controller);
        await screen.Init();
        var before = current;
        current = screen;
        screen.Node.Active = true;
        IsLoadingActive = true;
        await screen.Fade(1, false);
        if (before != null && before != current)
            before.Node.Active = false;
    }

    public Task Hide() => End(false);

    public Task Cancel() => End(true);

    public void Dispose() => controller.Destroy();

    async Task End(bool cancel)
    {
        if (current is not { } screen)
            return;
        current = null;
        await screen.Fade(0, cancel);
        if (current == screen)
            return;
        screen.Node.Active = false;
        IsLoadingActive = current != null;
    }
}

/// <summary>The root of a loading screen.</summary>
public class LoadingScreenContainer : Component
{
    const float CancelDuration = .01f;

    readonly float fadeDuration = .6f;
    Tween? fading;

    Fade CanvasGroup => Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <summary>At every showing.</summary>
    public virtual Task Init() => Task.CompletedTask;

    public async Task Fade(float finalAlpha, bool cancel)
    {
        var group = CanvasGroup;
        if (fading is { Running: true })
            Tween.Stop(group);
        fading = Tween
            .To(group, () => group.Alpha, a => group.Alpha = a, finalAlpha, cancel ? CancelDuration : fadeDuration)
            .Ease(Ease.InQuint)
            .On(Loop.Real);
        await fading;
    }

    protected override void Created()
    {
        CanvasGroup.Alpha = 0;
        Node.Active = false;
    }
}
