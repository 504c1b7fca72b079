namespace Vendral.GameCore.UI.Widgets;

/// <summary>What becomes of a button once it has shown how its request ended.</summary>
public enum OnStoppedBehaviour
{
    Hide,

    /// <summary>The result stays on it.</summary>
    ShowIndicator,

    /// <summary>It is as before.</summary>
    Reset,
}

/// <summary>
/// Shows on a button that its request runs, and then how it ended. One comes while the other goes, so that the button is
/// never blank. Switched off meanwhile, the button is as before at once.
/// </summary>
public class StateButtonLoaderAnimator : Component
{
    const float SlowFade = .6f;
    const float QuickFade = .3f;
    const float QuarterTurnTime = .15f;

    readonly Fade content = null!;
    readonly Graphic loadingIndicator = null!;
    readonly Graphic successIndicator = null!;

    /// <summary>Without one a failure just brings the content back.</summary>
    readonly Graphic? failIndicator;
    bool isStopping;
    double startTime;

    /// <summary>A request runs, or its end is still shown.</summary>
    public bool LoadingStarted { get; private set; }

    /// <summary>
    /// Ends when the indicator is seen. False at once while a request runs, and when the button was switched off before
    /// that: the caller then sends none.
    /// </summary>
    public async Task<bool> StartLoadingAnimation()
    {
        if (LoadingStarted)
            return false;
        (LoadingStarted, startTime) = (true, Loop.Real.Now);
        var isSeen = false;
        await new Sequence(this)
            .Then(FadeContent(0, SlowFade))
            .With(loadingIndicator.FadeTo(1, SlowFade))
            .On(Loop.Real)
            .OnEnd(() => isSeen = true);
        return isSeen;
    }

    /// <param name="pauseTime">Seconds to wait first.</param>
    /// <returns>False at once where no request runs, or its end is shown already.</returns>
    public async Task<bool> StopLoadingAnimation(
        bool success,
        OnStoppedBehaviour behaviour = OnStoppedBehaviour.Reset,
        float pauseTime = 0
    )
    {
        if (!LoadingStarted || isStopping)
            return false;
        isStopping = true;
        Tween.Stop(this);
        var result = success ? successIndicator : failIndicator;
        var steps = new Sequence(this).Then(pauseTime).Then(loadingIndicator.FadeTo(0, QuickFade));
        if (result == null)
            steps = steps.With(FadeContent(1, QuickFade));
        else
            ShowResult(steps, result, behaviour);
        await steps.On(Loop.Real);
        (LoadingStarted, isStopping) = (false, false);
        return true;
    }

    Graphic Ground => Node.Need<Panel>();

    protected override void Created() => Reset();

    protected override void Disabled() => Reset();

    /// <summary>Each turn of the indicator gathers speed in its first quarter and loses it in its last.</summary>
    protected override void Update()
    {
        if (!LoadingStarted)
            return;
        var quarters = (float)((Loop.Real.Now - startTime) / QuarterTurnTime % 4);
        var whole = (int)quarters;
        var ease =
            whole == 0 ? Ease.InQuad
            : whole == 3 ? Ease.OutQuad
            : Ease.Linear;
        loadingIndicator.Node.Angle = -90 * (whole + ease.At(quarters - whole));
    }

    void ShowResult(Sequence steps, Graphic result, OnStoppedBehaviour behaviour)
    {
        steps.With(FadeContent(0, QuickFade)).With(result.FadeTo(1, QuickFade)).Then(QuickFade);
        if (behaviour != OnStoppedBehaviour.ShowIndicator)
            steps
                .Then(result.FadeTo(0, QuickFade))
                .With(behaviour == OnStoppedBehaviour.Hide ? Ground.FadeTo(0, QuickFade) : FadeContent(1, QuickFade));
    }

    void Reset()
    {
        Tween.Stop(this);
        (LoadingStarted, isStopping) = (false, false);
        (content.Alpha, Ground.Colour) = (1, Colour.White);
        foreach (var indicator in new[] { loadingIndicator, successIndicator, failIndicator })
            indicator?.Colour = indicator.Colour with { A = 0 };
    }

    Tween FadeContent(float alpha, float seconds) =>
        Tween.To(content, () => content.Alpha, a => content.Alpha = a, alpha, seconds);
}

/// <summary>For a request that is made once: its success stays on the button, or takes the button away.</summary>
public sealed class ButtonLoaderAnimator : StateButtonLoaderAnimator
{
    public Task<bool> StopLoadingAnimation(float pauseTime, bool success, bool hideButtonOnSuccess) =>
        StopLoadingAnimation(
            success,
            !success ? OnStoppedBehaviour.Reset
                : hideButtonOnSuccess ? OnStoppedBehaviour.Hide
                : OnStoppedBehaviour.ShowIndicator,
            pauseTime
        );
}
