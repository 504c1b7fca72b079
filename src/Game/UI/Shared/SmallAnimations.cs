namespace Vendral.Game.UI.Shared;

/// <summary>A glare runs over something again and again, from where it lies to <c>endPos</c>.</summary>
public sealed class BlinkAnimation : Component
{
    readonly Node image = null!;
    readonly Node endPos = null!;
    readonly float timeMove = .5f;
    readonly float delayTime = 1.7f;

    protected override void Started() =>
        new Sequence(this)
            .Then(delayTime)
            .Then(image.Move(endPos.Place, timeMove).Ease(Ease.Linear))
            .Loop()
            .On(Loop.Real);
}

/// <summary>Shakes its object until it is told to stop, so that the player sees where to go.</summary>
public sealed class ShakeAnimation : Component
{
    readonly float anticipationAngle = 3;
    readonly float anticipationPeriod = .08f;

    public void AnimateAnticipation()
    {
        ResetAll();
        Node.Angle = -anticipationAngle;
        Tween
            .To(this, () => Node.Angle, angle => Node.Angle = angle, anticipationAngle, anticipationPeriod)
            .Ease(Ease.InOutSine)
            .Loop(-1, Loops.Back)
            .On(Loop.Real);
    }

    public void ResetAll()
    {
        Tween.Stop(this);
        Node.Angle = 0;
    }
}
