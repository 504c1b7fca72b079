/*
 * Draws the button of one period: SwitchState marks it as chosen, and UpdateView counts the
 * waiting rewards and sets the timer. Period must be set before UpdateView, which looks up the
 * quests by it.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.Game.Quests;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Quests;

/// <summary>Names a period, with the time that is left of it and the number of rewards that wait in it.</summary>
public sealed class QuestsTabButton : UIButton
{
    readonly Label titleText = null!;
    readonly Countdown timer = null!;
    readonly Node counterContainer = null!;
    readonly Label counterText = null!;
    bool isSelected;

    public QuestPeriodType Period { get; set; }

    protected override bool IsSelected => isSelected;

    public void SwitchState(bool isSelected)
    {
        this.isSelected = isSelected;
        Refresh();
    }

    public void UpdateView()
    {
        var (quests, time) = (DI.Need<QuestsState>().QuestsInfosByPeriod[Period], DI.Need<ITimeManager>());
        var waiting = quests.Count(q => q.IsAvailableTakeRewards);
        (counterContainer.Active, counterText.Text) = (waiting > 0, $"{waiting}");
        titleText.Localize(Period.GetLocalizeKey());
        // The first started quest speaks for the whole period; without one the end is 0 and the
        // timer is hidden.
        var end = quests.Find(q => q.Task.IsStarted)?.GetEndTime() ?? 0;
        timer.Node.Active = end > 0;
        // The end stays fixed until the next UpdateView, while the time is read at each call: an
        // end of 500 at a TotalTime of 380 leaves 120.
        timer.Run(() => end - time.TotalTime);
    }
}
