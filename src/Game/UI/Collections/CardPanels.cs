using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>Opens over a tapped card: the card once more, and under it the way to its own screen.</summary>
public abstract class CardPanel : Component
{
    protected readonly HeroCollectionItem item = null!;
    protected readonly UIButton infoButton = null!;

    /// <summary>Leads to the same screen, and names the price of the next level.</summary>
    protected readonly PriceTag upgradeButton = null!;
    protected readonly LazyInject<HeroesManager> heroesManager = new();
    IRouter router = null!;

    /// <summary>Of the card that it shows; null while it is hidden.</summary>
    public string? Key => Node.Active ? item.Key : null;

    /// <summary>The card in it was tapped.</summary>
    public Observable<HeroCollectionItem> OnClicked => item.OnClicked;

    /// <summary>Whichever of its buttons leads to the card's screen now.</summary>
    public UIButton? InfoButton =>
        !Node.Active ? null
        : infoButton.Node.Active ? infoButton
        : upgradeButton;

    protected Price UpgradePrice => new(CurrencyType.Soft, heroesManager.Value.GetUpgradePrice(item.Key));

    public virtual void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        infoButton.OnClick.Merge(upgradeButton.OnClick).Subscribe(_ => OnInfoClicked()).AddTo(disp);
        Hide();
    }

    public void Hide() => Node.Active = false;

    /// <summary>Its buttons are set already: it lays itself out so that its card covers the tapped one.</summary>
    protected void Cover(HeroCollectionItem tapped)
    {
        Node.Active = true;
        Layout.Now();
        Node.World += tapped.Node.WorldRect.Centre - item.Node.WorldRect.Centre;
        Feedback.Play(SfxKeys.cardTurns);
    }

    protected void OnInfoClicked() =>
        router.GoTo(
            RoutKeys.Hub.heroInfo,
            LoadingScreenKeys.loading,
            routArgs: (RoutArgKeys.Hub.HeroInfo.key, item.Key)
        );
}

/// <summary>Over a card of the collection.</summary>
public sealed class SelectPanel : CardPanel
{
    readonly UIButton chooseButton = null!;
    readonly PriceTag buyButton = null!;

    /// <summary>The player wants the card of this key in his deck.</summary>
    public Observable<string> OnChooseButtonClicked => chooseButton.OnClick.Select(_ => item.Key);

    public override void Init(IRouter router, CompositeDisposable disp)
    {
        base.Init(router, disp);
        buyButton.OnClick.Subscribe(_ => OnInfoClicked()).AddTo(disp);
    }

    public void Show(HeroCollectionItem tapped)
    {
        item.Init(tapped.Card);
        var hero = item.Hero;
        var canRise = hero != null && heroesManager.Value.HasNextLevel(hero, out _);
        infoButton.Node.Active = !canRise;
        chooseButton.Node.Active = hero != null && !item.IsSelected;
        upgradeButton.Show(canRise ? UpgradePrice : null);
        buyButton.Show(hero == null ? new(CurrencyType.Hard, heroesManager.Value.GetBuyPrice(item.Key)) : null);
        Cover(tapped);
    }
}

/// <summary>Over a card of the deck. It names the price only where gold is all that the next level lacks.</summary>
public sealed class TeamSelectPanel : CardPanel
{
    public void Show(HeroCollectionItem tapped)
    {
        item.Init(tapped.Card, isSlot: true);
        var lacksGold =
            heroesManager.Value.HasCardsToUpgrade(item.Hero.Needed())
            && !heroesManager.Value.CanUpgrade(item.Hero.Needed());
        infoButton.Node.Active = !lacksGold;
        upgradeButton.Show(lacksGold ? UpgradePrice : null);
        Cover(tapped);
    }
}
