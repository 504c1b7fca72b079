namespace Vendral.GameCore.UI.Widgets;

/// <summary>A glare runs over something, from where it lies to <c>endPos</c>: again and again, or when it is told to.</summary>
public sealed class BlinkAnimation : Component
{
    readonly Node image = null!;
    readonly Node endPos = null!;
    readonly float timeMove = .5f;
    readonly float delayTime = 1.7f;
    readonly bool autoStart = true;

    public Tween StartAnimate()
    {
        Tween.Stop(this, complete: true);
        return Sweep();
    }

    protected override void Started()
    {
        if (autoStart)
            new Sequence(this).Then(delayTime).Then(Sweep()).Loop().On(Loop.Real);
    }

    Tween Sweep()
    {
        var (from, to) = (image.Place, endPos.Place);
        return Tween
            .To(this, () => 0, share => image.Place = Vector2.Lerp(from, to, share), 1, timeMove)
            .Ease(Ease.Linear)
            .On(Loop.Real)
            .OnEnd(() => image.Place = from);
    }
}
