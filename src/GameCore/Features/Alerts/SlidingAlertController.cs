namespace Vendral.GameCore.Features.Alerts;

/// <summary>A popup that slides in from below the screen and leaves the same way.</summary>
public abstract class SlidingAlertController<T> : FadingAlertController<T>
    where T : Alert
{
    protected virtual float SlideTime => .4f;

    /// <summary>The next popup comes while this one still slides out, not after it.</summary>
    protected virtual bool ReturnsAtOnce => false;

    protected override void Created()
    {
        base.Created();
        (window.Slides, window.MoveTime) = (true, SlideTime);
    }

    protected override void ProcessClose() => Hide();

    protected override void ProcessHide()
    {
        base.ProcessHide();
        if (ReturnsAtOnce)
            ReturnAlert();
    }
}
