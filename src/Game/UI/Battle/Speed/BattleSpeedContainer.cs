using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Speed;

/// <summary>
/// The button that goes through the battle's speeds. The double one takes a subscription, bought time or a ticket; a
/// player with none of them is led to where it is sold.
/// </summary>
public sealed class BattleSpeedContainer : Component, ITutorialTarget
{
    readonly UIButton button = null!;

    /// <summary>The one is seen at the usual speed, the other above it.</summary>
    readonly Node icon = null!;
    readonly Node x2Text = null!;
    readonly Node timerContainer = null!;
    readonly WordTimerController timer = null!;

    /// <summary>Of the cheapest offer, so that nobody is surprised by a till.</summary>
    readonly Node price = null!;
    readonly Label priceText = null!;

    /// <summary>
    /// Each battle begins at the usual speed, where a click brings back what is paid for, and bought time no longer runs once
    /// the battle is decided. Off: a battle begins at the speed of the last one while that is paid for.
    /// </summary>
    readonly bool beginsSlow;

    readonly LazyInject<GameState> gameState = new();
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<BattleRewardConfig> rewardConfig = new();
    readonly LazyInject<ICommonConditionManager> conditions = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly Subject onAlertOpen = new();
    readonly Subject onAlertClose = new();
    BattleConfig config = null!;
    int speedIndex;
    long shownSeconds = -1;
    Price ticket = null!;

    /// <summary>Of the alert in which the double speed is sold.</summary>
    public Observable<Unit> OnAlertOpen => onAlertOpen;
    public Observable<Unit> OnAlertClose => onAlertClose;

    /// <summary>The player sees the button and has yet to buy what it does.</summary>
    public bool IsForSale => Node.Active && !IsPaidFor;

    /// <summary>On the screen, with what it costs.</summary>
    public Rect Area => Node.WorldRect.Union(price.WorldRect);

    BattleSpeedInfo SpeedInfo => gameState.Value.MetaState.BattleSpeedInfo;
    bool UsesTimer => rewardConfig.Value.UseSpeedX2Timer;
    bool HasTime => UsesTimer && SpeedInfo.Timer > 0;
    bool HasSubscription => gameState.Value.ShopState.HasSubscription;
    bool IsPaidFor => HasTime || HasSubscription;

    /// <summary>Without a timer only the battle itself knows. To slow down costs nothing.</summary>
    bool IsFast => SpeedInfo.IsActive || gameState.Value.BattleState.BattleSpeed.Value > 1;

    /// <summary>For each battle.</summary>
    public void Init(IRouter router, CompositeDisposable disp)
    {
        config = DI.Need<IConfigsProvider>().GetConfig<BattleConfig>().Needed();
        Node.Active = conditions.Value.IsVisibleSpeedButton;
        var shop = new SpeedShop();
        ticket = shop.ForTicket().Price;
        priceText.Text = $"{(UsesTimer ? shop.Pack(0) : shop.ForOneBattle()).Price.Value.Value}";
        gameState.Value.BattleState.BattleSpeed.Subscribe(ShowSpeed).AddTo(disp);
        SpeedInfo.SetSpeedState(!beginsSlow && SpeedInfo.IsActive && IsPaidFor && Node.Active);
        if (SpeedInfo.IsActive)
            ChangeSpeedToNextIndex();
        if (beginsSlow)
            DI.Need<BattleController>().OnResult.Subscribe(_ => SpeedInfo.SetSpeedState(false)).AddTo(disp);
        button.OnClick.Subscribe(() => OnPress(router, disp).Forget()).AddTo(disp);
    }

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => button;

    protected override void Update()
    {
        timerContainer.Active = HasTime && !HasSubscription;
        price.Active = !IsFast && !IsPaidFor && !purchases.Value.CanPay(ticket);
        if ((long)SpeedInfo.Timer != shownSeconds)
            timer.SetTime(shownSeconds = (long)SpeedInfo.Timer);
    }

    /// <summary>What the player gets in the alert is used as soon as he is back.</summary>
    async Task OnPress(IRouter router, CompositeDisposable disp)
    {
        // a second half would slow down again, or pay twice
        if (Input.IsSecondClick || !IsPaidFor && LastPurchase.Current.IsDoubleClick(this))
            return;
        if (!SpeedLesson.IsDue && TryChangeSpeed())
            return;
        router.CloseOverlay();
        onAlertOpen.OnNext();
        var alert = await router.GoToAsync(RoutKeys.Battle.speedAlert);
        alert?.onBack.Take(1).Subscribe(OnAlertLeft).AddTo(disp);
    }

    void OnAlertLeft()
    {
        onAlertClose.OnNext();
        TryChangeSpeed();
    }

    bool TryChangeSpeed()
    {
        if (!IsFast && !IsPaidFor && !purchases.Value.TryBuy(new SpeedShop().ForTicket()))
            return false;
        LastPurchase.Current.Note(this);
        if (UsesTimer)
            SpeedInfo.SetSpeedState(!SpeedInfo.IsActive);
        ChangeSpeedToNextIndex();
        return true;
    }

    void ChangeSpeedToNextIndex()
    {
        speedIndex = (speedIndex + 1) % config.BattleSpeeds.Count;
        battleManager.Value.SetBattleSpeed(speedIndex);
    }

    /// <summary>The battle also slows down by itself, when the bought time is over.</summary>
    void ShowSpeed(float speed)
    {
        if (speed <= 1)
            speedIndex = config.DefaultBattleSpeedIndex;
        (icon.Active, x2Text.Active) = (speed <= 1, speed > 1);
    }
}

static class SpeedLesson
{
    /// <summary>The tutorial has an episode about the double speed, and the player has not finished it.</summary>
    public static bool IsDue =>
        DI.Need<BattleRewardConfig>().X2TutorialBlockId is var id
        && DI.Need<GameState>().TutorialState.Episodes.Any(e => e.Id == id && !e.IsComplete);
}
