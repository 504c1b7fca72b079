using Vendral.GameCore.Core;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>
/// A page of settings, profiles, clans and the like. It lies on a stack of pages, comes in from the right over the one
/// below, and goes the same way when it is closed or pulled aside.
/// </summary>
public abstract class Fragment : Component, IBackPressListener
{
    const float MinScroll = 200;
    const float CloseDragCoefficient = .5f;
    const float ScrollTime = .2f;

    /// <summary>What slides; as wide as the screen.</summary>
    protected readonly Node container = null!;

    protected readonly Scroll? scroll;
    readonly WindowFrame? window;

    /// <summary>Of a page that fills the screen.</summary>
    readonly TopBar? topBar;

    /// <summary>A page that has one stays in sight behind the windows that open over it, dimmed by this.</summary>
    readonly Fade? windowDimmer;
    readonly float openCloseDuration = .2f;
    BackPressFeature? backPress;
    FragmentLoaderController? loader;
    FragmentErrorController? error;
    (float Offset, bool Value)? scrollToTopSet;

    /// <summary>A stack holds one page of each; see <see cref="FragmentKindUtils"/>.</summary>
    public abstract int FragmentId { get; }

    /// <summary>Opens further pages over this one.</summary>
    protected FragmentsSystem FragmentsSystem { get; private set; } = null!;

    /// <summary>What the opener had to say.</summary>
    protected FragmentOptions Options { get; private set; } = new();

    /// <summary>Null once it closes; whoever asks it for something then is not heard.</summary>
    public FragmentsController? FragmentsController { get; private set; }

    /// <summary>Offers the button for it. What a page sets holds until its own list is scrolled.</summary>
    public bool CanScrollToTop
    {
        get
        {
            if (scrollToTopSet?.Offset != ScrollOffset)
                scrollToTopSet = null;
            return scrollToTopSet?.Value ?? (scroll is { On: true } && ScrollOffset > MinScroll);
        }
        set => scrollToTopSet = (ScrollOffset, value);
    }

    /// <summary>Of all that slides.</summary>
    Fade Sight => container.Get<Fade>() ?? container.Add<Fade>();

    float ScrollOffset => scroll?.Content.Place.Y ?? 0;

    /// <summary>It has a cross of its own, and needs none of the stack's buttons.</summary>
    internal bool IsWindow => window != null || topBar != null;

    /// <summary>On its way, or pulled by the player.</summary>
    internal bool IsAside => container.Place.X > 0;

    /// <summary>Before its first hook.</summary>
    internal void Inject(FragmentsSystem fragmentsSystem, FragmentOptions options) =>
        (FragmentsSystem, Options) = (fragmentsSystem, options);

    internal void Open(FragmentsController stack)
    {
        FragmentsController = stack;
        window?.CloseRequested += () => ProcessBackPress();
        topBar?.CloseRequested += () => ProcessBackPress();
        Show(moveToStartPosition: true);
    }

    internal void Close()
    {
        FragmentsController = null;
        // its other buttons pass below the pointer that was on its cross
        Sight.Touches = false;
        if (Node.ActiveInTree)
            Hide(Node.Destroy);
        else
            Node.Destroy();
    }

    /// <summary>Nothing above it is in the way any more.</summary>
    public virtual void OnFocus() { }

    public virtual void LostFocus() { }

    /// <summary>True when the page itself has something to go back to.</summary>
    public virtual bool BackRequest() => false;

    public bool OnBackPress()
    {
        // it left by itself just as the player wanted to leave it
        if (FragmentsController == null)
            return true;
        if (!Node.IsInReach())
            return false;
        var isTaken = error?.Dismiss() == true || ProcessBackPress();
        // his next press is for the page below
        if (FragmentsController == null)
            backPress?.RemoveListener(this);
        return isTaken;
    }

    /// <summary>False leaves the press to what lies below.</summary>
    protected virtual bool ProcessBackPress()
    {
        CloseRequest();
        return true;
    }

    public void CloseRequest() => FragmentsController?.Close(this);

    public void CloseAllRequest() => FragmentsController?.CloseAll();

    public virtual void ScrollToTopRequest()
    {
        if (scroll is not { On: true } list)
            return;
        // out of the player's hands until it is there
        list.On = false;
        list.GoTo(new(0, 1), ScrollTime).On(Loop.Real).OnEnd(OnScrollToTopFinished);
    }

    protected virtual void OnScrollToTopFinished() => scroll?.On = true;

    /// <summary>Covers the page while it loads.</summary>
    /// <param name="backgroundColor">In place of the dimmer.</param>
    /// <param name="textColor">In place of the colour of the title's style.</param>
    /// <param name="force">At once instead of softly.</param>
    /// <param name="onAnimationEnded">Called once it has come softly.</param>
    public void ShowLoader(
        string title = "",
        Colour? backgroundColor = null,
        Colour? textColor = null,
        bool force = false,
        Block? onAnimationEnded = null
    )
    {
        if (FragmentsController != null)
            (loader ??= FragmentOverlayScreens.Loader.Build<FragmentLoaderController>(container)).ShowRequest(
                this,
                title,
                backgroundColor,
                textColor,
                force,
                onAnimationEnded
            );
    }

    public void HideLoader() => loader?.HideRequest(this);

    /// <summary>Says that loading failed, with a button to try again. The texts are keys.</summary>
    /// <param name="isPageUsable">Something else failed than loading: its cross leads back to the page.</param>
    public void ShowError(
        Block repeatBlock,
        string title = "CLANS_ERROR_COMMON_TITLE",
        string message = "CLANS_ERROR_COMMON_DESCRIPTION",
        bool isPageUsable = false
    )
    {
        if (FragmentsController != null)
            (error ??= FragmentOverlayScreens.Error.Build<FragmentErrorController>(container)).Show(
                repeatBlock,
                title,
                message,
                isPageUsable
            );
    }

    /// <param name="next">The page that lies on it.</param>
    internal void SetSeen(Fragment? next)
    {
        var isFree = next is not { IsAside: false };
        var isBehindWindow = windowDimmer != null && next is { window: not null };
        (Sight.Alpha, Sight.Touches) = (isFree || isBehindWindow ? 1 : 0, isFree);
        windowDimmer?.Alpha = Math.Clamp(
            windowDimmer.Alpha + (isBehindWindow ? 1 : -1) * Loop.Real.Delta / openCloseDuration,
            0,
            1
        );
    }

    /// <summary>The player pulls the page to the right.</summary>
    internal void OnDrag(float distance)
    {
        Tween.Stop(container);
        container.Place = new(Math.Clamp(distance, 0, container.Size.X), container.Place.Y);
    }

    internal void OnEndDrag(float distance)
    {
        if (FragmentsController == null)
            return;
        if (distance > container.Size.X * CloseDragCoefficient)
            CloseRequest();
        else
            Show(moveToStartPosition: false);
    }

    protected override void Started()
    {
        backPress = VNGC.Features.GetFeature<BackPressFeature>();
        if (FragmentsController != null)
            backPress?.AddListener(this);
    }

    protected override void Destroyed()
    {
        backPress?.RemoveListener(this);
        RequestUnload();
    }

    protected virtual void RequestUnload() => ResourceUnloadManager.RequestUnload();

    protected virtual void Hide(Action onHide)
    {
        Tween.Stop(container);
        container.MoveX(container.Size.X, openCloseDuration).Ease(Ease.InQuad).On(Loop.Real).OnEnd(onHide);
    }

    protected virtual void Show(bool moveToStartPosition)
    {
        Tween.Stop(container);
        if (moveToStartPosition)
            container.Place = new(container.Size.X, container.Place.Y);
        container.Move(default, openCloseDuration).On(Loop.Real);
    }
}

/// <summary>How a page is opened; derived ones tell it more.</summary>
public class FragmentOptions
{
    /// <summary>The game behind the pages is hidden.</summary>
    public bool OpaqueControls { get; init; }

    /// <summary>Does not open over pages that are there already.</summary>
    public bool ReturnIfAlreadyShown { get; init; } = true;
}
