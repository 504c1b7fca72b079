using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

public sealed class LoaderRotate : Component
{
    const float RotateAngle = -360;

    readonly Node root = null!;
    readonly float rotateDuration = 2.5f;

    protected override void Update() => root.Angle += RotateAngle / rotateDuration * Loop.Real.Delta;
}

/// <summary>Covers a panel while it loads.</summary>
public sealed class LoaderAnimator : Component
{
    Fade Group => Node.Get<Fade>() ?? Node.Add<Fade>();

    /// <param name="force">At once instead of softly.</param>
    public void Show(bool force = false) => Group.FadeIn(force ? 0 : FadeExtensions.FadeTime);

    /// <inheritdoc cref="Show"/>
    public void Hide(bool force = false) => Group.FadeOut(force ? 0 : FadeExtensions.FadeTime);
}

/// <summary>
/// A spinner that can be called and sent away at any moment: it comes and goes completely each time, and does last what
/// it was told last.
/// </summary>
public sealed class CircleLoader : Component
{
    const float FadeTime = .3f;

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
            await image.FadeTo(1, FadeTime).On(Loop.Real);
            OnShow.SafeInvoke();
            await Until(() => !isWanted);
            await image.FadeTo(0, FadeTime).On(Loop.Real);
            OnHide.SafeInvoke();
        }
        IsWork = false;
    }
}
