using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Hub;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The currencies of a top bar. It follows the player's wallet by itself, so the framework's pages can have one.</summary>
public sealed class WalletBar : CurrencyContainer
{
    readonly HashSet<CurrencyType> heldBack = [];
    GuestCurrency? guest;

    bool IsHeld => Node.Above<TopBar>() is { HoldsBalances: true };

    public override void SetCurrenciesTypes(params CurrencyType[] currencyTypes)
    {
        base.SetCurrenciesTypes(currencyTypes);
        CurrencyItems.ForEach(counter => counter.AddReceiver());
    }

    public override void UpdateCurrency(CurrencyType type)
    {
        if (IsHeld)
            heldBack.Add(type);
        else
            Show(type);
    }

    protected override CurrencyItem? FindItem(CurrencyType type) =>
        guest?.Item.Type == type ? guest.Item : base.FindItem(type);

    protected override void Update()
    {
        guest?.Tick(Loop.Real.Delta);
        if (heldBack.Count == 0 || IsHeld)
            return;
        foreach (var type in heldBack)
            Show(type);
        heldBack.Clear();
    }

    protected override void Started()
    {
        var topBar = Node.Above<TopBar>().Needed();
        // a page of the game has seen to both
        if (!IsInitialized)
        {
            Init(UiConfig.Current.CurrenciesConfig, DI.Need<MetaCurrencyManager>());
            topBar.StoreRequested += () => DI.Need<IRouter>().OpenShop(ScrollTarget.Resources);
        }
        SetCurrenciesTypes([.. topBar.Currencies.Select(Enum.Parse<CurrencyType>)]);
        if (topBar.GuestCurrency is { } name)
            AddGuest(Enum.Parse<CurrencyType>(name));
    }

    void AddGuest(CurrencyType type)
    {
        var item = AddItem();
        item.Init(Config.GetCurrencyView(type).Needed(), GetCurrency(type));
        item.AddReceiver();
        guest = new(item, CurrencyItems[0]);
    }

    void Show(CurrencyType type)
    {
        base.UpdateCurrency(type);
        if (guest?.Item.Type == type)
            guest.Show();
    }
}
