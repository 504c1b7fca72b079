/*
 * Draws the laboratory's tab: its icon, a counter badge, and either its title or a countdown.
 * SetCounter and SetTimer remember the value they drew last and return early when it comes again,
 * so a caller may push values on each pass. SwitchState stores what IsSelected reports, then calls
 * Refresh.
 */
using System.Globalization;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Labs;

/// <summary>The laboratory's tab. While a lab learns it counts down in place of its name.</summary>
public sealed class LabSelectTabButton : UIButton, ITutorialTarget
{
    readonly AddressableSpriteView icon = null!;
    readonly Node title = null!;
    readonly Label timerText = null!;
    readonly Node counterContainer = null!;
    readonly Label counterText = null!;
    bool isSelected;
    /// <summary>
    /// Null until the first call, so that a first 0 still differs from it and hides the badge.
    /// </summary>
    int? shownCount;
    long? shownTime;

    protected override bool IsSelected => isSelected;

    public void Init(AddressableSprite iconAsset) => icon.SetSprite(iconAsset);

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => this;

    public void SwitchState(bool isSelected)
    {
        this.isSelected = isSelected;
        Refresh();
    }

    public void SetCounter(int value)
    {
        if (value == shownCount)
            return;
        shownCount = value;
        counterText.Text = value.ToString(CultureInfo.InvariantCulture);
        counterContainer.Active = value > 0;
    }

    /// <param name="seconds">0 when nothing is being learnt.</param>
    public void SetTimer(long seconds)
    {
        if (seconds == shownTime)
            return;
        shownTime = seconds;
        // At 0 the text is empty, and the label gives its place to the title.
        timerText.Text = LabTimes.Remaining(seconds);
        (timerText.Node.Active, title.Active) = (seconds > 0, seconds <= 0);
    }
}
