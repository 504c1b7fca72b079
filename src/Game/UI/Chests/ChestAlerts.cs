using R3;
using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Chests;

/// <summary>Sells the rest of a chest's countdown. It goes by itself when there is none left.</summary>
public sealed class UnlockChestCanvas : WindowCanvas
{
    readonly Label title = null!;
    readonly Image icon = null!;
    readonly Countdown timer = null!;
    readonly PriceButton button = null!;
    readonly UIButton infoButton = null!;
    readonly LazyInject<ChestsManager> chests = new();
    ChestSaveData chest = null!;
    long time;

    public override async Task Init()
    {
        await base.Init();
        chest = router.GetRoutArgData<ChestSaveData>(RoutArgKeys.Alerts.UnlockChestAlert.chest).Needed();
        title.Localize(DI.Need<ChestsConfig>().GetChestData(chest.Tier, chest.TutorialTier).TitleKey);
        icon.Sprite = ChestIcons.Get(chest.Tier);
        button.OnSuccess.Subscribe(_ => OnUnlocked()).AddTo(disp);
        infoButton.OnClick.Subscribe(_ => ShowInfo()).AddTo(disp);
        timer.Run(() => chests.Value.GetRemainingTime(chest));
        ShowPrice();
    }

    protected override void Update()
    {
        if (chests.Value.GetRemainingTime(chest) != time)
            ShowPrice();
        // another alert may lie over it, and would be closed in its place
        if (time < 1 && router.CurrentRout.Value == this)
            GoBack();
    }

    void ShowPrice()
    {
        time = chests.Value.GetRemainingTime(chest);
        button.Init(UiConfig.Current.CurrenciesConfig, chests.Value.Unlocking(chest));
    }

    void OnUnlocked()
    {
        GoBack();
        PaidChest.Welcome(chest);
    }

    void ShowInfo() =>
        router.GoTo(
            RoutKeys.Alerts.chestInfoAlert,
            routArgs: (RoutArgKeys.Alerts.ChestInfoAlert.chestTier, new ChestReward(ChestIcons.Shown(chest.Tier)))
        );
}

/// <summary>
/// Warns before a battle whose chest would find no place, and lets the player make room first: at the least price, unless
/// a chest is open already.
/// </summary>
public sealed class MaxChestsCanvas : WindowCanvas
{
    readonly Label title = null!;
    readonly Label message = null!;
    readonly ChestsContainer chestsContainer = null!;
    readonly UIButton button = null!;

    /// <summary>Says what a battle without a chest is good for.</summary>
    readonly Node reason = null!;

    /// <summary>Names the chest that its button opens.</summary>
    readonly Label offer = null!;
    readonly PriceButton unlockButton = null!;
    readonly LazyInject<ChestsManager> chests = new();
    ChestSaveData? cheapest;
    double price;

    public override async Task Init()
    {
        await base.Init();
        chestsContainer.Init(router, disp);
        button.OnClick.Subscribe(_ => GoOn()).AddTo(disp);
        // another chest may have become the cheapest while the player was asked
        unlockButton
            .OnSuccess.Subscribe(_ =>
                PaidChest.Welcome(chests.Value.State.Chests.First(chest => chest.Status == ChestStatus.Opened))
            )
            .AddTo(disp);
    }

    /// <summary>Who comes back from the arena has had his warning.</summary>
    void GoOn()
    {
        GoBack();
        DI.Need<ArenaManager>().GoToArenaScreen().Forget();
    }

    /// <summary>Also when he has opened one and comes back.</summary>
    public override void OnShow()
    {
        var isFull = !chests.Value.HasFreePlace;
        title.Localize(isFull ? "CHEST_FULL_TITLE" : "CHEST_FREE_TITLE");
        message.Localize(isFull ? "CHEST_FULL" : "CHEST_FREE");
        reason.Active = isFull;
    }

    protected override void Update()
    {
        var shut = chests.Value.State.Chests;
        var next =
            chests.Value.HasFreePlace || shut.Exists(chest => chest.Status == ChestStatus.Opened)
                ? null
                : shut.MinBy(chests.Value.GetRemainingTime);
        offer.Node.Parent.Needed().Active = next != null;
        if (next == null || (next, chests.Value.CalculateUnlockPrice(next)) == (cheapest, price))
            return;
        (cheapest, price) = (next, chests.Value.CalculateUnlockPrice(next));
        var title = DI.Need<ChestsConfig>().GetChestData(next.Tier, next.TutorialTier).TitleKey;
        offer.Localize("CHEST_FULL_OPEN", data: VNGC.Localization.Get(title));
        unlockButton.Init(UiConfig.Current.CurrenciesConfig, chests.Value.Unlocking(next));
    }
}

static class PaidChest
{
    /// <summary>Its countdown is over, for crystals.</summary>
    public static void Welcome(ChestSaveData chest)
    {
        Feedback.Play(SfxKeys.crystal);
        if (DI.Need<ChestsConfig>().OpensWhenPaid)
            DI.Need<Granter>().Open(chest);
    }
}
