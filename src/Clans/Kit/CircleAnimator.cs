namespace Vendral.Clans.Kit;

/// <summary>A picture that shrinks and shows again and again, to draw the eye.</summary>
public sealed class CircleAnimator : Component
{
    readonly float startScale = 1;
    readonly float startAlpha;
    readonly float finishScale = .4f;
    readonly float finishAlpha = 1;
    readonly float animTime = 2;

    /// <summary>Only before the first time.</summary>
    readonly float startDelay;

    Image Image => Node.Need<Image>();

    protected override void Enabled() => Run(startDelay);

    protected override void Disabled() => Tween.Stop(this);

    void Run(float delay)
    {
        Show(0);
        Tween.To(this, () => 0, Show, 1, animTime).Ease(Ease.OutQuad).Delay(delay).On(Loop.Real).OnEnd(() => Run(0));
    }

    void Show(float share)
    {
        Node.Scale = new(float.Lerp(startScale, finishScale, share));
        Image.Colour = Image.Colour with { A = float.Lerp(startAlpha, finishAlpha, share) };
    }
}
