using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop.Shortfalls;

/// <summary>Sells packs until a payment lacks nothing any more, and then closes.</summary>
public sealed class ExtraMoneyAlert : ShortfallCanvas
{
    readonly LazyInject<MetaCurrencyManager> wallet = new();

    /// <summary>What it showed before, to which going back returns.</summary>
    readonly Stack<ExtraMoneyAlertData> journalData = [];
    ExtraMoneyAlertData currentData = null!;

    double Missing => currentData.Sum + currentData.InitCurrency - wallet.Value.GetCurrency(currentData.Currency).Value;

    public override async Task Init()
    {
        await base.Init();
        journalData.Clear();
        ReInit(router.GetRoutArgData<ExtraMoneyAlertData>(RoutArgKeys.Alerts.ExtraMoneyAlert.currencyData).Needed());
        wallet.Value.OnCurrencyUpdated.Subscribe(_ => ShowMissing()).AddTo(disp);
    }

    public void ReInit(ExtraMoneyAlertData data, bool isAddHistory = false)
    {
        if (isAddHistory)
            journalData.Push(currentData);
        currentData = data;
        ShowMissing();
        ShowPacks(GetShopItems(data));
    }

    public override void GoBack()
    {
        if (journalData.TryPop(out var earlier))
            ReInit(earlier);
        else if (!DI.Need<TutorialController>().IsActive)
            base.GoBack();
    }

    protected override void Update()
    {
        if (Missing <= 0 && IsOnTop)
            GoBack();
    }

    /// <summary>The packs that hold nothing but what is missing.</summary>
    static List<ShopItem> GetShopItems(ExtraMoneyAlertData data)
    {
        var missing = data.DataEnough.Select(pair => pair.Currency).ToHashSet();
        return
        [
            .. DI.Need<GameState>()
                .ShopState.ShopItems.Where(item =>
                    ShopConfig.Looks.GetCurrencyConfig(item.Goods().CurrencyOf()) != null
                    && item.Data.Awards.All(award => missing.Contains(award.CurrencyOf()))
                ),
        ];
    }

    void ShowMissing() => ShowMissing(currentData.Currency, Math.Max(0, Math.Ceiling(Missing)));
}
