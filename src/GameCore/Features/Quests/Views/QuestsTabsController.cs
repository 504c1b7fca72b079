/*
 * Keeps one button for each tab of the feature and passes the chosen block to the list.
 * UpdateViews matches the buttons to the tabs and then settles the choice, which ends in
 * UpdateSelection. A click takes the same way, without force. Inject must run before UpdateViews;
 * after that, events of the feature either rebuild all this or only redraw the buttons.
 */
using R3;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>A button for each block. The choice follows a block's id, so it outlasts a renewal.</summary>
public sealed class QuestsTabsController : Component
{
    readonly Node tabButtonPrefab = null!;
    readonly Node tabButtonsRoot = null!;
    readonly QuestTabListController tabListController = null!;
    readonly List<QuestTabButton> activeTabButtons = [];
    QuestsFeature quests = null!;
    /// <summary>
    /// Lets the first list shown play its animation, even when the caller asks for none.
    /// </summary>
    bool firstAnimationStarted;

    public string? CurrentSelectedId { get; set; }

    public void Inject(QuestsFeature quests)
    {
        this.quests = quests;
        // the list hears of a take first, while its rows still stand as they did
        tabListController.Inject(quests);
        Own(quests.OnBlockReset.Subscribe(blockId => OnBlockUpdated([blockId])));
        Own(quests.OnCheckTimerUpdated.Subscribe(OnBlockUpdated));
        Own(quests.OnQuestRewardTaken.Subscribe(OnQuestRewardTaken));
        Own(quests.OnQuestProgressChanged.Subscribe(_ => UpdateButtons()));
    }

    public void ResetScroll() => tabListController.ToTop();

    public void UpdateViews()
    {
        var tabs = quests.BlockTabs;
        while (activeTabButtons.Count < tabs.Count)
            activeTabButtons.Add(CreateButton());
        while (activeTabButtons.Count > tabs.Count)
        {
            // It does not matter which button goes, as the loop below gives each one that remains
            // its data again.
            activeTabButtons[0].Node.Destroy();
            activeTabButtons.RemoveAt(0);
        }
        // This is a position in the list, not an order: orders 2, 5 and 1 make it 1.
        var last = tabs.Count > 0 ? tabs.Index().MaxBy(tab => Math.Max(0, tab.Item.Order)).Index : 0;
        foreach (var (index, tab) in tabs.Index().OrderBy(tab => tab.Item.Order))
        {
            activeTabButtons[index].SetData(quests, index, tab.Id, isLastTab: index == last);
            // Each button in turn goes to the end, so orders 2, 5 and 1 stand as tabs 2, 0, 1 on
            // screen. The list of buttons keeps the feature's sequence, so an index still finds
            // its tab.
            activeTabButtons[index].Node.Index = int.MaxValue;
        }
        // With a single tab there is nothing to choose, so the bar is hidden.
        tabButtonsRoot.Active = tabs.Count > 1;
        FixSelection();
    }

    public void UpdateSelection(int id) => UpdateSelection(id, force: false, startAnimation: true);

    public void UpdateSelection(int id, bool force, bool startAnimation)
    {
        var chosen = activeTabButtons[id];
        // A locked tab cannot be chosen, and a tap on the present one does not restart its list.
        if (chosen.Block is not { } block || block.Id == CurrentSelectedId && !force)
            return;
        // Set before the buttons are redrawn, as they compare their ids with it.
        CurrentSelectedId = block.Id;
        UpdateButtons();
        tabListController.SetData(block, startAnimation || !firstAnimationStarted);
        firstAnimationStarted = true;
    }

    /// <summary>The tab that was chosen, or else the first with a reward, or else the first with a block.</summary>
    void FixSelection()
    {
        var open = activeTabButtons.FindAll(tab => !tab.TabLocked);
        var chosen =
            open.Find(tab => tab.BlockId == CurrentSelectedId)
            ?? open.Find(tab => tab.Block is { CanTakeAnyReward: true })
            ?? open.FirstOrDefault();
        tabListController.Node.Active = chosen != null;
        // Forced, because a renewed block may have the same id, and the list must still get it.
        if (chosen != null)
            UpdateSelection(activeTabButtons.IndexOf(chosen), force: true, startAnimation: false);
        else
            UpdateButtons();
    }

    QuestTabButton CreateButton()
    {
        var button = tabButtonPrefab.Copy(tabButtonsRoot).Need<QuestTabButton>();
        button.OnSelectButtonClicked += UpdateSelection;
        return button;
    }

    /// <summary>
    /// SetSelected redraws the whole button, so this refreshes counts and locks as well as the
    /// choice.
    /// </summary>
    void UpdateButtons() => activeTabButtons.ForEach(tab => tab.SetSelected(tab.BlockId == CurrentSelectedId));

    void OnBlockUpdated(IReadOnlyList<string> blockIds)
    {
        // Only a change to the chosen block needs its list rebuilt; for others the buttons are
        // enough.
        if (blockIds.Contains(CurrentSelectedId))
            UpdateViews();
        else
            UpdateButtons();
    }

    void OnQuestRewardTaken(QuestRewardTakeData data)
    {
        // The rows on screen belong to the chosen block, so a take elsewhere leaves their order
        // alone.
        if (data.QuestBlockId == CurrentSelectedId)
            tabListController.ReinitializeAdapter();
        UpdateButtons();
    }
}
