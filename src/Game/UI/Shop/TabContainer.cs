using R3;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Shop;

/// <summary>The shop's tabs: each scrolls to its shelf, and the one whose shelf is in sight is lit.</summary>
public sealed class TabContainer : Component
{
    const float ScrollTime = .3f;

    /// <summary>So far it hangs into the scroll.</summary>
    const float AwningDepth = 14;

    /// <summary>A shelf counts from so far below the upper edge. The last one never gets to the top.</summary>
    const float Reach = 100;
    const float ReachOfLast = 250;

    readonly TabButton offersButton = null!;
    readonly TabButton subButton = null!;
    readonly TabButton chestsButton = null!;
    readonly TabButton resourcesButton = null!;
    readonly TabButton freeButton = null!;
    readonly Scroll scrollRect = null!;
    readonly Node chestsShelf = null!;
    readonly Node resourcesShelf = null!;
    readonly Node freeContainer = null!;
    bool hasOffers = true;

    public ScrollTarget Selected { get; private set; }

    TabButton[] Tabs => field ??= [offersButton, subButton, chestsButton, resourcesButton, freeButton];
    Node Content => scrollRect.Content;

    public void Init(CompositeDisposable disp)
    {
        foreach (var tab in Tabs)
            tab.OnClick.Subscribe(_ => SelectTab(tab.Shelf)).AddTo(disp);
    }

    public void SelectTab(ScrollTarget target)
    {
        Layout.Now();
        var place = target switch
        {
            ScrollTarget.Subscription or ScrollTarget.Offers => 0,
            ScrollTarget.Chests => GetPos(chestsShelf),
            ScrollTarget.Resources => GetPos(resourcesShelf),
            ScrollTarget.Free => GetPos(freeContainer),
            _ => throw new ArgumentOutOfRangeException(nameof(target)),
        };
        scrollRect.Stop();
        Tween.Stop(Content);
        Content
            .MoveY(Math.Clamp(place - AwningDepth, 0, Content.Size.Y - scrollRect.Node.Size.Y), ScrollTime)
            .On(Loop.Real);
        SetState(target);
    }

    public void SetActiveOffersButton(bool active)
    {
        if (active == hasOffers)
            return;
        offersButton.Node.Active = hasOffers = active;
        SetState(Selected);
    }

    protected override void Created() => scrollRect.Changed += UpdateState;

    /// <summary>How far a shelf lies below the top of all.</summary>
    float GetPos(Node section) => Content.Rect.Top - Content.ToLocal(section.WorldRect.High).Y;

    void UpdateState()
    {
        var y = Content.Place.Y;
        SetState(
            GetPos(freeContainer) < y + ReachOfLast ? ScrollTarget.Free
            : GetPos(resourcesShelf) <= y + Reach ? ScrollTarget.Resources
            : GetPos(chestsShelf) <= y + Reach ? ScrollTarget.Chests
            : ScrollTarget.Offers
        );
    }

    /// <summary>Without offers the top of the page is the patron's alone.</summary>
    void SetState(ScrollTarget target)
    {
        Selected = target == ScrollTarget.Offers && !hasOffers ? ScrollTarget.Subscription : target;
        foreach (var tab in Tabs)
            tab.SetState(Selected);
    }
}

public sealed class TabButton : UIButton
{
    readonly Sprite? picture;
    readonly Image icon = null!;
    bool isSelected;

    public ScrollTarget Shelf { get; set; }

    protected override bool IsSelected => isSelected;

    public void SetState(ScrollTarget selected)
    {
        isSelected = selected == Shelf;
        Refresh();
    }

    protected override void Started() => icon.Sprite = picture;
}
