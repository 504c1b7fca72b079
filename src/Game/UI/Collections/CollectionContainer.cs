using R3;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>What a page tells its list.</summary>
/// <param name="ClassOf">The class by which the filter takes a unit.</param>
/// <param name="HasRoom">The team can take one more.</param>
public sealed record ListSource(ICardCollection Cards, Func<UnitBlueprintData, ClassType> ClassOf, Func<bool> HasRoom);

/// <summary>All cards of a collection: the player's own, those still to be found, and some that are only promised.</summary>
public sealed class CollectionContainer : Component
{
    const int FakeCards = 10;
    const float RevealTime = .2f;

    readonly UIButton[] backgroundButtons = [];
    readonly Scroll scrollView = null!;
    readonly Node collectionItemTemplate = null!;
    readonly Node? fakeCardTemplate;
    readonly Node openContent = null!;
    readonly Node lockedTitle = null!;
    readonly Node lockedContent = null!;
    readonly SelectPanel selectPanel = null!;
    readonly CardDrag cardDrag = null!;

    readonly Subject<CollectionItem> onItemSelected = new();
    readonly Subject onItemDeselected = new();
    readonly List<CollectionItem> items = [];
    readonly List<FakeCard> fakeCards = [];
    ClassType filterType = ClassType.None;
    ListSource source = null!;

    /// <summary>How far the list was scrolled when its cards went.</summary>
    Vector2 place;

    /// <summary>Since the page was opened the player has looked at this card, which he did not own.</summary>
    string? wished;

    /// <summary>The panel opened over this card.</summary>
    public Observable<CollectionItem> OnItemSelected => onItemSelected;

    /// <summary>He wants that card in his team.</summary>
    public Observable<string> OnItemChosen => selectPanel.OnChooseButtonClicked;
    public Observable<Unit> OnItemDeselected => onItemDeselected;
    public SelectPanel SelectPanel => selectPanel;
    public bool HasChoice => selectPanel.Key != null;
    public CardDrag CardDrag => cardDrag;

    public void Init(ListSource source, IRouter router, CompositeDisposable disp)
    {
        this.source = source;
        selectPanel.Init(router, disp);
        selectPanel.OnClicked.Subscribe(_ => DeselectItem()).AddTo(disp);
        foreach (var background in backgroundButtons)
            background.OnClick.Subscribe(_ => DeselectItem()).AddTo(disp);
        cardDrag.OnLifted.Subscribe(_ => selectPanel.Hide()).AddTo(disp);
        (place, wished) = (default, null);
    }

    /// <param name="type"><see cref="ClassType.None"/> shows all.</param>
    public void UpdateFilter(ClassType type)
    {
        if (type == filterType)
            return;
        filterType = type;
        Clear();
        place = default;
        UpdateView();
    }

    /// <summary>The list keeps its place. Who has joined the player since he looked at him offers himself.</summary>
    public void UpdateView()
    {
        Clear();
        CreateItems(source.Cards.OwnedKeys, openContent);
        CreateItems(source.Cards.MissingKeys.OrderBy(key => source.Cards.GetActToCome(key) ?? 0), lockedContent);
        if (fakeCardTemplate != null)
            CreateFakeCards(fakeCardTemplate);
        lockedTitle.Active = lockedContent.Children.Count > 0;
        // as long as it is now, or it would spring back
        Layout.Now();
        scrollView.Content.Place = place;
        if (wished != null && GetItem(wished) is { IsAvailable: true } joined)
            OnItemClicked(joined);
    }

    /// <summary>A card that was chosen stays so: the team may still be waiting to take it.</summary>
    public void Clear()
    {
        selectPanel.Hide();
        // it keeps the place that it was on its way to
        Tween.Stop(scrollView.Content, complete: true);
        scrollView.Stop();
        if (items.Count > 0)
            place = scrollView.Content.Place;
        items.ForEach(item => item.Node.Destroy());
        fakeCards.ForEach(card => card.Node.Destroy());
        items.Clear();
        fakeCards.Clear();
    }

    /// <summary>Null where the filter hides it.</summary>
    public CollectionItem? GetItem(string key) => items.Find(i => i.Key == key);

    public void OnItemClicked(CollectionItem item)
    {
        if (selectPanel.Key == item.Key)
        {
            DeselectItem();
            return;
        }
        wished = item.IsAvailable ? null : item.Key;
        selectPanel.Show(item, source.HasRoom());
        Reveal(selectPanel.Node);
        onItemSelected.OnNext(item);
    }

    public void DeselectItem()
    {
        selectPanel.Hide();
        onItemDeselected.OnNext();
    }

    protected override void Enabled() => Screen.Reshaped += FollowCard;

    protected override void Disabled() => Screen.Reshaped -= FollowCard;

    /// <summary>A row takes more cards, or fewer, and the panel goes with its own.</summary>
    void FollowCard()
    {
        if (selectPanel.Key is not { } key || GetItem(key) is not { } item)
            return;
        selectPanel.LieOver(item.Node);
        Reveal(selectPanel.Node);
    }

    void CreateItems(IEnumerable<string> keys, Node content)
    {
        foreach (var card in keys.Select(HeroCard.Find).OfType<HeroCard>())
        {
            if (filterType != ClassType.None && source.ClassOf(card.Blueprint) != filterType)
                continue;
            var item = collectionItemTemplate.Copy(content).Need<CollectionItem>();
            item.Node.Name = card.Figure.Id;
            item.Init(card);
            item.Own(item.OnClicked.Subscribe(OnItemClicked));
            items.Add(item);
        }
    }

    void CreateFakeCards(Node template)
    {
        for (var i = 0; i < FakeCards; i++)
        {
            var card = template.Copy(lockedContent).Need<FakeCard>();
            card.Own(card.OnClick.Subscribe(_ => ShowInfoFakesCards(card)));
            fakeCards.Add(card);
        }
    }

    void ShowInfoFakesCards(FakeCard tapped)
    {
        foreach (var card in fakeCards)
            card.ShowInfo(card == tapped && !card.IsInfoShown);
    }

    /// <summary>
    /// Moves the list only where the card was cut off, and just so far that it no longer is: it stays under the pointer.
    /// </summary>
    void Reveal(Node panel)
    {
        var (window, content) = (scrollView.Node, scrollView.Content);
        var below = window.Rect.Low.Y - window.ToLocal(panel.WorldRect.Low).Y;
        var above = window.ToLocal(panel.WorldRect.High).Y - window.Rect.High.Y;
        Tween.Stop(content);
        scrollView.Stop();
        if (below > 0 || above > 0)
            content.MoveY(content.Place.Y + (below > 0 ? below : -above), RevealTime).On(Loop.Real);
    }
}

/// <summary>Stands for a card that the game does not have yet, and says so for a moment when it is tapped.</summary>
public sealed class FakeCard : UIButton
{
    const float InfoTime = 2;

    readonly Node info = null!;

    public bool IsInfoShown => info.Active;

    public void ShowInfo(bool isShown)
    {
        Tween.Stop(this);
        info.Active = isShown;
        if (isShown)
            Tween.Later(this, InfoTime, () => info.Active = false).On(Loop.Real);
    }
}
