using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Chests;

/// <summary>
/// Opens chests before the player's eyes, one after another. It is all show: what was in them is his already, so he may
/// leave at any moment.
/// </summary>
public sealed class ChestRewardsCanvas : UICanvas, IAtOnce
{
    const float RattleTime = .5f;

    /// <summary>From the beginning of the opening until the lid flies up.</summary>
    const float LidTime = .3f;

    /// <summary>In which the last coins reach the purse.</summary>
    const float DropTime = 2;

    /// <summary>Off: a unit that was drawn twice has two cards here.</summary>
    readonly bool gathersCards;

    readonly Label titleText = null!;
    readonly SkeletonView skeleton = null!;
    readonly Emitter burst = null!;

    /// <summary>All that is seen while the chest is shut.</summary>
    readonly Node chestState = null!;
    readonly UIButton openChestButton = null!;
    readonly Node counterContainer = null!;
    readonly Label counter = null!;
    readonly ChestRewardsContainer rewardsContainer = null!;
    readonly ChestPurse purse = null!;

    Queue<ChestTakeResult> chestTakeResults = [];
    List<ChestPrize> prizes = [];

    /// <summary>Whose amounts the player sees here.</summary>
    public IReadOnlyList<CurrencyType> ShownCurrencies => purse.CurrencyTypes;

    public override async Task Init()
    {
        await base.Init();
        chestTakeResults = router.GetRoutArgData<Queue<ChestTakeResult>>(RoutArgKeys.Hub.ChestRewards.chests).Needed();
        purse.Init(chestTakeResults.SelectMany(ChestPrize.In));
        openChestButton.OnClick.Subscribe(_ => OpenChest()).AddTo(disp);
        rewardsContainer.Init(disp);
        rewardsContainer.OnCompleted.Subscribe(_ => Complete()).AddTo(disp);
        ShowNextChest();
    }

    public override void OnShow()
    {
        CanvasGroup.Alpha = 0;
        CanvasGroup.FadeTo(1);
    }

    public override void OnHide()
    {
        // a step back that came late would close the screen below
        Tween.Stop(this);
        Tween.Stop(CanvasGroup);
        rewardsContainer.Clear();
    }

    void ShowNextChest()
    {
        var currentChest = chestTakeResults.Dequeue();
        var inside = ChestPrize.In(currentChest);
        prizes = [.. gathersCards ? ChestPrize.Gather(inside) : inside];
        var chest = DI.Need<ChestsConfig>().GetChestData(currentChest.Tier, 0);
        titleText.Localize(currentChest.TitleKey ?? chest.TitleKey);
        skeleton.Skeleton.Set(ChestIcons.Figure(Node, currentChest.Tier));
        skeleton.Skeleton.Play("idle_1", true);
        skeleton.Auto = Loop.Real;
        counter.Text = $"{prizes.Count}";
        counterContainer.Active = prizes.Count > 0;
        chestState.Active = true;
        rewardsContainer.Clear();
    }

    void OpenChest()
    {
        chestState.Active = false;
        skeleton.Skeleton.Play("shake", true);
        Feedback.Play(SfxKeys.chestRattles);
        new Sequence(this)
            .Then(RattleTime)
            .Then(() => skeleton.Skeleton.Play("open", false))
            .Then(LidTime)
            .Then(() =>
            {
                Feedback.Play(SfxKeys.chestOpens);
                burst.Play();
                rewardsContainer.Deal(prizes, burst.Node.World, chestTakeResults.Count == 0);
            })
            .On(Loop.Real);
    }

    void Complete()
    {
        if (chestTakeResults.Count > 0)
            ShowNextChest();
        else if (rewardsContainer.StartDropItemCurrencies(purse))
            Tween.Later(this, DropTime, GoBack).On(Loop.Real);
        else
            GoBack();
    }
}
