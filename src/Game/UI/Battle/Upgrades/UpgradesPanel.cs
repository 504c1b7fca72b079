using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>
/// The panel in which iron makes the castle stronger while the battle goes on. It stays open until the player shuts it,
/// and makes room for whatever else asks for him meanwhile.
/// </summary>
public sealed class UpgradesPanel : Component
{
    /// <summary>In narrower windows the panel would cover the hand. It lies above it, flat, or it would cover a lane.</summary>
    const float RoomBesideHand = 678;

    const float HandHeight = 66;

    readonly Node panel = null!;
    readonly PropertyTabsContainer tabsContainer = null!;

    /// <summary>Where the panel covers that of its button.</summary>
    readonly CurrencyContainer iron = null!;
    readonly LazyInject<BattleManager> battle = new();
    IRouter router = null!;
    bool isOpen;

    public bool IsInSight => panel.Active;

    /// <summary>A card that looks for its place needs the lanes, and a lesson or "Encore!", which hold a pause, the player.</summary>
    bool HasRoom =>
        router.CurrentRout.Value is PropertyAlert
        || router.CurrentRout.Value is BattleCanvas && !battle.Value.IsPausing;

    /// <summary>For each battle.</summary>
    public void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        tabsContainer.Init(PropertyShop.ForBattle(), router, disp);
        tabsContainer.OnClose.Subscribe(_ => Close()).AddTo(disp);
        iron.Init(UiConfig.Current.CurrenciesConfig, DI.Need<BattleCurrencyManager>());
        Close();
    }

    public void Close() => panel.Active = isOpen = false;

    public void Toggle()
    {
        if (IsInSight)
        {
            Close();
            return;
        }
        router.CloseOverlay();
        isOpen = true;
        Feedback.Play(SfxKeys.panel);
    }

    /// <summary>The window may change its shape.</summary>
    protected override void Update()
    {
        if (!isOpen || !HasRoom)
        {
            panel.Active = false;
            return;
        }
        if (!IsInSight)
            Appear();
        var isNarrow = Node.Size.X < RoomBesideHand;
        panel.Place = new(0, isNarrow ? HandHeight : 0);
        tabsContainer.Columns = isNarrow ? 2 : 1;
        iron.Node.Active = !isNarrow;
    }

    void Appear()
    {
        panel.Active = true;
        // never while the player buys step after step
        tabsContainer.LeaveFinishedTab();
        // who clicks twice where he plays a card buys nothing that comes to lie there
        LastPurchase.Current.Note(this);
    }
}

/// <summary>Opens and closes that panel. It shows the player's iron, and how many upgrades that would pay for.</summary>
public sealed class UpgradesButton : UIButton
{
    readonly CurrencyContainer iron = null!;
    readonly Counter counter = null!;
    bool hasEarned;

    /// <summary>Iron has come in since the battle began, and would pay for something.</summary>
    public bool HasEarnedAnUpgrade => hasEarned && PropertyShop.ForBattle().GetCount() > 0;

    public void Init(CompositeDisposable disp)
    {
        var shop = PropertyShop.ForBattle();
        var views = UiConfig.Current.CurrenciesConfig;
        var wallet = DI.Need<BattleCurrencyManager>();
        iron.Init(views, wallet);
        hasEarned = false;
        wallet.OnAddCurrency.Subscribe(_ => hasEarned = true).AddTo(disp);
        counter.Init(shop, shop.OnChanged, disp);
        counter.Count.Subscribe(count => counter.SetVisible(count > 0)).AddTo(disp);
    }
}
