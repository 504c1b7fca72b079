/*
 * Fills the window in Init, first the wallets and then exactly one way to get the speed: the gift,
 * the packs of time or the offers for one battle. Each way is turned into one stream, whose first
 * value calls GoBack. The lesson, the time left and UseSpeedX2Timer decide which it is.
 */
using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle.Speed;

/// <summary>
/// Sells the double speed, as packs of time or for the rest of one battle, as the balance says. The battle stands still
/// meanwhile.
/// </summary>
public sealed class SpeedAlertCanvas : WindowCanvas
{
    readonly CurrencyContainer currencyContainer = null!;
    readonly SpeedButtonsContainer speedButtonsContainer = null!;
    readonly TimerSpeedButtonContainer timerSpeedButtonsContainer = null!;
    readonly WordTimerController timerController = null!;

    /// <summary>The tutorial's gift of the smallest pack, in place of all offers.</summary>
    readonly UIButton freeSpeedButton = null!;
    readonly TipsAnimationContainer tips = null!;

    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattleRewardConfig> rewardConfig = new();
    readonly LazyInject<GameState> gameState = new();

    /// <summary>Iron only in a battle.</summary>
    static readonly CurrencyType[] shown = [CurrencyType.Battle, CurrencyType.Soft, CurrencyType.Hard];

    BattleSpeedInfo SpeedInfo => gameState.Value.MetaState.BattleSpeedInfo;

    public override async Task Init()
    {
        await base.Init();
        var views = UiConfig.Current.CurrenciesConfig;
        ShowWallets(views);
        ShowOffers(views, rewardConfig.Value);
    }

    void ShowWallets(CurrenciesViewConfig views)
    {
        var meta = DI.Need<MetaCurrencyManager>();
        BaseCurrencyManager[] wallets = battleManager.Value.IsBattle
            ? [DI.Need<BattleCurrencyManager>(), meta]
            : [meta];
        currencyContainer.Init(views, wallets);
        // Keeps the order of the shown types and drops those that no wallet in the list has.
        currencyContainer.SetCurrenciesTypes([.. shown.Where(type => Array.Exists(wallets, w => w.HasCurrency(type)))]);
    }

    void ShowOffers(CurrenciesViewConfig views, BattleRewardConfig config)
    {
        // Both conditions are needed: with time left, the usual offers appear even while the
        // lesson is due.
        var isGift = freeSpeedButton.Node.Active = SpeedLesson.IsDue && SpeedInfo.Timer <= 0;
        speedButtonsContainer.Node.Active = !isGift && !config.UseSpeedX2Timer;
        timerSpeedButtonsContainer.Node.Active = !isGift && config.UseSpeedX2Timer;
        timerController.Node.Active = config.UseSpeedX2Timer && SpeedInfo.Timer > 0;
        timerController.SetTime(SpeedInfo.Timer);
        var shop = new SpeedShop();
        // Only the chosen container is initialised. For the gift, Do hands over pack 0 before the
        // value travels on to GoBack.
        var bought =
            isGift ? freeSpeedButton.OnClick.Do(_ => shop.Give(0))
            : config.UseSpeedX2Timer ? timerSpeedButtonsContainer.Init(views, shop, tips)
            : speedButtonsContainer.Init(views, shop, tips);
        // Take ends the subscription after one value, so a further click on the gift button cannot
        // give the pack again.
        bought.Take(1).Subscribe(GoBack).AddTo(disp);
    }
}
