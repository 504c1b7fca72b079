using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.GameCore.Features.Rewards;

/// <summary>The view of one reward.</summary>
public class BaseRewardController : Component
{
    readonly Button? questionButton;
    readonly Node? questionMarkGraphics;
    readonly DecorController? decorController;

    public IReward Reward { get; private set; } = null!;
    public RewardPrefabConfig PrefabConfig { get; private set; } = null!;
    public string RewardType => Reward.Type;

    public virtual void SetReward(IReward reward, RewardPrefabConfig config)
    {
        (Reward, PrefabConfig) = (reward, config);
        UpdateView();
    }

    public virtual void UpdateView()
    {
        questionMarkGraphics?.Active = PrefabConfig.EnableQuestionButton;
        questionButton?.Interactable = PrefabConfig.EnableQuestionButton;
        decorController?.SetDecorationsActive(PrefabConfig.EnableDecorations);
    }

    /// <summary>What flies from a place to a counter when the reward is taken; null where nothing does.</summary>
    public virtual DropItemData? GetDropItemData(Vector2 from) => null;

    protected override void Created() => questionButton?.Clicked += ProcessQuestionButtonClick;

    protected virtual void ProcessQuestionButtonClick() { }
}

public class NumericRewardController : BaseRewardController
{
    readonly Label countLabel = null!;

    public IRewardWithAmount NumericReward => (IRewardWithAmount)Reward;

    public override void UpdateView()
    {
        base.UpdateView();
        countLabel.Text = AmountUtils.ToPrettyString(NumericReward.Amount * NumericReward.Multiplier);
    }
}

public class IdRewardController : BaseRewardController
{
    readonly Node[] icons = [];

    public IRewardWithId NumericReward => (IRewardWithId)Reward;

    /// <summary>Views are used again, so the icon of the reward before has to go.</summary>
    public override void UpdateView()
    {
        base.UpdateView();
        foreach (var (id, icon) in icons.Index())
            icon.Active = id == NumericReward.Id;
    }
}

/// <summary>Ornaments that only some views of a reward wear.</summary>
public class DecorController : Component
{
    readonly Node[] decorations = [];

    public virtual void SetDecorationsActive(bool active) =>
        Array.ForEach(decorations, decoration => decoration.Active = active);
}
