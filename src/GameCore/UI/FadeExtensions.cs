namespace Vendral.GameCore.UI;

/// <summary>Fades parts of the interface in and out, however fast the battle runs.</summary>
public static class FadeExtensions
{
    public const float FadeTime = .2f;

    /// <summary>Switches the object on and brings it into sight.</summary>
    public static Tween FadeIn(this Fade group, float seconds = FadeTime)
    {
        group.Node.Active = true;
        return group.FadeTo(1, seconds);
    }

    /// <summary>Switches the object off once it is out of sight.</summary>
    public static Tween FadeOut(this Fade group, float seconds = FadeTime) =>
        group.FadeTo(0, seconds).OnEnd(() => group.Node.Active = false);

    /// <summary>Unseen until the delay is over; then it springs up from a little below its size.</summary>
    public static Tween PopIn(this Fade group, float seconds, float delay = 0)
    {
        // boxes keep their baked pictures only near their own size
        (group.Alpha, group.Node.Scale) = (0, new(.8f));
        group.FadeTo(1, seconds / 2).Delay(delay);
        return group.Node.Grow(1, seconds).Ease(Ease.OutBack).Delay(delay).On(Loop.Real);
    }

    /// <summary>From wherever an earlier fade has come to.</summary>
    public static Tween FadeTo(this Fade group, float alpha, float seconds = FadeTime)
    {
        Tween.Stop(group);
        return Tween.To(group, () => group.Alpha, a => group.Alpha = a, alpha, seconds).On(Loop.Real);
    }
}
