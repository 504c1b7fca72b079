/*
 * Shows one calendar day and lets the player take its reward, free of charge today or for an
 * advertisement if it was missed. SetData binds the stage to its day, then each UpdateView reads
 * the day's state afresh from DailyLoginFeature and passes it to the card, the badge and the
 * curtains. A press goes through Take, which picks the free or the paid way; both end in
 * TryTakeReward, and its Taken event makes the panel redraw the stages. StageDayController is the
 * small badge on the track.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.DailyLogin.Views;

/// <summary>One day of the calendar: its <see cref="StageCard"/> behind a curtain that opens when the day has come.</summary>
public sealed class DailyLoginStage : Component
{
    const float LastWidth = 120;
    const float OpeningDelay = .5f;
    const float OpeningTime = .9f;

    /// <summary>What is left of a curtain's width when it is open.</summary>
    const float Gathered = .3f;

    readonly Node[] curtains = [];
    readonly Node lastLook = null!;
    readonly Node rewardContainer = null!;
    readonly Button adsButton = null!;
    readonly Node adsIcon = null!;
    readonly Node adsProIcon = null!;
    readonly Node loader = null!;
    DailyLoginFeature dailyLogin = null!;
    StageDayController? badge;
    bool isOpen;
    bool isLoadingAds;

    public int Day { get; private set; }

    /// <summary>The gifts of other days may be others now.</summary>
    public event Block? Taken;

    StageCard Card => Node.Need<StageCard>();

    /// <summary>
    /// The order of the cases matters: a taken day stays Taken whatever today is. With CurrentDay 3
    /// and nothing taken, day 4 is Ahead, day 3 Ready and day 2 Missed; once SecondsToEnd reaches
    /// 0, day 2 turns Locked.
    /// </summary>
    StageState State =>
        dailyLogin.CheckRewardTaken(Day) ? StageState.Taken
        : Day > dailyLogin.CurrentDay ? StageState.Ahead
        : Day == dailyLogin.CurrentDay ? StageState.Ready
        : dailyLogin.SecondsToEnd > 0 ? StageState.Missed
        : StageState.Locked;

    /// <summary>
    /// Must run once, before the first UpdateView: it sets the feature and the badge which that
    /// method needs, and a second call would build another badge and subscribe Take twice.
    /// </summary>
    public void SetData(DailyLoginFeature dailyLogin, int day, TrackStage place, bool isLast)
    {
        (this.dailyLogin, Day, Node.Name) = (dailyLogin, day, $"day{day}");
        place.Caption = $"{day}";
        badge = Templates.Build<StageDayController>("ui/calendar/Day", place.Stud);
        lastLook.Active = isLast;
        if (isLast)
            Node.SetSize(0, LastWidth);
        Card.TakeRequested += Take;
    }

    public void UpdateView()
    {
        // Asked for anew at each refresh, since the reward of an untaken day depends on what the
        // game allows now.
        var reward = dailyLogin.RewardOf(Day);
        rewardContainer.Active = reward != null;
        if (reward != null)
            Card.Show(reward.AdditionalInfo.ToJsonString(), State);
        badge.Needed().UpdateView(State);
        ShowAdsState();
        // Only today's curtains move; days that are past or taken are found open. isOpen keeps
        // later refreshes from playing the opening again.
        if (State != StageState.Ahead && !isOpen)
            OpenCurtains(atOnce: State != StageState.Ready);
    }

    void OpenCurtains(bool atOnce)
    {
        isOpen = true;
        foreach (var curtain in curtains)
            if (atOnce)
                curtain.Scale = new(Gathered, 1);
            else
                curtain
                    .Grow(new Vector2(Gathered, 1), OpeningTime)
                    .Delay(OpeningDelay)
                    .Ease(Ease.InOutSine)
                    .On(Loop.Real);
    }

    /// <summary>
    /// Days that are Ahead, Taken or Locked ignore the press.
    /// </summary>
    void Take()
    {
        if (State == StageState.Ready)
            TryTakeReward(forAds: false);
        else if (State == StageState.Missed)
            TakeForAds().Forget();
    }

    void TryTakeReward(bool forAds)
    {
        // TakeReward comes first in the condition on purpose: if the stage went away during the
        // advertisement, the reward is still paid and only the display is skipped.
        if (!dailyLogin.TakeReward(Day, forAds) || Gone)
            return;
        Taken.SafeInvoke();
        Card.Reward.Fly(isPrize: true);
    }

    /// <summary>After a failure the button waits until there is something to watch.</summary>
    async Task TakeForAds()
    {
        // Disabled before the wait, so that the button cannot be used again while the
        // advertisement runs.
        adsButton.Interactable = false;
        // AsyncResult.Of turns the pair of success and failure callbacks of ShowAds into one
        // result that can be awaited.
        if (await AsyncResult.Of(dailyLogin.ShowAds) is { Success: true })
        {
            TryTakeReward(forAds: true);
            return;
        }
        if (Gone)
            return;
        isLoadingAds = true;
        ShowAdsState();
        // Without an ads feature the comparison with true fails, so only a subscription can end
        // the wait.
        await Until(() => dailyLogin.HasSubscription || VNGC.Features.Ads()?.IsRewardedAdsAvailable == true);
        (isLoadingAds, adsButton.Interactable) = (false, true);
        ShowAdsState();
    }

    /// <summary>
    /// Exactly one of the three nodes is shown: the loader while waiting, otherwise the icon that
    /// fits the subscription.
    /// </summary>
    void ShowAdsState()
    {
        loader.Active = isLoadingAds;
        adsIcon.Active = !isLoadingAds && !dailyLogin.HasSubscription;
        adsProIcon.Active = !isLoadingAds && dailyLogin.HasSubscription;
    }
}

/// <summary>Lies on a day's stud and tells what has become of the day. Today's swells once.</summary>
public sealed class StageDayController : Component
{
    readonly Node markObject = null!;
    readonly Node unlockedAdsView = null!;
    bool animationWasShowed;

    public void UpdateView(StageState state)
    {
        (markObject.Active, unlockedAdsView.Active) = (state == StageState.Taken, state == StageState.Missed);
        if (state != StageState.Ready || animationWasShowed)
            return;
        // Remembered for the life of the badge, because UpdateView runs again after every reward
        // taken on the panel.
        animationWasShowed = true;
        Node.Above<TrackStage>().Needed().Swell(1.3f);
    }
}
