using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

public sealed class LoaderRotate : Component
{
    const float RotateAngle = -360;

    readonly Node root = null!;
    readonly float rotateDuration = 2.5f;

    protected override void Update() => root.Angle += RotateAngle / rotateDuration * Loop.Real.Delta;
}

/// <summary>
/// Hides what a loader stands in for, but only a frame after it has come: what is there by then never seems to blink.
/// </summary>
public sealed class LoaderDelayController : Component
{
    public Node? HideRoot { get; set; }

    protected override void Enabled() => Tween.Later(this, Loop.Step, () => HideRoot?.Active = false).On(Loop.Real);

    protected override void Disabled() => Tween.Stop(this);
}

/// <summary>A sign that hops while something loads, with a glare at each hop.</summary>
public sealed class LoaderAnimator : Component
{
    const float HopTime = .3f;
    const float GlareTime = .4f;
    const float RestTime = .2f;

    readonly Node glareRect = null!;
    readonly float glareOffsetX = 43;
    readonly float containerOffsetY = -2;
    (Vector2 Container, Vector2 Glare) home;

    Fade Group => Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <param name="force">At once instead of softly.</param>
    public void Show(bool force = false) => Group.FadeIn(force ? 0 : FadeExtensions.FadeTime);

    /// <inheritdoc cref="Show"/>
    public void Hide(bool force = false) => Group.FadeOut(force ? 0 : FadeExtensions.FadeTime);

    protected override void Created() => home = (Node.Place, glareRect.Place);

    protected override void Enabled()
    {
        (Node.Place, glareRect.Place) = home;
        new Sequence(this)
            .Then(Node.MoveY(home.Container.Y - containerOffsetY, HopTime))
            .With(glareRect.Sweep(new(glareOffsetX, 0), GlareTime))
            .Then(Node.MoveY(home.Container.Y, HopTime).Ease(Ease.InOutQuad))
            .Then(RestTime)
            .Loop()
            .On(Loop.Real);
    }

    protected override void Disabled() => Tween.Stop(this);
}

/// <summary>
/// A spinner that can be called and sent away at any moment: it comes and goes completely each time, ends as it stood,
/// and does last what it was told last.
/// </summary>
public sealed class CircleLoader : Component
{
    const float StepTime = .3f;

    readonly Graphic image = null!;
    bool isWanted;

    /// <summary>It has come; what it stands for may begin.</summary>
    public event Block? OnShow;
    public event Block? OnHide;

    public bool IsWork { get; private set; }

    public void Show()
    {
        isWanted = true;
        if (!IsWork)
            Work().Forget();
    }

    public void Hide() => isWanted = false;

    protected override void Created() => image.Colour = image.Colour with { A = 0 };

    async Task Work()
    {
        IsWork = true;
        while (isWanted)
        {
            await new Sequence(this)
                .Then(Turn(90, Ease.InQuad))
                .With(image.FadeTo(1, StepTime))
                .Then(Turn(360, Ease.Linear))
                .On(Loop.Real);
            OnShow.SafeInvoke();
            while (isWanted)
                await Turn(360, Ease.Linear).On(Loop.Real);
            await new Sequence(this).Then(Turn(270, Ease.OutQuad)).Then(image.FadeTo(0, StepTime)).On(Loop.Real);
            OnHide.SafeInvoke();
        }
        IsWork = false;
    }

    Tween Turn(float clockwise, Ease ease) => image.Node.TurnBy(-clockwise, StepTime).Ease(ease);
}
