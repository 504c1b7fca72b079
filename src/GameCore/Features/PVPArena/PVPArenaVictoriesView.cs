/*
 * Shows the way to the next arena chest, either as a countdown or as notches for victories.
 * SetData draws everything and remembers its arguments in redraw; when the countdown ends, redraw
 * runs SetData again, which switches the view to the notches.
 */
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>How far the next chest is: in victories, or in time.</summary>
public sealed class PVPArenaVictoriesView : Component
{
    const string VictoriesKey = "PVP_ARENA_VICTORIES";
    const string TakeKey = "PVP_ARENA_TAKE_REWARD_TO_CONTINUE";
    const string WaitKey = "PVP_ARENA_NEXT_CHEST";

    readonly AddressableSpriteView rewardInfoImage = null!;
    readonly Graphic rewardGlow = null!;
    readonly Label victoriesText = null!;
    readonly NotchProgressView progressView = null!;
    readonly Countdown rewardTimer = null!;
    Action? redraw;

    public void SetData(PVPArenaFeature arena, IPVPArenaLeagueViewConfiguration look)
    {
        redraw = () => SetData(arena, look);
        var secondsLeft = SecondsLeft(arena);
        Node.Active = arena.Configuration.RewardForVictories || secondsLeft > 0;
        rewardInfoImage.SetSprite(look.RewardSprite);
        rewardGlow.Colour = look.MainColor;
        (rewardTimer.Node.Active, progressView.Node.Active) = (secondsLeft > 0, secondsLeft <= 0);
        // Without a configured number of victories the goal counts as 0.
        var (won, needed) = (arena.SeasonState.VictoryCount, arena.Configuration.VictoriesToGetReward ?? 0);
        progressView.UpdateNotches(needed, won);
        // A running wait comes before a reward that can be taken, and only without either is the
        // count shown, such as "2/5".
        victoriesText.Text =
            secondsLeft > 0 ? VNGC.Localization.Get(WaitKey)
            : arena.CanTakeReward ? VNGC.Localization.Get(TakeKey)
            : VNGC.Localization.Get(VictoriesKey, [$"{won}/{needed}"]);
        if (secondsLeft > 0)
            rewardTimer.Run(() => SecondsLeft(arena));
    }

    protected override void Created() => rewardTimer.Ended += () => redraw?.Invoke();

    /// <summary>
    /// Each kind of reward is measured by its own clock. Without a state or reward time the
    /// difference is null and becomes 0; a time already past gives a negative number, which SetData
    /// treats as no wait.
    /// </summary>
    static long SecondsLeft(PVPArenaFeature arena) =>
        arena.Configuration.RewardForVictories
            ? arena.CurrentWinChestTimer - VNGC.Features.Need<ChronometerFeature>().TotalTime
            : arena.ActualState?.RewardTime - TimeModule.ActualTime ?? 0;
}
