/*
 * Shows the chosen block and keeps it in step with the feature's events. Inject comes first, then
 * SetData for each block that is chosen; it makes a new adapter, which the list takes over one
 * frame later. Progress and takes redraw single rows, while the order of the rows changes only
 * through SetData or ReinitializeAdapter. Events may come before the first SetData, so their
 * handlers allow for a block and an adapter that are still null.
 */
using R3;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>One block: its countdown above, its quests, and its chest below.</summary>
public sealed class QuestTabListController : Component
{
    readonly QuestBlockTimerController timerController = null!;
    readonly QuestBlockChestController chestController = null!;
    readonly QuestsVerticalInfiniteController verticalInfiniteController = null!;

    /// <summary>Stands in place of a list without quests.</summary>
    readonly Node emptyNote = null!;
    readonly float defaultTopOffset = 15;
    QuestsFeature quests = null!;
    IQuestBlock? block;
    QuestsInfiniteAdapter? adapter;

    IQuestBlock Block => block.Needed();

    public void Inject(QuestsFeature quests)
    {
        this.quests = quests;
        Own(quests.OnQuestRewardTaken.Subscribe(OnQuestRewardTaken));
        Own(quests.OnQuestProgressChanged.Subscribe(UpdateQuest));
        Own(quests.OnChestRewardTaken.Subscribe(OnBlockRewardTaken));
        timerController.ResetRequested += OnResetBlockRequested;
        chestController.Inject(quests);
    }

    public void SetData(IQuestBlock block, bool startShowAnimation)
    {
        // Set before the adapter is made, because SortedQuests reads it.
        this.block = block;
        adapter = new(SortedQuests(), quests);
        emptyNote.Active = adapter.Quests.Count == 0;
        // Not awaited: the countdown and the chest are updated at once, the rows follow in the
        // next frame.
        PostInitiate(adapter, startShowAnimation).Forget();
        UpdateView(ignoreAnimation: false, blockRewardTaken: false);
    }

    public void ToTop() => verticalInfiniteController.ToIndex(0);

    /// <summary>Sorts anew, but leaves a quest that was just taken where the player saw it, also one that has left its block.</summary>
    public void ReinitializeAdapter()
    {
        var rows = adapter.Needed();
        var list = SortedQuests();
        // With rows A, B, C and B just taken, sorting gives A, C, B; B is removed and put back at
        // 1, so the rows stay A, B, C. For a quest that has left the block the removal does
        // nothing, and the insertion brings it back.
        var taken = rows.Quests.Index().Where(row => row.Item.QuestRewardStatus.RewardTaken()).ToList();
        taken.ForEach(row => list.Remove(row.Item));
        // Goes by rising index, so an earlier insertion does not shift a later one off its place.
        // The minimum keeps the index within a list that has become shorter.
        taken.ForEach(row => list.Insert(Math.Min(row.Index, list.Count), row.Item));
        rows.SetQuests(list);
    }

    public void UpdateView(bool ignoreAnimation, bool blockRewardTaken)
    {
        var isTimed = Block is IQuestTimeBlock;
        timerController.Node.Active = isTimed;
        // The timer casts the block to IQuestTimeBlock, so it may be called only for such a one.
        if (isTimed)
            timerController.SetData(quests, Block);
        UpdateChest(ignoreAnimation, blockRewardTaken);
        var timer = timerController.Node;
        // A timer 40 high gives 15 + 40 = 55; without one the offset is 15.
        verticalInfiniteController.SetTopOffset(defaultTopOffset + (isTimed ? timer.Size.Y : 0), timer);
    }

    public void UpdateQuest(string questId)
    {
        adapter?.UpdateQuestView(questId);
        UpdateChest(ignoreAnimation: false, blockRewardTaken: false);
    }

    public void UpdateChest(bool ignoreAnimation, bool blockRewardTaken)
    {
        chestController.Node.Active = block?.QuestBlockChest != null;
        if (block?.QuestBlockChest is { } chest)
            chestController.SetData(chest, block.Id, ignoreAnimation, blockRewardTaken);
        else
            chestController.ForceHide();
    }

    /// <summary>The nearest to its end comes first, and of equals the one with more keys; taken ones sink.</summary>
    List<IQuest> SortedQuests() =>
        [
            .. Block
                .ActiveQuests.Where(quest => !quest.QuestRewardStatus.RewardTaken())
                .OrderByDescending(q => quests.IsQuestCompleted(q.Id) ? double.MaxValue : q.ProgressShare)
                .ThenByDescending(quest => quest.KeysAmount.Value),
            .. Block.ActiveQuests.Where(quest => quest.QuestRewardStatus.RewardTaken()),
        ];

    /// <summary>The list has to be laid out before it can tell how many rows it needs.</summary>
    async Task PostInitiate(QuestsInfiniteAdapter rows, bool startShowAnimation)
    {
        await NextFrame();
        // Another SetData during the wait has put a newer adapter in place. The older call ends
        // here, so it cannot lay its rows over those of the newer block.
        if (rows != adapter)
            return;
        verticalInfiniteController.Adapter = rows;
        if (startShowAnimation)
            rows.StartShowAnimation();
    }

    void OnQuestRewardTaken(QuestRewardTakeData data)
    {
        if (block == null)
            return;
        // A quest without a bound row is passed over.
        adapter?.UpdateQuestView(data.QuestId);
        if (block.QuestBlockChest != null)
            chestController.StartShowAnimation();
        UpdateView(ignoreAnimation: true, blockRewardTaken: false);
    }

    void OnBlockRewardTaken(string blockId)
    {
        // The chest of a block that is not shown needs no redraw; its state is read when its tab
        // is chosen.
        if (blockId == block?.Id)
            UpdateChest(ignoreAnimation: true, blockRewardTaken: true);
    }

    void OnResetBlockRequested()
    {
        // Asked again at the click, since the buttons show what was true at the last update.
        if (Block.CanUserReset)
            quests.ShowResetQuestsAlert(Block);
    }
}
