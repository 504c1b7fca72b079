/*
 * Feeds the list with quests and keeps track of the rows that are bound at the moment. BindItem
 * fills a row and adds it, UnbindItem takes it out, and updates in between reach bound rows only.
 * The vertical list here moves its upper edge and the countdown together.
 */
using Vendral.GameCore.UI.Lists;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>A row for each quest. Those that are still open and earn the most keys are marked.</summary>
public sealed class QuestsInfiniteAdapter(IReadOnlyList<IQuest> quests, QuestsFeature questsFeature) : InfiniteAdapter
{
    readonly List<ActiveQuestController> items = [];

    public IReadOnlyList<IQuest> Quests { get; private set; } = quests;

    public void SetQuests(IReadOnlyList<IQuest> list)
    {
        Quests = list;
        // After a list of 5 shrinks to 4, the row at index 4 has no quest to show and is left to
        // the forced update below.
        foreach (var row in items.Where(row => IsValidIndex(row.Index)))
            Show(row, row.Index);
        Controller?.ForceUpdateElements();
    }

    /// <summary>
    /// A quest that is scrolled out has no row here; it gets its present state when it is bound.
    /// </summary>
    public void UpdateQuestView(string questId) => items.Find(row => row.Quest.Id == questId)?.UpdateView();

    public void StartShowAnimation() => items.ForEach(row => row.StartShowAnimation());

    public override bool IsValidIndex(int index) => index >= 0 && index < Quests.Count;

    public override void BindItem(Node item, int index, int type)
    {
        var row = item.Need<ActiveQuestController>();
        row.Inject(questsFeature);
        // Shown before it joins the items, because UpdateQuestView reads the quest of each of
        // them.
        Show(row, index);
        items.Add(row);
    }

    public override void UnbindItem(Node item, int index, int type) => items.Remove(item.Need<ActiveQuestController>());

    void Show(ActiveQuestController row, int index)
    {
        var open = Quests.Where(quest => quest.QuestRewardStatus.RewardNotAchieved());
        // With open quests of 10, 30 and 30 keys the threshold is 30, and both of the latter reach
        // it. With none open it is 0, where Max alone would throw.
        var threshold = open.Select(quest => quest.KeysAmount.Value).DefaultIfEmpty().Max();
        row.SetData(Quests[index], mostValuable: Quests[index].KeysAmount >= threshold, index);
    }
}

/// <summary>A list whose upper edge makes room for a countdown.</summary>
public sealed class QuestsVerticalInfiniteController() : BaseInfiniteController(1)
{
    readonly float time = .4f;
    Tween? animationTween;

    /// <param name="timer">Rides on the edge.</param>
    public void SetTopOffset(float offset, Node timer)
    {
        animationTween?.Stop();
        // The offset counts downwards, so 55 moves the edge to -55. It starts from the present
        // edge, also when a former move was cut short.
        animationTween = Tween.To(this, () => Node.High.Y, MoveEdge, -offset, time).Ease(Ease.OutQuart).On(Loop.Real);

        void MoveEdge(float y) => (Node.High, timer.Place) = (Node.High with { Y = y }, timer.Place with { Y = y });
    }
}
