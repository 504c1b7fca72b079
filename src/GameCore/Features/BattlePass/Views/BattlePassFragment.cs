using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

public sealed class BattlePassFragmentOptions : FragmentOptions
{
    public required IBattlePassInstance BattlePassInstance { get; init; }
}

/// <summary>The page of one pass. It also winds up a pass that is over: what is left in it is granted at once.</summary>
public sealed class BattlePassFragment : CoreFragment
{
    // how long the player sees what was collected for him
    const float StayAfterSeason = 3.5f;
    const float StayAfterLeaving = 2.5f;

    readonly AddressableSpriteView bgView = null!;
    readonly Node infoBlockPlace = null!;
    readonly StagesSpawnController stages = null!;
    readonly Node links = null!;
    readonly Node linkTemplate = null!;

    /// <summary>What gives a season its own colours.</summary>
    readonly Node[] seasonLook = [];
    float? closesIn;

    public override CoreFragmentKind Kind => CoreFragmentKind.BattlePass;

    IBattlePassInstance Pass => ((BattlePassFragmentOptions)Options).BattlePassInstance;

    /// <summary>A bought pass keeps its rewards until the player takes them himself.</summary>
    bool IsToBeCollected => Pass.GetSecondsToFinalEnd() < 0 && !Pass.Purchased;

    protected override void Started()
    {
        base.Started();
        var isSeason = Pass is SeasonBattlePassInstance;
        foreach (var look in seasonLook)
            look.Active = isSeason;
        bgView.SetSprite(Pass.MainViewConfig?.Background);
        Node.Below<TopBar>().First().Title.Text = VNGC.Localization.Get(Pass.EventNameKey);
        stages.Inject(Pass);
        Pass.SetBattlePassViewed();

        var block = Templates.Build<InfoBlock>(isSeason ? "ui/passes/SeasonBlock" : "ui/passes/Block", infoBlockPlace);
        block.OnCloseFragment += CloseRequest;
        block.OnTakeAllReward += () => CollectAndClose(StayAfterSeason);
        block.Inject(Pass);
        stages.OnFailToTakePaidReward += block.OnTryToTakePaidRewardAnimation;
        foreach (var other in VNGC.Features.BattlePass().Needed().BattlePassInstances.Values)
            if (other != Pass)
                AddLink(other);
    }

    /// <summary>The wait stands still under an alert, and while chests are shown in place of the page.</summary>
    protected override void Update()
    {
        if (closesIn != null && !VNGC.Features.Alerts().IsHasAnyAlert && (closesIn -= Loop.Real.Delta) <= 0)
            CloseRequest();
    }

    protected override bool ProcessBackPress()
    {
        if (closesIn == null && IsToBeCollected)
            CollectAndClose(StayAfterLeaving);
        else
            CloseRequest();
        return true;
    }

    /// <summary>A page that is pulled aside has not asked first.</summary>
    protected override void Hide(Action onHide)
    {
        if (IsToBeCollected)
            TakeAllReward();
        base.Hide(onHide);
    }

    /// <summary>The other page takes the place of this one.</summary>
    void AddLink(IBattlePassInstance other)
    {
        var link = linkTemplate.Copy(links).Need<PassLink>();
        link.Inject(other);
        link.Clicked += () =>
            FragmentsSystem.Show<BattlePassFragment>(new BattlePassFragmentOptions { BattlePassInstance = other });
    }

    void CollectAndClose(float stay) => closesIn = TakeAllReward() ? stay : 0;

    /// <summary>False where nothing was left.</summary>
    bool TakeAllReward()
    {
        var taken = Pass.GetWaitingRewards().FindAll(Pass.TakeReward);
        Pass.Finish();
        taken.ForEach(stages.ShowTaken);
        return taken.Count > 0;
    }
}
