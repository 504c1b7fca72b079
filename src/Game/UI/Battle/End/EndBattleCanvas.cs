using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.End;

/// <summary>
/// Tells how a battle ended. What it earned is in the player's purse already, and after a win an advertisement can add
/// to it.
/// </summary>
public sealed class EndBattleCanvas : UICanvas
{
    const string AdsSource = "gameover_x2";
    const float LevelTime = .4f;

    readonly Node[] winPanel = [];
    readonly Node[] losePanel = [];
    readonly Label cupAmountWin = null!;
    readonly Label cupAmountLose = null!;
    readonly LeagueProgress league = null!;

    /// <summary>Tells of the player's new level.</summary>
    readonly Fade levelTag = null!;
    readonly Label level = null!;
    readonly RewardContainer rewardContainer = null!;

    /// <summary>Away after a rehearsal, which is not for the league, and after a win at the end of the last one.</summary>
    readonly Node cups = null!;

    /// <summary>Says why a win brought no chest.</summary>
    readonly Label note = null!;
    readonly DefeatLesson lesson = null!;
    readonly Finale finale = null!;

    /// <summary>The button that doubles, with what it would bring.</summary>
    readonly Node adsOffer = null!;
    readonly AdsButton adsButton = null!;
    readonly RewardAdsItem adsItem = null!;
    readonly TakeButton takeButton = null!;
    readonly UIButton continueButton = null!;
    readonly TipsAnimationContainer tips = null!;

    /// <summary>A patron's double costs him nothing, so only that is offered to him. Off: the plain reward, too.</summary>
    readonly bool patronsDouble;

    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<ChestsManager> chestsManager = new();
    readonly LazyInject<TutorialManager> tutorialManager = new();
    readonly LazyInject<ISaveManager> saveManager = new();
    readonly LazyInject<BattleState> battleState = new();
    BattleResultInfo rewardInfo = null!;
    bool isWin;

    CurtainCall Call => Node.Need<CurtainCall>();

    bool CanDouble => isWin && rewardInfo is { IsTakeAdsReward: false, AdsCurrencies.Count: > 0 };

    public override async Task Init()
    {
        await base.Init();
        (isWin, var points, var newLevel, var isActOver) = router
            .GetRoutArgData<EndBattleData>(RoutArgKeys.Battle.EndBattle.data)
            .Needed();
        rewardInfo = battleState.Value.BattleInfo.Needed().RewardInfo;
        continueButton.OnClick.Merge(takeButton.OnClick).Subscribe(GoToMain).AddTo(disp);
        SetState(points);
        SetLevel(newLevel);
        SetupRewards();
        finale.Show(battleState.Value, isWin, isActOver);
        OfferAds();
        tutorialManager.Value.StartTrigger(isWin ? TutorialTriggerKey.WinBattle : TutorialTriggerKey.LoseBattle);
        battleManager.Value.InitBattleSpeed();
        battleManager.Value.EnemiesDead();
    }

    public override Task PostInit()
    {
        Call.Play(isWin);
        return Task.CompletedTask;
    }

    public override void OnShow() => router.LockBackPress(true);

    public override void OnHide() => router.LockBackPress(false);

    void SetState(int points)
    {
        Array.ForEach(winPanel, part => part.Active = isWin);
        Array.ForEach(losePanel, part => part.Active = !isWin);
        (takeButton.Node.Active, continueButton.Node.Active) = (isWin, !isWin);
        takeButton.SwitchState(TakeButton.State.NotAdsTake);
        cupAmountWin.Text = $"+{points}";
        cupAmountLose.Text = points > 0 ? $"−{points}" : "0";
        cups.Active = !battleManager.Value.IsRehearsal && (points > 0 || !isWin);
        league.Show(isWin ? points : -points, CurtainCall.EntranceTime);
    }

    void SetLevel(int? reached)
    {
        levelTag.Node.Active = reached != null;
        level.Localize("END_LEVEL", data: $"{reached}");
        levelTag.PopIn(LevelTime, CurtainCall.EntranceTime);
    }

    void SetupRewards()
    {
        if (!isWin)
            lesson.Show(battleState.Value.BattleInfo.Needed());
        var isRehearsal = battleManager.Value.IsRehearsal;
        note.Node.Active = isRehearsal || isWin && rewardInfo.Chests.Count == 0 && !chestsManager.Value.HasFreePlace;
        note.Localize(isRehearsal ? "ACTS_REHEARSAL" : "END_NO_CHEST");
        rewardContainer.Init(UiConfig.Current, rewardInfo, isWin);
        rewardContainer.SetState(RewardContainerState.NotAds, CurtainCall.EntranceTime);
    }

    void OfferAds()
    {
        adsOffer.Active = CanDouble;
        if (!CanDouble)
            return;
        DI.Need<ShoppingManager>().IsPatron.Subscribe(_ => OfferPlainTake()).AddTo(disp);
        adsButton.Init(AdsSource, tips);
        adsButton.OnSuccess.Subscribe(OnGetAdsReward).AddTo(disp);
        var (currency, amount) = rewardInfo.AdsCurrencies.First();
        adsItem.Init(UiConfig.Current.CurrenciesConfig.GetCurrencyView(currency)?.Icon, RewardItem.Write(amount));
        adsItem.SetState(RewardItemParamState.NotAvailable);
    }

    void OfferPlainTake() =>
        takeButton.Node.Active = !(CanDouble && patronsDouble && DI.Need<ShoppingManager>().IsHaveSubscription);

    void OnGetAdsReward()
    {
        if (!CanDouble)
            return;
        rewardInfo.GrantAdsReward();
        adsOffer.Active = false;
        OfferPlainTake();
        takeButton.SwitchState(TakeButton.State.AdsTake);
        rewardContainer.SetState(RewardContainerState.All);
        Call.Cheer();
    }

    void GoToMain()
    {
        saveManager.Value.ForceSave();
        battleManager.Value.EndBattle();
        adsButton.Disable();
        takeButton.SwitchState(TakeButton.State.NotInteractable);
    }
}
