using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Currency;

/// <summary>The currencies of a top bar. It follows the player's wallet by itself, so the framework's pages can have one.</summary>
public sealed class WalletBar : CurrencyContainer
{
    /// <summary>From a gain until the first of its pieces arrives, and how long they keep coming.</summary>
    const float ArrivalTime = 1.2f;
    const float CountTime = .5f;

    readonly HashSet<CurrencyType> heldBack = [];
    readonly Dictionary<CurrencyType, double> shown = [];
    GuestCurrency? guest;

    bool IsHeld => Node.Above<TopBar>() is { HoldsBalances: true };

    public override void SetCurrenciesTypes(params CurrencyType[] currencyTypes)
    {
        base.SetCurrenciesTypes(currencyTypes);
        CurrencyItems.ForEach(counter => counter.AddReceiver());
        foreach (var type in currencyTypes)
            shown[type] = GetCurrency(type);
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
        shown[type] = GetCurrency(type);
        guest = new(item, CurrencyItems[0]);
    }

    void Show(CurrencyType type)
    {
        if (guest?.Item.Type == type)
            guest.Show();
        if (GetCurrency(type) > shown.GetValueOrDefault(type))
            ShowGain(type).Forget();
        else
            ShowAtOnce(type);
    }

    void ShowAtOnce(CurrencyType type)
    {
        shown[type] = GetCurrency(type);
        base.UpdateCurrency(type);
    }

    /// <summary>The counter waits for the pieces, if a screen lets some fly.</summary>
    async Task ShowGain(CurrencyType type)
    {
        await Wait.NextFrame();
        var (before, now) = (shown.GetValueOrDefault(type), GetCurrency(type).Value);
        // another gain of the same moment has shown this one, too
        if (Gone || now == before)
            return;
        if (VNGC.Features.DropItemSystem()?.IsFlying != true)
        {
            ShowAtOnce(type);
            return;
        }
        shown[type] = now;
        FindItem(type)?.Count(before, now, CountTime, ArrivalTime);
    }
}
