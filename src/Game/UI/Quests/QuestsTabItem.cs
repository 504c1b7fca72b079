/*
 * Lists the active quests of one period in a scroller that binds and unbinds its rows. Show picks
 * the period and loads the list at once, whereas UpdateView only marks it as stale, and Update
 * reloads it in the first frame in which no bound row wears a stamp. Rows is the scroller's
 * adapter; it makes a view model for each index and keeps the bound rows for that check. Init must
 * bring the currency bar before the first Show, since binding a row needs it.
 */
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.UI.Quests;

/// <summary>The quests that the player has of one period, those with a reward on top.</summary>
public sealed class QuestsTabItem : Component
{
    readonly VerticalInfiniteController cellScroller = null!;
    readonly Node notQuests = null!;
    readonly QuestsResetContainer resetContainer = null!;
    readonly Rows rows = new();
    IReadOnlyList<Quest> quests = [];
    bool isStale;

    public QuestsResetContainer ResetContainer => resetContainer;

    public void Init(QuestsCurrencyContainer bar) => rows.Bar = bar;

    public void Show(QuestPeriodType period)
    {
        quests = DI.Need<QuestsState>().QuestsInfosByPeriod[period];
        resetContainer.Period = period;
        Reload();
    }

    /// <summary>Draws the list anew as soon as no stamp lies on it.</summary>
    public void UpdateView() => isStale = true;

    /// <summary>Gives back all that its rows have borrowed.</summary>
    public void Disable()
    {
        isStale = false;
        cellScroller.ForceUnloadItems();
    }

    protected override void Update()
    {
        resetContainer.UpdateView();
        if (isStale && !rows.Bound.Exists(static row => row.IsStamped))
            Reload();
    }

    void Reload()
    {
        isStale = false;
        // True sorts above false, and the sort is stable, so quests with a reward come first and
        // both groups keep the order that they had.
        rows.Quests = [.. quests.Where(q => q.IsActiveQuest).OrderByDescending(q => q.IsAvailableTakeRewards)];
        notQuests.Active = rows.Quests.Count == 0;
        cellScroller.Adapter = rows;
        cellScroller.ToTop();
    }

    sealed class Rows : InfiniteAdapter
    {
        public List<Quest> Quests { get; set; } = [];
        public List<QuestItem> Bound { get; } = [];
        public QuestsCurrencyContainer? Bar { get; set; }

        public override bool IsValidIndex(int index) => index >= 0 && index < Quests.Count;

        public override void BindItem(Node item, int index, int type)
        {
            Bound.Add(item.Need<QuestItem>());
            Bound[^1].Init(new(Quests[index]), Bar.Needed());
        }

        public override void UnbindItem(Node item, int index, int type)
        {
            var row = item.Need<QuestItem>();
            // A row left in Bound would still be asked for its stamp after the scroller has taken
            // it away.
            Bound.Remove(row);
            row.Disable();
        }
    }
}
