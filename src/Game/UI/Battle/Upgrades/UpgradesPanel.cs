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
    const float RoomBesideHand = 690;

    const float HandHeight = 66;

    /// <summary>So many rows leave all lanes free. More of them are short.</summary>
    const int LowRows = 2;

    readonly Node panel = null!;
    readonly PropertyTabsContainer tabsContainer = null!;

    /// <summary>Where the panel covers that of its button.</summary>
    readonly CurrencyContainer iron = null!;
    readonly LazyInject<BattleController> battle = new();
    readonly LazyInject<BattlePopups> popups = new();
    IRouter router = null!;
    bool isOpen;

    public bool IsInSight => panel.Active;

    /// <summary>From the next update on, also where a card has just made room for it.</summary>
    public bool WillBeInSight => isOpen && HasRoom;

    bool IsNarrow => Node.Size.X < RoomBesideHand;

    /// <summary>
    /// A card that looks for its place needs the lanes, a lesson or "Encore!", which hold a pause, the player, and
    /// nobody can use iron any more once a side has no castle left.
    /// </summary>
    bool HasRoom =>
        router.CurrentRout.Value switch
        {
            _ when battle.Value.IsDecided => false,
            BattleOverlay => !IsNarrow,
            PropertyAlert => true,
            _ => popups.Value.IsFieldOpen,
        };

    /// <summary>For each battle.</summary>
    public void Init(IRouter router, CompositeDisposable disp)
    {
        this.router = router;
        tabsContainer.Init(PropertyShop.ForBattle(), router, disp);
        tabsContainer.OnClose.Where(_ => !Input.IsSecondClick).Subscribe(_ => Close()).AddTo(disp);
        iron.Init(UiConfig.Current.CurrenciesConfig, DI.Need<BattleCurrencyManager>());
        Close();
    }

    public void Close() => panel.Active = isOpen = false;

    public void Toggle()
    {
        if (IsInSight)
        {
            if (!Input.IsSecondClick)
                Close();
            return;
        }
        router.CloseOverlay();
        // only here: in an open panel his next click is on its way to the row that he sees
        tabsContainer.LeaveFinishedTab();
        isOpen = true;
        Feedback.Play(SfxKeys.panel);
    }

    protected override void Update()
    {
        panel.Active = WillBeInSight;
        if (!IsInSight)
            return;
        // the window may change its shape
        panel.Place = new(0, IsNarrow ? HandHeight : 0);
        tabsContainer.Arrange(IsNarrow ? 2 : 1, areShort: tabsContainer.RowCount > LowRows);
        iron.Node.Active = !IsNarrow;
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
