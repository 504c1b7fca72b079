/*
 * Holds four independent components that move or swap small parts of the landing's narrow layout.
 * None of them calls another. Those that move a node measure from a fixed resting place, stop the
 * tween that runs on the node before they place or move it anew, and keep time on Loop.Real.
 */
namespace Vendral.Clans.Landing;

/// <summary>On a narrow plate: moves the clan aside for the number of those who ask to join.</summary>
[SharesNames]
public sealed class ClanRequestController : Component
{
    const float UpdateDelay = .4f;
    const float MoveTime = .2f;

    readonly Node clanInfoRect = null!;
    readonly Graphic backgroundImage = null!;
    readonly Node animationImage = null!;
    readonly Label requestCountText = null!;
    readonly int buttonHorizontalShift;
    readonly Colour noRequestsColor = Colour.White;
    readonly Colour hasRequestsColor = Colour.White;
    float homeX;
    bool canShowRequests;
    int requestsCount;

    public bool CanShowRequests => canShowRequests && requestsCount > 0;

    public void SetRequests(int count, bool canShow)
    {
        count = Math.Max(0, count);
        if ((count, canShow) == (requestsCount, canShowRequests))
            return;
        (requestsCount, canShowRequests) = (count, canShow);
        // UpdateView reads the fields when it runs, not when it was scheduled. If the count goes
        // from 1 to 3 within the delay, both pending calls show 3.
        Tween.Later(this, UpdateDelay, UpdateView).On(Loop.Real);
    }

    protected override void Created() => (homeX, backgroundImage.Colour) = (clanInfoRect.Place.X, noRequestsColor);

    void UpdateView()
    {
        if (!canShowRequests)
            return;
        var moved = requestsCount > 0;
        Tween.Stop(clanInfoRect);
        // The target is reckoned from homeX and not from the present place, so repeated updates do
        // not add up. With homeX 100 and a shift of 40 the clan goes to 60 for any count above
        // zero, and back to 100 for none.
        clanInfoRect.MoveX(moved ? homeX - buttonHorizontalShift : homeX, MoveTime).Ease(Ease.InOutQuad).On(Loop.Real);
        backgroundImage.Colour = moved ? hasRequestsColor : noRequestsColor;
        requestCountText.Text = $"{requestsCount}";
        requestCountText.Node.Active = animationImage.Active = moved;
    }
}

/// <summary>Slides a plate sideways by a share of its width.</summary>
[SharesNames]
public sealed class ClanPlateDataFoldController : Component
{
    const float ResetTime = .2f;

    Vector2 startPos;

    public void MoveToOrigin(float origin)
    {
        Tween.Stop(Node);
        // With a width of 300, an origin of 0.5 puts the plate 150 to the right of its start, and
        // 1.7 counts as 1.
        Node.Place = startPos + new Vector2(Math.Clamp(origin, 0, 1) * Node.Size.X, 0);
    }

    public void ResetToStart()
    {
        Tween.Stop(Node);
        Node.Move(startPos, ResetTime).On(Loop.Real);
    }

    /// <summary>
    /// Both moves are measured from this place, so they need Started to have run first.
    /// </summary>
    protected override void Started() => startPos = Node.Place;
}

/// <summary>A glare that crosses the mark of the requests now and then.</summary>
public sealed class JoinRequestsGlareController : Component
{
    readonly float period = 2;
    readonly float animateTime = .3f;
    readonly Vector2 from = new(0, -55);
    readonly Vector2 to = new(0, 55);
    float timer;

    protected override void Started() => (timer, Node.Place) = (period, from);

    protected override void Update()
    {
        // With a period of 2 and a crossing of 0.3, the glare rests at its end for about 1.7
        // seconds before it jumps back and crosses again.
        if ((timer -= Loop.Real.Delta) > 0)
            return;
        Tween.Stop(Node);
        (timer, Node.Place) = (period, from);
        Node.Move(to, animateTime).On(Loop.Real);
    }
}

/// <summary>Beside a tab bar that can be switched off: a shadow takes its place.</summary>
[SharesNames]
public sealed class TabBarShadowController : Component
{
    public Node? ShadowObject { get; set; }

    protected override void Enabled() => ShadowObject?.Active = false;

    protected override void Disabled()
    {
        // The shadow may have been destroyed before this component is disabled, hence the look at
        // Gone as well as at null.
        if (ShadowObject is { Gone: false })
            ShadowObject.Active = true;
    }
}
