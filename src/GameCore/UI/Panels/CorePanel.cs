using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.UI.Panels;

/// <summary>A window of the framework over whatever screen is open. It rises from below; the back button closes it.</summary>
public abstract class CorePanel : Component, IBackPressListener
{
    protected readonly float transitionStep = .2f;

    /// <summary>The stack of pages that the panel holds.</summary>
    protected readonly FragmentsController? fragmentsController;

    /// <summary>Comes and goes by itself; a panel without one names the two groups.</summary>
    readonly WindowFrame? window;
    readonly Fade? backgroundGroup;

    /// <summary>What rises.</summary>
    readonly Fade? contentGroup;
    readonly Ease contentEase = Ease.OutQuad;
    BackPressFeature? backPress;

    /// <summary>From the begin of the rise to its end.</summary>
    protected internal bool Processing { get; private set; }

    protected PanelsController Controller { get; private set; } = null!;

    /// <summary>Opens pages on the panel's own stack; null without one.</summary>
    public FragmentsSystem? FragmentsSystem { get; private set; }

    /// <summary>Before its first hook.</summary>
    internal void Inject(PanelsController panelsController, FragmentsSystemFactory fragmentsSystemFactory)
    {
        Controller = panelsController;
        if (fragmentsController != null)
            FragmentsSystem = fragmentsSystemFactory.Create(fragmentsController);
        backPress = VNGC.Features.GetFeature<BackPressFeature>();
        backPress?.AddListener(this);
        window?.CloseRequested += () => ProcessBackPress();
        InjectFinished();
    }

    public void Open() => Show(notify: true);

    public void Close() => Hide(notify: true);

    /// <summary>Refused while the panel still rises.</summary>
    public virtual bool CloseRequest()
    {
        if (Processing)
            return false;
        Close();
        return true;
    }

    public bool CloseCurrentFragment() => FragmentsSystem?.CloseCurrentFragment() ?? false;

    public bool OnBackPress() => Node.IsInReach() && ProcessBackPress();

    /// <summary>A panel with content to load does so again; asked without callbacks when the one over it has closed.</summary>
    public virtual void Refresh(Block? onSuccess = null, FailBlock? onFail = null) { }

    /// <summary>False leaves the press to what lies below.</summary>
    protected virtual bool ProcessBackPress()
    {
        CloseRequest();
        return true;
    }

    /// <param name="notify">Off for a panel with a longer entrance, which then calls <see cref="Showed"/> itself.</param>
    protected virtual void Show(bool notify)
    {
        CancelTransition();
        Processing = true;
        backgroundGroup?.Alpha = 0;
        contentGroup?.Alpha = 0;
        if (contentGroup?.Node is { } content)
            content.Place = new(content.Place.X, Below(content));
        var rise = window?.Open() ?? contentGroup?.Node.Move(default, transitionStep).Ease(contentEase);
        Transition(1, rise, notify ? Showed : null);
    }

    /// <param name="notify">Off for a panel with a longer exit, which then calls <see cref="Hided"/> itself.</param>
    protected virtual void Hide(bool notify)
    {
        CancelTransition();
        var sink = window?.Close() ?? contentGroup?.Node.MoveY(Below(contentGroup.Node), transitionStep);
        Transition(0, sink, notify ? Hided : null);
    }

    /// <summary>Before every showing and hiding. A panel with moves of its own stops them here.</summary>
    protected virtual void CancelTransition()
    {
        window?.StopMoving();
        if (backgroundGroup != null)
            Tween.Stop(backgroundGroup);
        if (contentGroup == null)
            return;
        Tween.Stop(contentGroup);
        Tween.Stop(contentGroup.Node);
    }

    protected virtual void InjectFinished() { }

    protected virtual void Showed() => Processing = false;

    protected virtual void Hided()
    {
        Controller.PanelClosed(this);
        Node.Destroy();
    }

    protected override void Destroyed() => backPress?.RemoveListener(this);

    /// <summary>Without anything that slides it is over at once.</summary>
    void Transition(float alpha, Tween? slide, Action? onEnd)
    {
        backgroundGroup?.FadeTo(alpha, transitionStep);
        contentGroup?.FadeTo(alpha, transitionStep);
        if (slide == null)
            onEnd?.Invoke();
        else
            slide.On(Loop.Real).OnEnd(() => onEnd?.Invoke());
    }

    static float Below(Node root) => -2 * root.Size.Y;
}

/// <summary>A panel that its opener has more to tell.</summary>
public abstract class CorePanelWithOptions<T> : CorePanel
    where T : PanelOptions
{
    /// <summary>There from its first hook on.</summary>
    protected T Options { get; private set; } = null!;

    public void InjectOptions(T options) => Options = options;
}

/// <summary>How a panel is opened; derived ones tell it more.</summary>
public abstract class PanelOptions;
