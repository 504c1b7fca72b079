using Vendral.GameCore;

namespace Vendral.Clans.Kit;

/// <summary>A few words on a switch that was just turned, which leave by themselves.</summary>
public sealed class HintController : Component
{
    /// <summary>It tells of the state that the next click brings.</summary>
    readonly bool inverseHint = true;
    readonly Label hintText = null!;
    readonly Fade hintRoot = null!;
    readonly float animationTime = .3f;
    readonly float delayTime = 2;

    public void ShowHint(bool status, string enabledLocalizationKey, string disabledLocalizationKey)
    {
        hintText.Text = VNGC.Localization.Get(inverseHint ^ status ? enabledLocalizationKey : disabledLocalizationKey);
        Tween.Stop(this);
        (hintRoot.Node.Active, hintRoot.Alpha) = (true, 0);
        FadeTo(1);
        FadeTo(0).Delay(delayTime).OnEnd(() => hintRoot.Node.Active = false);
    }

    Tween FadeTo(float alpha) =>
        Tween
            .To(this, () => hintRoot.Alpha, value => hintRoot.Alpha = value, alpha, animationTime)
            .Ease(Ease.InOutQuad)
            .On(Loop.Real);
}
