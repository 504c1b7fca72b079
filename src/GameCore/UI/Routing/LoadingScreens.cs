namespace Vendral.GameCore.UI.Routing;

/// <summary>Covers the interface while a screen or scene loads.</summary>
public sealed class LoadingScreensModule(RouterConfig config) : IDisposable
{
    const string ControllerName = "--- Loading Screen Controller ---";

    /// <summary>Seconds. So long a screen may take to draw itself behind the one that covers it.</summary>
    const float Patience = 1;

    readonly Dictionary<string, LoadingScreenContainer> screensDict = [];
    readonly Node controller = new(ControllerName, Scenes.Persistent);
    LoadingScreenContainer? current;

    /// <summary>A loading screen is up, if only half faded.</summary>
    public bool IsLoadingActive { get; private set; }

    /// <summary>The same, unless it is on its way out.</summary>
    public bool IsStaying => current != null;

    /// <summary>Without a key nothing is shown. The screen of the start, while it is up, serves for every key.</summary>
    public async Task Show(LoadingScreenKey? screenKey)
    {
        if (current is { IsFirst: true } || config.GetLoadingScreen(screenKey) is not { } data)
            return;
        if (!screensDict.TryGetValue(data.Id, out var screen))
            screen = screensDict[data.Id] = Templates.Build<LoadingScreenContainer>(data.Asset, controller);
        await screen.Init();
        var before = current;
        current = screen;
        screen.Node.Active = true;
        IsLoadingActive = true;
        await screen.Fade(1, false);
        if (before != null && before != current)
            before.Node.Active = false;
        Painter.Cover = current is { IsOpaque: true, IsFirst: false } cover ? cover.Node : null;
    }

    public Task Hide() => End(false);

    public Task Cancel() => End(true);

    public void Dispose() => controller.Destroy();

    async Task End(bool cancel)
    {
        if (current is not { } screen)
            return;
        current = null;
        // at the start the player rather sees the last pictures come than waits for them
        if (screen is { IsOpaque: true, IsFirst: false } && !cancel)
            await Painter.Whole(Patience);
        // another one may follow at once, and what lies behind both does not light up in between
        if (cancel)
            await Wait.EndOfFrame();
        if (current == screen)
            return;
        Painter.Cover = null;
        await screen.Fade(0, cancel && current == null);
        if (current == screen)
            return;
        screen.Node.Active = false;
        IsLoadingActive = screensDict.Values.Any(s => s.Node.Active);
    }
}

/// <summary>The root of a loading screen.</summary>
public class LoadingScreenContainer : Component
{
    const float CancelDuration = .01f;

    readonly float fadeDuration = .6f;
    readonly Ease ease = Ease.InQuint;
    Tween? fading;

    /// <summary>The program's first screen covers all from its first frame on: there is nothing behind it yet.</summary>
    public bool IsFirst { get; init; }

    /// <summary>Nothing behind it is seen.</summary>
    public virtual bool IsOpaque => false;

    /// <summary>How far it covers what lies behind: 0 not at all, 1 wholly.</summary>
    protected virtual float Shown
    {
        get => CanvasGroup.Alpha;
        set => CanvasGroup.Alpha = value;
    }

    Fade CanvasGroup => Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <summary>At every showing.</summary>
    public virtual Task Init() => Task.CompletedTask;

    public virtual async Task Fade(float finalAlpha, bool cancel)
    {
        fading?.Stop();
        if (Shown == finalAlpha)
            return;
        fading = Tween
            .To(this, () => Shown, s => Shown = s, finalAlpha, cancel ? CancelDuration : fadeDuration)
            .Ease(ease)
            .On(Loop.Real);
        await fading;
    }

    protected override void Created()
    {
        Shown = IsFirst ? 1 : 0;
        Node.Active = false;
    }
}
