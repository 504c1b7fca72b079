/*
 * Shows a block's chest with its keys and takes its reward at a click. Inject must precede
 * SetData, which builds the picture once from the feature's view config, picks the panel's
 * movement and then draws. UpdateView alone reads the chest again without moving the panel.
 * QuestsFeature decides whether the reward may be taken, and the rewards fly only when it agrees.
 */
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>The chest of a block, on a panel that comes up when there is something to see.</summary>
public sealed class QuestBlockChestController : Component
{
    readonly Node chestRoot = null!;
    readonly Label counterLabel = null!;
    readonly Node progressContainer = null!;
    readonly Panel progressSlider = null!;
    readonly Label progressLabel = null!;
    readonly AddressableSpriteView keyIconView = null!;
    readonly Node takeContainer = null!;
    readonly Button takeButton = null!;
    readonly Node lockedButtonObject = null!;
    BaseQuestsBlockChestController? chestPicture;
    QuestsFeature quests = null!;
    IQuestBlockChest? chest;
    string blockId = "";

    QuestBlockRewardsController RewardsController => Node.Need<QuestBlockRewardsController>();
    QuestsArrowViewController Arrow => Node.Need<QuestsArrowViewController>();

    public void Inject(QuestsFeature quests)
    {
        this.quests = quests;
        keyIconView.SetSprite(quests.ViewConfig.KeyImage);
        RewardsController.Inject(quests);
    }

    public void SetData(IQuestBlockChest chest, string blockId, bool ignoreAnimation, bool blockRewardTaken)
    {
        (this.chest, this.blockId) = (chest, blockId);
        chestPicture ??= Templates.Build<BaseQuestsBlockChestController>(quests.ViewConfig.BlockChestPrefab, chestRoot);
        // With animation, the panel shows or hides by whether the chest is achieved. Without it,
        // only a taken block reward starts a delayed hide; otherwise no movement is started.
        if (!ignoreAnimation && chest.RewardAchieved)
            Arrow.StartShowAnimation(chest);
        else if (!ignoreAnimation)
            Arrow.StartHideAnimation();
        else if (blockRewardTaken)
            Arrow.StartHideAnimationWithDelay(chest);
        chestPicture.SetData(chest.Type, locked: chest.RewardTaken);
        RewardsController.SetData(chest);
        UpdateView();
    }

    public void UpdateView()
    {
        var shown = chest.Needed();
        int stored = shown.StoredKeysCount;
        int needed = shown.KeysAmountToComplete;
        // Exactly one of these three is active: taken comes first, and otherwise the keys decide
        // between progress and taking.
        lockedButtonObject.Active = shown.RewardTaken;
        progressContainer.Active = shown is { RewardAchieved: false, RewardTaken: false };
        takeContainer.Active = shown is { RewardAchieved: true, RewardTaken: false };
        counterLabel.Text = $"{shown.Rewards.Rewards.Count}";
        progressSlider.Node.Active = stored > 0;
        // 3 keys of 10 give .3; without the cast the integer division would give 0. With 0 needed
        // and 0 stored the chest counts as achieved, so the division is not reached.
        progressSlider.Share = shown.RewardAchieved ? 1 : (float)stored / needed;
        progressLabel.Text = $"{stored}/{needed}";
    }

    public void StartShowAnimation() => Arrow.StartShowAnimation(chest.Needed());

    public void ForceHide() => Arrow.ResetAnimation();

    protected override void Created() => takeButton.Clicked += OnTakeRequested;

    void OnTakeRequested()
    {
        if (quests.TakeChestReward(chest, blockId))
            RewardsController.Fly(from: chestRoot);
    }
}
