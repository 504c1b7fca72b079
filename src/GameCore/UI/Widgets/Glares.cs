namespace Vendral.GameCore.UI.Widgets;

/// <summary>A glare runs over something, from where it lies to <c>endPos</c>, again and again.</summary>
public sealed class BlinkAnimation : Component
{
    readonly Node image = null!;
    readonly Node endPos = null!;
    readonly float timeMove = .5f;
    readonly float delayTime = 1.7f;

    protected override void Started() =>
        new Sequence(this)
            .Then(delayTime)
            .Then(image.Sweep(endPos.Place - image.Place, timeMove).Ease(Ease.Linear))
            .Loop()
            .On(Loop.Real);
}

/// <summary>A glare runs over a button: every few seconds while it is seen, or when it is told to.</summary>
public sealed class ButtonShineAnimationController : Component
{
    readonly Node glareRect = null!;
    readonly float glareOffsetX = 254;
    readonly float time = .5f;
    readonly float delay = 3;
    readonly Ease ease = Ease.OutQuad;
    readonly bool autoStart = true;

    public Tween StartAnimate()
    {
        Tween.Stop(glareRect, complete: true);
        return glareRect.Sweep(new(glareOffsetX, 0), time).Ease(ease).On(Loop.Real);
    }

    protected override void Enabled()
    {
        if (autoStart)
            new Sequence(this).Then(delay).Then(() => StartAnimate()).Then(time).Loop().On(Loop.Real);
    }

    protected override void Disabled()
    {
        Tween.Stop(this);
        Tween.Stop(glareRect, complete: true);
    }
}

static class Glares
{
    /// <summary>Moves a glare by some way, and puts it back at its end.</summary>
    public static Tween Sweep(this Node glare, Vector2 by, float seconds)
    {
        var from = glare.Place;
        return Tween
            .To(glare, () => 0, share => glare.Place = from + by * share, 1, seconds)
            .OnEnd(() => glare.Place = from);
    }
}
