/*
 * Runs the mine's page, from showing its rate and filling to paying the gold out. Init takes the
 * view model from the route's arguments and ties its subscriptions to disp, which Disabled clears.
 * The gold goes from CurrentSoft through Show to the bar, the cart and the buttons. A plain tap
 * and a successful advertisement both end in Take, which asks the manager for the reward and hands
 * the sum to the currency bar.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Mine;

/// <summary>The page on which the player empties the mine, for twice as much after an advertisement.</summary>
public sealed class MiningCanvas : UICanvas
{
    readonly BattleHubTopContainer topContainer = null!;
    readonly MineScene scene = null!;
    readonly GoldProgressContainer progress = null!;
    readonly Label descText = null!;
    readonly UIButton takeButton = null!;
    readonly AdsButton adsButton = null!;
    readonly TipsAnimationContainer tips = null!;
    readonly LazyInject<MetaCurrencyManager> wallet = new();
    readonly LazyInject<IMineManager> manager = new();

    public override bool InitOnReturn => true;

    public override async Task Init()
    {
        await base.Init();
        Feedback.Play(SfxKeys.toMine);
        // MiningBuildContainer makes this view model and disposes of it, so the page only
        // subscribes to it.
        var mine = router.GetRoutArgData<MineContainerViewModel>(RoutArgKeys.Hub.Mining.viewModel).Needed();
        topContainer.Init(disp, wallet.Value, UiConfig.Current.CurrenciesConfig, router);
        // a bonus may run out while the page is open
        DI.Need<ITimeManager>()
            .OnTick.Select(_ => manager.Value.Bonus)
            .Prepend(manager.Value.Bonus)
            .DistinctUntilChanged()
            .Subscribe(bonus => ShowRate(mine.SoftPerHour, bonus))
            .AddTo(disp);
        scene.Init();
        adsButton.Init("offline_gold_x2", tips);
        adsButton.OnSuccess.Subscribe(_ => Take(isAds: true)).AddTo(disp);
        // a patron gets the double without watching anything
        DI.Need<ShoppingManager>().IsPatron.Subscribe(isPatron => takeButton.Node.Active = !isPatron).AddTo(disp);
        takeButton.OnClick.Subscribe(_ => Take(isAds: false)).AddTo(disp);
        mine.CurrentSoft.Subscribe(gold => Show(gold, mine.CurrentSoftCapacity)).AddTo(disp);
    }

    public override void OnHide()
    {
        adsButton.Disable();
        topContainer.Disable();
    }

    protected override void Disabled() => disp.Clear();

    /// <summary>
    /// The bonus is a fraction: .5 is written from 50. The hourly rate is fixed in the view model,
    /// so a change of bonus alters only the key and the second value.
    /// </summary>
    void ShowRate(double perHour, float bonus) =>
        descText.Localize(
            bonus > 0 ? "MINE_RATE_WITH_BONUS" : "MINE_RATE",
            data:
            [
                AmountUtils.ToPrettyString(Math.Round(perHour)),
                AmountUtils.ToPercentString(AmountUtils.ToPlainString(bonus * 100)),
            ]
        );

    void Show(double gold, double capacity)
    {
        progress.SetValueProgress(gold, capacity);
        // 250 of 1000 gives .25. From 1 on the miner sleeps.
        scene.Share = (float)(gold / capacity);
        // Less than one whole coin cannot be taken: .9 turns both buttons off, 1 turns them on.
        takeButton.Interactable = adsButton.Button.Interactable = gold >= 1;
    }

    void Take(bool isAds)
    {
        // Read before TakeReward, so that it cannot include the gold being taken.
        var before = wallet.Value.GetCurrency(CurrencyType.Soft);
        // Until the cart is back the scene stops sizing the heap by Share, so a sudden fall of the
        // gold does not spoil the tipping.
        scene.Unload();
        var taken = manager.Value.TakeReward(isAds);
        var bar = topContainer.Bar<MineCurrencyContainer>();
        bar.SpawnPoint = scene.Spill;
        bar.UpdateCurrency(CurrencyType.Soft, taken, before, isAds);
    }
}

/// <summary>
/// The key must be the one that MiningBuildContainer goes to, or its button would not lead to this
/// page.
/// </summary>
sealed class MineScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) => tables.Page<MiningCanvas>(RoutKeys.Hub.mining, "ui/mine/Mining");
}
