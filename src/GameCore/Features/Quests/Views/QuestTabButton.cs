/*
 * Draws one tab and reports its clicks. It holds the id of its block, not the block, and asks the
 * feature anew at each read, so a renewed block shows up without new data. SetData has to come
 * first, as the block is looked up through the feature it stores; SetSelected then keeps the
 * choice and redraws.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>The name of a block, and how many of its quests can be taken.</summary>
public sealed class QuestTabButton : Component
{
    readonly Label header = null!;
    readonly Colour defaultTextColor = Colour.White;
    readonly Colour selectionTextColor = Colour.White;
    readonly Node notificatorObject = null!;
    readonly Label? notifyCountLabel;

    // on a wide screen
    readonly Node selectionBackground = null!;
    readonly Node underLineObject = null!;

    // on an upright one
    readonly Node? selectionUnderLine;

    QuestsFeature quests = null!;
    int tabIndex;
    bool isLastTab;
    bool selected;

    public event Action<int>? OnSelectButtonClicked;

    public string BlockId { get; private set; } = "";
    public IQuestBlock? Block => quests.GetBlock(BlockId);
    public bool TabLocked => Block == null;

    Button SelectButton => Node.Need<Button>();

    public void SetData(QuestsFeature quests, int tabIndex, string blockId, bool isLastTab)
    {
        (this.quests, this.tabIndex, BlockId, this.isLastTab) = (quests, tabIndex, blockId, isLastTab);
        // Nothing is drawn here; the new data shows with the next SetSelected or UpdateView.
        Node.Name = blockId;
    }

    public void SetSelected(bool selected)
    {
        this.selected = selected;
        UpdateView();
    }

    public void UpdateView()
    {
        SelectButton.Interactable = !TabLocked;
        notificatorObject.Active = Block is { CanTakeAnyReward: true };
        // A locked tab has no block and counts as 0.
        notifyCountLabel?.Text = $"{Block?.RewardsCount ?? 0}";
        var isLandscape = ApplicationSettings.Current.Screen.TargetOrientation.IsLandscape();
        selectionBackground.Active = isLandscape && selected;
        // The line parts neighbours, so the chosen tab and the last one go without. Of three tabs
        // with the middle one chosen, only the first has it.
        underLineObject.Active = isLandscape && !selected && !isLastTab;
        selectionUnderLine?.Active = !isLandscape && selected;
        header.Localize(quests.GetQuestTabLocalization(BlockId) ?? BlockId);
        header.Colour = selected ? selectionTextColor : defaultTextColor;
    }

    /// <summary>
    /// The index is read at the click, so a button that was given another tab reports the new one.
    /// </summary>
    protected override void Created() => SelectButton.Clicked += () => OnSelectButtonClicked?.Invoke(tabIndex);
}
