using R3;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Quests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Ads;

namespace Vendral.Game.UI.Ads;

/// <summary>All that lies between the click on an <see cref="AdsButton"/> and its reward.</summary>
sealed class AdsBehaviour(AdsButton button, string source)
{
    const float CooldownTime = 1;

    /// <summary>After so long without an advertisement the player gets his reward for nothing.</summary>
    const float WaitAdsTime = 9;

    /// <summary>One that comes later than this is not shown to a player who has nearly waited it out.</summary>
    const float LatestAdsTime = 6.3f;

    enum State
    {
        DisableAds,
        ReadyAds,
        WaitAds,
        FreeReward,
        PostAds,

        /// <summary>A subscriber has nothing to watch.</summary>
        SubReward,
    }

    readonly AdsFeature? ads = VNGC.Features.Ads();
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly ViewAdsEventModule eventModule = new();
    readonly Subject onSuccess = new();
    readonly Subject onSkip = new();
    readonly Subject onClick = new();
    readonly Subject<string> onFail = new();
    State state;
    float timeInState;
    bool isShowing;

    /// <summary>The wait began with a network; pulling the plug earns nothing.</summary>
    bool mayWaitOut;

    public Observable<Unit> OnSuccess => onSuccess;
    public Observable<Unit> OnSkip => onSkip;
    public Observable<Unit> OnClick => onClick;
    public Observable<string> OnFail => onFail;

    bool IsAvailable => ads is { IsRewardedAdsAvailable: true };

    public void Activate()
    {
        if (DI.Need<ShoppingManager>().IsHaveSubscription)
            SwitchState(State.SubReward);
        else
            SwitchState(IsAvailable ? State.ReadyAds : State.WaitAds);
        if (state != State.WaitAds)
            return;
        Note("Ads StartWait");
        analytics.Value.ReportAdsNotReady(source);
        onFail.OnNext("ads not ready");
    }

    public void Disable() => SwitchState(State.DisableAds);

    /// <summary>The player may buy the subscription right beside the button.</summary>
    public void Refresh()
    {
        if (state is not (State.DisableAds or State.PostAds))
            Activate();
    }

    public void ClickButton()
    {
        switch (state)
        {
            case State.DisableAds:
                Activate();
                break;
            case State.ReadyAds:
                SwitchState(State.PostAds);
                TryShowAds();
                break;
            case State.FreeReward:
                SwitchState(State.PostAds);
                analytics.Value.ReportAdsFree(source);
                Success();
                break;
            case State.SubReward:
                SwitchState(State.PostAds);
                Success();
                break;
            // he has his reward already
            case State.PostAds when Input.IsSecondClick:
                break;
            default:
                button.ShowTips();
                break;
        }
    }

    public void Tick(float delta)
    {
        // while one is watched no other is loaded: the wait for that must not earn a reward for nothing
        if (isShowing)
            return;
        timeInState += delta;
        if (state == State.PostAds && timeInState >= CooldownTime)
            Activate();
        else if (state == State.WaitAds && IsAvailable && (!mayWaitOut || timeInState < LatestAdsTime))
            SwitchState(State.ReadyAds);
        else if (state == State.WaitAds && mayWaitOut && timeInState >= WaitAdsTime)
            SwitchState(Network.IsReachable ? State.FreeReward : State.WaitAds);
    }

    void TryShowAds()
    {
        Note($"TryShowAds available{IsAvailable}");
        if (!IsAvailable)
            return;
        isShowing = true;
        ads.Needed()
            .ShowRewarded(
                onPlatformSelected: null,
                onSuccess: _ => Ended("Ads Success", Success),
                onSkip: () => Ended("Ads Skip", onSkip.OnNext),
                onClick: () => Tell("Ads Click", onClick.OnNext),
                onFail: (_, message) => Ended("Ads Fail", () => onFail.OnNext(message ?? "")),
                source
            );

        void Ended(string how, Action tell)
        {
            isShowing = false;
            Tell(how, tell);
        }

        void Tell(string what, Action tell)
        {
            Note(what);
            tell();
        }
    }

    void Note(string what) => DebugUtils.LogMsg(this, what);

    void Success()
    {
        onSuccess.OnNext();
        eventModule.OnEvent();
    }

    void SwitchState(State next)
    {
        Note($"SwitchState {state} TO {next}");
        (state, timeInState) = (next, 0);
        mayWaitOut = next == State.WaitAds && Network.IsReachable;
        // switched off, it keeps its face: else a patron would read for a moment that he has to watch something
        if (next != State.DisableAds)
            button.Show(isLoading: next is State.WaitAds or State.PostAds, isSubscriber: next == State.SubReward);
    }
}
