using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shop.Shortfalls;

/// <summary>Sells one pack of a currency, lets it fly into the purse and closes.</summary>
public abstract class AddPurchaseCanvas(CurrencyType currency, RoutArgKey currencyData) : ShortfallCanvas
{
    const float FlightTime = 2;

    /// <summary>Null until a pack is bought.</summary>
    double? closesAt;

    public override async Task Init()
    {
        await base.Init();
        closesAt = null;
        ShowMissing(currency, Math.Ceiling(router.GetRoutArgData<PDouble>(currencyData)));
        ShowPacks(DI.Need<GameState>().ShopState.ShopItems.Packs(currency));
        Cards.Select(card => card.OnBuy).Merge().Subscribe(OnBuy).AddTo(disp);
    }

    /// <summary>After a purchase the second click of a double one must not cut the show short.</summary>
    public override void GoBack()
    {
        if (closesAt == null)
            base.GoBack();
    }

    public override bool OnBackPress()
    {
        base.GoBack();
        return true;
    }

    protected override void Update()
    {
        if (Loop.Real.Now >= closesAt && IsOnTop)
            base.GoBack();
    }

    void OnBuy()
    {
        closesAt = Loop.Real.Now + FlightTime;
        foreach (var card in Cards)
            card.SetStateButtons(false);
    }
}

public sealed class AddPurchaseHardCanvas()
    : AddPurchaseCanvas(CurrencyType.Hard, RoutArgKeys.Alerts.AddPurchaseHardAlert.currencyData);

public sealed class AddPurchaseKeysCanvas()
    : AddPurchaseCanvas(CurrencyType.Keys, RoutArgKeys.Alerts.AddPurchaseKeysAlert.currencyData);

public sealed class AddPurchaseSoftCanvas()
    : AddPurchaseCanvas(CurrencyType.Soft, RoutArgKeys.Alerts.AddPurchaseSoftAlert.currencyData);
