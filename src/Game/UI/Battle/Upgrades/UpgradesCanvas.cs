using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>The panel in which iron makes the castle stronger while the battle goes on.</summary>
public sealed class UpgradesCanvas : BattleOverlay
{
    /// <summary>In narrower windows the panel would cover the hand. It lies above it, flat, or it would cover a lane.</summary>
    const float RoomBesideHand = 678;

    const float HandHeight = 66;

    readonly Node panel = null!;
    readonly PropertyTabsContainer tabsContainer = null!;

    /// <summary>Where the panel covers that of its button.</summary>
    readonly CurrencyContainer iron = null!;

    public override async Task Init()
    {
        await base.Init();
        tabsContainer.Init(PropertyShop.ForBattle(), router, disp);
        iron.Init(UiConfig.Current.CurrenciesConfig, DI.Need<BattleCurrencyManager>());
        Feedback.Play(SfxKeys.panel);
    }

    /// <summary>The window may change its shape.</summary>
    protected override void Update()
    {
        var isNarrow = Node.Size.X < RoomBesideHand;
        panel.Place = new(0, isNarrow ? HandHeight : 0);
        tabsContainer.Columns = isNarrow ? 2 : 1;
        iron.Node.Active = !isNarrow;
    }

    protected override void Disabled() => disp.Clear();
}

/// <summary>Opens and closes that panel. It shows the player's iron, and how many upgrades that would pay for.</summary>
public sealed class UpgradesButton : UIButton
{
    readonly CurrencyContainer iron = null!;
    readonly Counter counter = null!;
    bool hasEarned;

    /// <summary>Iron has come in since the battle began, and would pay for something.</summary>
    public bool HasEarnedAnUpgrade => hasEarned && PropertyShop.ForBattle().GetCount() > 0;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        var shop = PropertyShop.ForBattle();
        var views = UiConfig.Current.CurrenciesConfig;
        var wallet = DI.Need<BattleCurrencyManager>();
        iron.Init(views, wallet);
        hasEarned = false;
        wallet.OnAddCurrency.Subscribe(_ => hasEarned = true).AddTo(disp);
        counter.Init(shop, shop.OnChanged, disp);
        counter.Count.Subscribe(count => counter.SetVisible(count > 0)).AddTo(disp);
        OnClick.Subscribe(_ => Toggle(router)).AddTo(disp);
    }

    static void Toggle(IRouter router)
    {
        if (router.CurrentRout.Value is UpgradesCanvas)
            router.CloseOverlay();
        else
            router.OpenOverBattle(RoutKeys.Battle.upgrades);
    }
}
