namespace Vendral.Clans.Kit;

public enum RefreshState
{
    Default,
    OnRefresh,

    /// <summary>It has ended, but the loader is still seen, or the wheel still turns.</summary>
    Refreshed,
}

/// <summary>
/// Asks for a reload when a list that hangs on its lower edge is dragged or wheeled beyond that edge. The list then stands
/// still until the loader has gone. Its owner calls <see cref="FinishRefresh"/>, whatever came of the reload.
/// </summary>
public sealed class PullToRefresh : Component
{
    /// <summary>How far one step of the wheel pulls.</summary>
    const float WheelPull = 25;

    /// <summary>A wheel that rests for so long has let go.</summary>
    const float WheelRest = .4f;

    readonly float reloadOffset = 75;
    readonly PullToRefreshLoader? loader;
    RefreshState state;
    float wheeled;
    double lastWheeled;

    public event Action? OnRefreshStarted;

    public Scroll? Scroll
    {
        get;
        set
        {
            field?.WheeledPastEnd -= OnWheeled;
            field = value;
            field?.WheeledPastEnd += OnWheeled;
        }
    }

    public bool OnRefresh => state == RefreshState.OnRefresh;

    bool IsPressed => wheeled > 0 || Scroll?.IsDragged == true;

    public void FinishRefresh()
    {
        if (!OnRefresh)
            return;
        state = RefreshState.Refreshed;
        loader?.OnFinishRefresh();
    }

    protected override void LateUpdate()
    {
        if (Loop.Real.Now - lastWheeled > WheelRest)
            wheeled = 0;
        if (Scroll == null)
            return;
        if (state == RefreshState.Refreshed && loader?.IsSeen != true)
        {
            Scroll.On = true;
            if (!IsPressed)
                state = RefreshState.Default;
        }
        if (state != RefreshState.Default)
            return;
        var pull = IsPressed ? Math.Max(wheeled, Scroll.Content.Place.Y) : 0;
        loader?.SetRefreshReady(reloadOffset == 0 ? 0 : Math.Clamp(2 * pull / reloadOffset - 1, 0, 1));
        if (!IsPressed || pull < reloadOffset)
            return;
        state = RefreshState.OnRefresh;
        Scroll.LetGo();
        Scroll.On = false;
        loader?.OnStartRefresh();
        OnRefreshStarted?.Invoke();
    }

    void OnWheeled(float steps) => (wheeled, lastWheeled) = (Math.Max(0, wheeled - steps * WheelPull), Loop.Real.Now);
}

/// <summary>Shows how near a pull is to a refresh, and then that it runs.</summary>
public abstract class PullToRefreshLoader : Component
{
    public abstract bool IsSeen { get; }

    /// <param name="value">From 0 to 1.</param>
    public abstract void SetRefreshReady(float value);

    public abstract void OnStartRefresh();

    public abstract void OnFinishRefresh();
}

/// <summary>A wheel that the pull winds up, and that spins while the list reloads.</summary>
public sealed class CirclePullToRefreshLoader : PullToRefreshLoader
{
    const float DegreesPerSecond = 360;
    const float FadeTime = .4f;

    readonly Image loaderImage = null!;
    float ready;
    bool isRefreshing;

    public override bool IsSeen => isRefreshing || loaderImage.Colour.A > 0;

    public override void SetRefreshReady(float value) => ready = value;

    public override void OnStartRefresh() => (isRefreshing, ready) = (true, 0);

    public override void OnFinishRefresh() => isRefreshing = false;

    protected override void Update()
    {
        var fading = loaderImage.Colour.A - Loop.Real.Delta / FadeTime;
        loaderImage.Colour = Colour.White.Fade(isRefreshing ? 1 : Math.Max(ready, fading));
        if (loaderImage.Colour.A > ready)
            loaderImage.Node.Angle -= DegreesPerSecond * Loop.Real.Delta;
    }
}
