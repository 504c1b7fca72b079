using Vendral.GameCore.UI;

namespace Vendral.Clans.Kit;

/// <summary>A line of a list that unfolds to the height of its content.</summary>
public class RollableItem : Component
{
    const float RollTime = .3f;
    const float UnfoldFadeTime = .1f;

    readonly Button? rolldownButton;
    readonly Fade rolldownFade = null!;
    readonly Button? rollupButton;
    readonly Group content = null!;

    /// <summary>While it is folded.</summary>
    readonly float unrolledHeight;

    /// <summary>Of the fading part while unfolded; folded, it has the rest to 1.</summary>
    readonly float rollDownAlpha;

    /// <summary>The button that folds it is seen only while it is unfolded.</summary>
    readonly bool switchButton;

    public bool IsRolledUp { get; private set; } = true;

    Sizing Sizing => Node.Get<Sizing>() ?? Node.Add<Sizing>();

    /// <param name="force">Moves also where it is that way already.</param>
    public void SetRollup(bool isRollup, bool force = false)
    {
        if (isRollup == IsRolledUp && !force)
            return;
        IsRolledUp = isRollup;
        if (isRollup)
            RollUp();
        else
            RollDown();
    }

    protected virtual void RollDown()
    {
        CancelTweenAnimations();
        rolldownFade.FadeTo(rollDownAlpha, UnfoldFadeTime).OnEnd(() => ShowButtons(isFolded: false));
        RollTo(content.Needs(1).Preferred);
    }

    protected virtual void RollUp()
    {
        CancelTweenAnimations();
        ShowButtons(isFolded: true);
        rolldownFade.FadeTo(1 - rollDownAlpha, RollTime).Delay(RollTime / 2).Ease(Ease.OutQuad);
        RollTo(unrolledHeight);
    }

    protected virtual void CancelTweenAnimations()
    {
        Tween.Stop(Sizing);
        Tween.Stop(rolldownFade);
    }

    protected override void Created()
    {
        rolldownButton?.Clicked += () => SetRollup(false, force: true);
        rollupButton?.Clicked += () => SetRollup(true, force: true);
    }

    protected override void Disabled() => CancelTweenAnimations();

    void ShowButtons(bool isFolded)
    {
        rolldownButton?.Node.Active = isFolded;
        if (switchButton)
            rollupButton?.Node.Active = !isFolded;
    }

    void RollTo(float height)
    {
        var sizing = Sizing;
        Tween
            .To(sizing, () => sizing.Min, min => sizing.Min = min, new Vector2(Node.Size.X, height), RollTime)
            .Ease(Ease.OutQuad)
            .On(Loop.Real);
    }
}
