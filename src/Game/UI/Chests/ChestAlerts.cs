using R3;
using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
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

    /// <summary>Who pays to have it open now need not tap it once more.</summary>
    void OnUnlocked()
    {
        Feedback.Play(SfxKeys.crystal);
        GoBack();
        DI.Need<Granter>().Open(chest);
    }

    void ShowInfo() =>
        router.GoTo(
            RoutKeys.Alerts.chestInfoAlert,
            routArgs: (RoutArgKeys.Alerts.ChestInfoAlert.chestTier, new ChestReward(ChestIcons.Shown(chest.Tier)))
        );
}

/// <summary>Warns before a battle whose chest would find no place, and lets the player make room first.</summary>
public sealed class MaxChestsCanvas : WindowCanvas
{
    readonly Label message = null!;
    readonly ChestsContainer chestsContainer = null!;
    readonly UIButton button = null!;

    public override async Task Init()
    {
        await base.Init();
        chestsContainer.Init(router, disp);
        button.OnClick.Subscribe(_ => DI.Need<ArenaManager>().GoToArenaScreen().Forget()).AddTo(disp);
    }

    public override void OnShow() =>
        message.Localize(DI.Need<ChestsManager>().HasFreePlace ? "CHEST_FULL_NO_MORE" : "CHEST_FULL");
}
