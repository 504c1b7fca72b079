/*
 * Draws one quest's row and answers its button. Inject comes first, since it hands over the
 * feature and builds the chest picture that UpdateView needs; SetData then binds a quest and draws
 * it. UpdateView works from the quest's current status, so it has to run again after progress or a
 * taking. A click on an open quest leads the player away and closes the page, while a finished one
 * is taken through QuestsFeature and animated on success.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>The row of one quest. Its button leads to where the quest is done, and then takes the reward.</summary>
public sealed class ActiveQuestController : Component
{
    const float StampHeight = 2.8f;
    const float SlamTime = .14f;

    readonly Node takeBg = null!;
    readonly Node fadeObject = null!;
    readonly Node valuableObject = null!;
    readonly Node chestRoot = null!;
    readonly Label headerLabel = null!;
    readonly Node progressContainer = null!;
    readonly Label progressLabel = null!;
    readonly Panel defaultSliderFill = null!;
    readonly Panel canTakeSliderFill = null!;
    readonly Button actionButton = null!;
    readonly Panel goToButtonGraphics = null!;
    readonly Panel takeButtonGraphics = null!;
    readonly Node takenLabel = null!;
    readonly QuestCounterController rewardsCounterController = null!;
    readonly QuestKeysCounterController keysCounterController = null!;
    readonly QuestValuableGraphicsColorController decorColorController = null!;
    BaseQuestChestController? chestPicture;
    QuestsFeature quests = null!;
    /// <summary>
    /// Set by SetData and cleared by UpdateView once the quest is done or earns no keys; it then
    /// stays false until the next SetData.
    /// </summary>
    bool mostValuable;

    public int Index { get; private set; }
    public IQuest Quest { get; private set; } = null!;

    ActiveQuestRewardsController RewardsController => Node.Need<ActiveQuestRewardsController>();

    public void Inject(QuestsFeature quests)
    {
        this.quests = quests;
        RewardsController.Inject(quests);
        keysCounterController.SetImage(quests.ViewConfig.KeyImage);
        // Built once; a repeated Inject keeps the picture that is already there.
        chestPicture ??= Templates.Build<BaseQuestChestController>(quests.ViewConfig.QuestChestPrefab, chestRoot);
    }

    public void SetData(IQuest quest, bool mostValuable, int index)
    {
        // A row handed to another quest must not go on with the animations of the former one; for
        // the same quest they are not stopped here.
        if (quest != Quest)
            RewardsController.StopAnimations();
        (Quest, this.mostValuable, Index, Node.Name) = (quest, mostValuable, index, quest.Id);
        RewardsController.SetData(quest);
        UpdateView();
    }

    public void UpdateView()
    {
        var status = Quest.QuestRewardStatus;
        var (isOpen, canTake, isTaken) = (status.RewardNotAchieved(), status.CanTakeReward(), status.RewardTaken());
        // where quests earn no keys, none is worth more than another
        mostValuable &= isOpen && Quest.KeysAmount > 0;

        takeBg.Active = canTake;
        fadeObject.Active = takenLabel.Active = isTaken;
        valuableObject.Active = mostValuable;
        decorColorController.SetState(status, mostValuable);
        chestPicture.Needed().SetData(Quest.ChestType, locked: isTaken);
        rewardsCounterController.SetCount(Quest.Rewards.Rewards.Count);
        rewardsCounterController.SetRootActive(!isTaken);
        headerLabel.Text = quests.GetQuestLocalization(Quest);
        headerLabel.Node.Need<QuestsGraphicsColorController>().SetState(status);

        progressContainer.Active = !canTake && Quest.CanShowProgress;
        // Progress grows past its maximum, so 15 of 10 gives a share of 1.5 and is drawn as 1.
        // Both fills get the share, and the next two lines show one of them at most, neither at a
        // share of 0.
        defaultSliderFill.Share = canTakeSliderFill.Share = (float)Math.Min(1, Quest.ProgressShare);
        defaultSliderFill.Node.Active = Quest.ProgressShare > 0 && isOpen;
        canTakeSliderFill.Node.Active = Quest.ProgressShare > 0 && !isOpen;
        // Capped like the fill, so 15 of 10 is written as 10 of 10.
        var done = AmountUtils.ToPrettyString(Math.Min(Quest.ProgressValue, Quest.MaxProgressValue));
        progressLabel.Text = $"{done}/{AmountUtils.ToPrettyString(Quest.MaxProgressValue)}";

        keysCounterController.SetRootActive(Quest.KeysAmount > 0);
        keysCounterController.SetCount(Quest.KeysAmount);
        keysCounterController.SetState(status, mostValuable);

        // A taken quest has no button, and an open one has it only where the quest does not
        // disable it.
        actionButton.Node.Active = canTake || isOpen && !Quest.DisableGotoButton;
        (takeButtonGraphics.Node.Active, goToButtonGraphics.Node.Active) = (canTake, isOpen);
        actionButton.Target = canTake ? takeButtonGraphics : goToButtonGraphics;
        actionButton.Refresh(instant: true);
    }

    public void StartShowAnimation()
    {
        if (Quest.QuestRewardStatus.RewardNotAchieved())
            RewardsController.StartShowAnimation();
        else
            RewardsController.StopAnimations();
    }

    protected override void Created() => actionButton.Clicked += OnActionRequested;

    void OnActionRequested()
    {
        if (Quest.QuestRewardStatus.RewardNotAchieved())
        {
            quests.GoToRequest(Quest);
            Node.Above<Fragment>().Needed().CloseAllRequest();
        }
        else if (quests.TakeReward(Quest))
        {
            // Reached only when TakeReward has paid out; a refusal starts no animation.
            RewardsController.Fly(from: chestRoot);
            Stamp();
        }
    }

    void Stamp()
    {
        // The label starts at 2.8 times its size and drops to 1 within SlamTime; only then is the
        // whole row punched, for twice as long.
        takenLabel.Scale = new(StampHeight);
        new Sequence(this)
            .Then(takenLabel.Grow(1, SlamTime).Ease(Ease.InQuad))
            .Then(Node.Punch(1.2f, 2 * SlamTime))
            .On(Loop.Real);
    }
}
