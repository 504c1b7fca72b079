using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Notifications;

/// <summary>
/// Lets a message come down from the upper edge to the place that its template gives it, and go again. A paused battle does
/// not hold it.
/// </summary>
public sealed class NotificationAnimator : Component
{
    const float SlideTime = .2f;
    const float RestTime = .2f;
    const float Beyond = 14;

    readonly Fade canvasGroup = null!;
    Vector2 rest;

    public event Block? OnHide;

    public bool Animating { get; private set; }

    float Hidden => Node.Size.Y + Beyond;

    /// <param name="duration">Seconds from now until it begins to go.</param>
    public void Animate(float duration)
    {
        Animating = true;
        SetVisible(true);
        Node.Move(rest, SlideTime).On(Loop.Real);
        Tween.Later(this, duration, () => AnimateHide(instant: false)).On(Loop.Real);
    }

    public void FinishAnimateForced()
    {
        Tween.StopAll(Node);
        AnimateHide(instant: true);
    }

    protected override void Created()
    {
        SetVisible(false);
        rest = Node.Place;
        Node.Place = rest with { Y = Hidden };
    }

    void AnimateHide(bool instant)
    {
        Node.MoveY(Hidden, SlideTime).On(Loop.Real).OnEnd(() => SetVisible(false));
        Tween.Later(this, instant ? SlideTime : SlideTime + RestTime, FinishAnimate).On(Loop.Real);
    }

    void FinishAnimate()
    {
        Animating = false;
        OnHide.SafeInvoke();
    }

    void SetVisible(bool visible) => (canvasGroup.Alpha, canvasGroup.Touches) = (visible ? 1 : 0, visible);
}
