using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Shop.Gifts;
using Vendral.Game.UI.Shop.Keys;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.Game.UI.Shop;

/// <summary>A part of the shop that looks after itself, and switches its object off while it has nothing to show.</summary>
public interface IShopSection
{
    /// <summary>Each time that the page comes into sight.</summary>
    /// <param name="disp">Ends when it hides.</param>
    void Init(ShopCanvas shop, CompositeDisposable disp);
}

/// <summary>The stall in the foyer: one long scroll of shelves.</summary>
public sealed class ShopCanvas : PageCanvas
{
    readonly ShopCardsContainer chestsContainer = null!;
    readonly ShopCardsContainer crystalsContainer = null!;
    readonly ShopCardsContainer goldContainer = null!;
    readonly ShopCardsContainer keysContainer = null!;
    readonly SubscriptionContainer[] subscriptions = [];
    readonly KeysBoxItem keysBox = null!;
    readonly KeysStorageContainer keysStorage = null!;
    readonly SpeedItemContainer speedContainer = null!;
    readonly FreeContainer freeContainer = null!;
    readonly Counter counter = null!;
    readonly TipsAnimationContainer tips = null!;

    /// <summary>Holds one <see cref="IShopSection"/> at most.</summary>
    readonly Node offersPlace = null!;
    readonly CompositeDisposable whileShown = [];

    public CountingCurrencyContainer Purse => topContainer.Bar<ShopCurrencyContainer>();
    public TipsAnimationContainer Tips => tips;

    TabContainer Tabs => Node.Need<TabContainer>();

    IShopSection[] Sections =>
        [
            .. subscriptions,
            .. offersPlace.Children.Select(offers => offers.Need<IShopSection>()),
            keysBox,
            keysStorage,
            speedContainer,
            freeContainer,
        ];

    public override async Task Init()
    {
        await base.Init();
        PlaySfx(SfxKeys.toShop);
        VNGC.Features.Analytics()?.ReportShopOpened();
        Tabs.Init(disp);
        var items = DI.Need<GameState>().ShopState.ShopItems;
        chestsContainer.Init(items.Chests(), Purse, disp);
        crystalsContainer.Init(items.Packs(CurrencyType.Hard), Purse, disp);
        goldContainer.Init(items.Packs(CurrencyType.Soft), Purse, disp);
        keysContainer.Init(items.Packs(CurrencyType.Keys), Purse, disp);
        var gifts = new WaitingGifts();
        counter.Init(gifts, gifts.OnChanged, disp);
        counter.Count.Subscribe(count => counter.SetVisible(count > 0)).AddTo(disp);
    }

    public override void OnShow()
    {
        whileShown.Clear();
        foreach (var section in Sections)
            section.Init(this, whileShown);
    }

    public override Task PostInit()
    {
        ScrollTo((ScrollTarget)router.GetRoutArgData<int>(RoutArgKeys.Hub.HubShopPage.scrollTarget));
        return Task.CompletedTask;
    }

    public override void OnHide() => whileShown.Clear();

    public void ScrollTo(ScrollTarget target) => Tabs.SelectTab(target);

    protected override void Update() => Tabs.SetActiveOffersButton(offersPlace.Children is [{ Active: true }]);

    protected override void Disabled() => disp.Clear();
}
