using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.UI.Panels;

/// <summary>A window of the framework over whatever screen is open. It rises from below; the back button closes it.</summary>
public abstract class CorePanel : Component, IBackPressListener
{
    protected readonly float transitionStep = .2f;

    /// <summary>The stack of pages that the panel holds.</summary>
    protected readonly FragmentsController? fragmentsController;
    readonly Fade? backgroundGroup;

    /// <summary>What rises.</summary>
    readonly Fade? contentGroup;
    readonly Ease contentEase = Ease.OutQuad;
    BackPressFeature? backPress;

    /// <summary>From the begin of the rise to its end.</summary>
    protected bool Processing { get; private set; }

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
        InjectFinished();
    }

    public void Open()
    {
        Processing = true;
        backgroundGroup?.Alpha = 0;
        backgroundGroup?.FadeTo(1, transitionStep);
        if (contentGroup is not { } content)
        {
            Showed();
            return;
        }
        content.Alpha = 0;
        content.FadeTo(1, transitionStep);
        var root = content.Node;
        Tween.Stop(root);
        root.Place = new(root.Place.X, Below(root));
        root.Move(default, transitionStep).Ease(contentEase).On(Loop.Real).OnEnd(Showed);
    }

    public void Close()
    {
        backgroundGroup?.FadeTo(0, transitionStep);
        if (contentGroup is not { } content)
        {
            Hided();
            return;
        }
        content.FadeTo(0, transitionStep);
        Tween.Stop(content.Node);
        content.Node.MoveY(Below(content.Node), transitionStep).On(Loop.Real).OnEnd(Hided);
    }

    /// <summary>Refused while the panel still rises.</summary>
    public bool CloseRequest()
    {
        if (Processing)
            return false;
        Close();
        return true;
    }

    public bool CloseCurrentFragment() => fragmentsController?.CloseCurrent() ?? false;

    public bool OnBackPress()
    {
        ProcessBackPress();
        return true;
    }

    /// <summary>The panel over this one closed.</summary>
    public virtual void Refresh() { }

    protected virtual void ProcessBackPress() => CloseRequest();

    protected virtual void InjectFinished() { }

    protected virtual void Showed() => Processing = false;

    protected virtual void Hided()
    {
        Controller.PanelClosed(this);
        Node.Destroy();
    }

    protected override void Destroyed() => backPress?.RemoveListener(this);

    static float Below(Node root) => -2 * root.Size.Y;
}

/// <summary>A panel that its opener has more to tell.</summary>
public abstract class CorePanelWithOptions<T> : CorePanel
    where T : PanelOptions
{
    /// <summary>There from its first hook on.</summary>
    protected T Options { get; private set; } = null!;

    internal void InjectOptions(T options) => Options = options;
}

/// <summary>Holds the pages of the framework, and goes with the last one.</summary>
public sealed class FragmentsPanel : CorePanel
{
    protected override void InjectFinished() => fragmentsController!.Closed += Hided;

    /// <summary>Comes here only before a page listens, or after the last one: the panel itself goes with them.</summary>
    protected override void ProcessBackPress() => CloseCurrentFragment();
}

/// <summary>How a panel is opened; derived ones tell it more.</summary>
public abstract class PanelOptions;
