namespace Vendral.Game.UI.Shared;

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
