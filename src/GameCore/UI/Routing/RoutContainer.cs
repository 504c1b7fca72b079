using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.UI.Routing;

/// <summary>
/// A screen. Its object is made once and then kept: every opening runs <see cref="Init"/>, <see cref="OnShow"/> and
/// <see cref="PostInit"/>; a page that covers it, and its own closing, run <see cref="OnHide"/>.
/// </summary>
public abstract class RoutContainer : Component
{
    Fade? fade;
    Canvas? canvas;

    /// <summary>Raised when the router closes this screen, whoever asked for it.</summary>
    public Subject onBack { get; } = new();

    /// <summary>Subscriptions of one opening; the next one begins with none.</summary>
    protected CompositeDisposable disp { get; private set; } = new();

    public RoutData Data { get; private set; } = null!;

    /// <summary>When it was last closed, in seconds of play time; -1 while it is open.</summary>
    public long DeactiveTime { get; private set; }

    public bool IsDeactive => DeactiveTime != -1;

    /// <summary>
    /// The screen takes down on hiding what its <see cref="Init"/> builds, so it is initialised again when the page
    /// over it closes.
    /// </summary>
    public virtual bool InitOnReturn => false;

    public Canvas Canvas => canvas ??= Node.Get<Canvas>() ?? Node.Add<Canvas>();

    public Fade CanvasGroup => fade ??= Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <summary>Before the object is switched on: what is shown can be filled, but nothing moves yet.</summary>
    public virtual Task Init() => Task.CompletedTask;

    /// <summary>After the screen became active, while the loading screen still covers it.</summary>
    public virtual Task PostInit() => Task.CompletedTask;

    public virtual void OnShow() { }

    public virtual void OnHide() { }

    /// <summary>
    /// Escape was pressed while this screen is on top. Where it answers false the router closes it, or asks whether to
    /// leave the game if it is the only one.
    /// </summary>
    public virtual bool OnBackPress() => false;

    public bool Is(RoutKey key) => Data.Id == (string?)key;

    public void SetRoutData(RoutData data) => Data = data;

    public void ClearDisp()
    {
        disp.Dispose();
        disp = new();
    }

    public void Show()
    {
        (CanvasGroup.Alpha, CanvasGroup.Touches) = (1, true);
        OnShow();
    }

    /// <summary>Unseen and out of reach, but still at work.</summary>
    public void Hide()
    {
        (CanvasGroup.Alpha, CanvasGroup.Touches) = (0, false);
        OnHide();
    }

    public void SetActive(bool state)
    {
        if (state)
            Show();
        else
            Hide();
        DeactiveTime = state ? -1 : TimeModule.TotalTime;
        Node.Active = state;
    }

    public void SetSortOrder(int sortOrder) => Canvas.Order = sortOrder;

    public bool OnBack()
    {
        onBack.OnNext();
        return true;
    }

    /// <summary>Made and at once put away until it is opened.</summary>
    protected override void Created() => Node.Active = false;

    protected override void Destroyed() => disp.Dispose();
}
