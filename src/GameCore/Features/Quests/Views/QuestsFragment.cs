using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>The page of the quest blocks: a tab for each, and the list of the chosen one.</summary>
public sealed class QuestsFragment : CoreFragment
{
    const float LoadingTime = .5f;
    static readonly Colour loaderColour = new(1, .95f, .88f, 1);

    readonly QuestsTabsController tabsController = null!;
    readonly AddressableSpriteView background = null!;
    readonly AddressableSpriteView decor = null!;

    public override CoreFragmentKind Kind => CoreFragmentKind.Quests;

    public void ResetScroll() => tabsController.ResetScroll();

    public override void ScrollToTopRequest() => ResetScroll();

    protected override void Started()
    {
        base.Started();
        var quests = VNGC.Features.Need<QuestsFeature>();
        ShowLoader(backgroundColor: loaderColour, force: true);
        // the way back stays in reach
        container.Below<TopBar>().Single().Node.Index = int.MaxValue;
        background.SetSprite(quests.ViewConfig.Background);
        decor.SetSprite(quests.ViewConfig.DecorImage);
        tabsController.Inject(quests);
        tabsController.CurrentSelectedId = (Options as QuestsFragmentOptions)?.BlockId;
        tabsController.UpdateViews();
        Tween.Later(this, LoadingTime, HideLoader).On(Loop.Real);
    }
}

public sealed class QuestsFragmentOptions : FragmentOptions
{
    /// <summary>The tab to begin with.</summary>
    public string? BlockId { get; init; }
}
