using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Offline;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Takings;

/// <summary>Shows the takings and pays them. It closes by itself when the coins have landed.</summary>
public sealed class OfflineCanvas : WindowCanvas
{
    const float FlightTime = 2;

    readonly QuestsCurrencyContainer currencyContainer = null!;
    readonly OfflineRewardContainer rewardContainer = null!;
    readonly Label currentTimeText = null!;
    readonly Label maxTimeText = null!;
    readonly UIButton takeButton = null!;
    readonly AdsButton adsButton = null!;
    readonly Node closeButton = null!;
    readonly TipsAnimationContainer tips = null!;

    /// <summary>A patron's double costs him nothing, so only that is offered to him. Off: the plain reward, too.</summary>
    readonly bool patronsDouble;

    readonly LazyInject<OfflineManager> offline = new();
    long shownTime;

    bool IsPaying
    {
        get => !closeButton.Active;
        set => (closeButton.Active, window.Node.Need<Fade>().Interactable) = (!value, !value);
    }

    public override async Task Init()
    {
        await base.Init();
        IsPaying = false;
        currencyContainer.Init(UiConfig.Current.CurrenciesConfig, DI.Need<MetaCurrencyManager>());
        var (fullAfter, inWords) = (offline.Value.MaxTime, DateUtils.SecondsToTimedMessage(offline.Value.MaxTime));
        maxTimeText.Localize(
            "MAX_OFFLINE_TIME",
            data: [DateUtils.SecondsToHHMMSS(fullAfter), VNGC.Localization.Get(inWords.Key, inWords.ValueCount)]
        );
        adsButton.Init("offline_gold_x2", tips);
        adsButton.OnSuccess.Subscribe(_ => TakeReward(isAds: true)).AddTo(disp);
        DI.Need<ShoppingManager>()
            .IsPatron.Subscribe(isPatron => takeButton.Node.Active = !(isPatron && patronsDouble))
            .AddTo(disp);
        takeButton.OnClick.Subscribe(_ => TakeReward(isAds: false)).AddTo(disp);
        offline.Value.OnCountUpdated.Where(_ => !IsPaying).Subscribe(_ => ShowRewards()).AddTo(disp);
        ShowRewards();
    }

    public override void GoBack()
    {
        if (!IsPaying)
            base.GoBack();
    }

    public override void OnHide() => currencyContainer.Disable();

    protected override void Update()
    {
        if (!IsPaying && offline.Value.GetTime != shownTime)
            UpdateTime();
    }

    protected override void Disabled() => disp.Clear();

    void ShowRewards()
    {
        rewardContainer.Init(offline.Value.Rewards, router);
        UpdateTime();
    }

    void UpdateTime()
    {
        var takings = offline.Value;
        shownTime = takings.GetTime;
        currentTimeText.Text = DateUtils.SecondsToHHMMSS(shownTime);
        currentTimeText.Style = Styles.Text(shownTime == takings.MaxTime ? "clock.stopped" : "clock");
        takeButton.Interactable = adsButton.Button.Interactable = !takings.IsFirstTick;
        var wait = takings.IsFirstTick ? DateUtils.SecondsToHHMMSS(takings.GetTimeFirstTick) : null;
        takeButton.Node.Below<Label>(true).Single().Text = wait ?? VNGC.Localization.Get("TAKE");
        (adsButton.TimerState.Active, adsButton.TimerText) = (wait != null, wait ?? "");
    }

    void TakeReward(bool isAds)
    {
        if (IsPaying || offline.Value.IsFirstTick)
            return;
        IsPaying = true;
        // the cards are shown when this window has gone
        DI.Need<Granter>().OpenedChests.Hold().AddTo(disp);
        rewardContainer.ShowTaken(offline.Value.TakeRewards(isAds), currencyContainer);
        Leave().Forget();
    }

    async Task Leave()
    {
        await Wait.Seconds(FlightTime, Loop.Real);
        await Wait.Until(() => router.CurrentRout.Value == this || !Node.Active);
        if (Node.Active)
            base.GoBack();
    }
}

sealed class TakingsScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        // below the screen that explains a reward
        tables.Window<OfflineCanvas>(RoutKeys.Alerts.offlineAlert, "ui/takings/OfflineAlert", order: 1);
}
