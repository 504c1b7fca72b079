/*
 * Lays out one stage for each reward day of the running calendar on a track and keeps them in step
 * with the feature's day count. Started pairs the track's places with the rewards and draws
 * everything once. After that Update redraws when the calendar's day changes, and a stage that
 * raises Taken has all the stages redrawn. DailyLoginFeature holds the state; the panel itself
 * remembers only the day it last drew.
 */
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.DailyLogin.Views;

/// <summary>The running calendar: a little stage for each day, over a line that fills up to today.</summary>
public sealed class DailyLoginPanel : CorePanel
{
    const float FillDelay = .5f;
    const float FillTime = 1;

    readonly TopBar topBar = null!;
    readonly Label description = null!;
    readonly EventTimer timer = null!;
    readonly StageTrack track = null!;
    readonly List<DailyLoginStage> stages = [];
    DailyLoginFeature dailyLogin = null!;
    int shownDay;

    protected override void InjectFinished() => dailyLogin = VNGC.Features.Need<DailyLoginFeature>();

    protected override void Started()
    {
        // OpenDailyLoginPanel lets the panel open only while IsDailyLoginActive holds, and that is
        // false when no configuration is found for the running id.
        var calendar = dailyLogin.CurrentElementConfig.Needed();
        topBar.CloseRequested += () => CloseRequest();
        description.Localize("DAILY_LOGIN_DESCRIPTION", data: $"{calendar.DayTimeDuration}");
        timer.Run(() => dailyLogin.SecondsToEnd);
        track.Fill(calendar.RewardsList.Count);
        // Zip pairs by position, so places and rewards must be in the same order; it ends with the
        // shorter of the two.
        foreach (var (place, rewards) in track.Stages.Zip(calendar.RewardsList))
        {
            var stage = place.Upper.Need<DailyLoginStage>();
            stage.SetData(dailyLogin, rewards.Day, place, isLast: rewards == calendar.RewardsList[^1]);
            stage.Taken += UpdateStages;
            stages.Add(stage);
        }
        UpdateViews();
    }

    protected override void Update()
    {
        // Play time goes on while the panel is open, so a new day can begin on screen.
        if (shownDay != dailyLogin.CurrentDay)
            UpdateViews();
    }

    void UpdateViews()
    {
        shownDay = dailyLogin.CurrentDay;
        UpdateStages();
        // Stages are counted, not days, because CurrentDay grows past the last one: with rewards
        // for days 1 to 7 and today as day 9, reached is 7 and the track scrolls to index 6.
        var reached = stages.Count(stage => stage.Day <= shownDay);
        track.ScrollTo(reached - 1);
        // A fill that is still under way is stopped first, or two tweens would write to Progress
        // at once.
        Tween.Stop(this);
        Tween
            .To(this, () => track.Progress, value => track.Progress = value, reached, FillTime)
            .Delay(FillDelay)
            .On(Loop.Real);
    }

    void UpdateStages() => stages.ForEach(stage => stage.UpdateView());
}

sealed class DailyLoginScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) => tables.Panel<DailyLoginPanel>("ui/calendar/Calendar", ShownFlag.Set);
}

public static class DailyLoginOpenings
{
    /// <summary>Refused while no calendar runs.</summary>
    public static bool OpenDailyLoginPanel(this ICoreScreensSystem screens) =>
        VNGC.Features.DailyLogin() is { IsDailyLoginActive: true } && screens.OpenPanel<DailyLoginPanel>();
}
