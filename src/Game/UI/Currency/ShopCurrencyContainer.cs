using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// The bar of screens that sell. It finds a gain by itself, and lets pieces fly from the last click unless a card has
/// sent its own.
/// </summary>
public sealed class ShopCurrencyContainer : CountingCurrencyContainer
{
    const float PauseBetweenPieces = .03f;

    /// <summary>What the counters show, or are counting up to.</summary>
    readonly Dictionary<CurrencyType, double> historyDic = [];
    readonly HashSet<CurrencyType> received = [];

    /// <summary>Its own screen lets its coins fly.</summary>
    static bool IsChestComing => DI.Need<Granter>().OpenedChests.Count > 0;

    public override void Init(CurrenciesViewConfig config, params BaseCurrencyManager[] currencyManagers)
    {
        base.Init(config, currencyManagers);
        received.Clear();
        foreach (var type in Enum.GetValues<CurrencyType>())
            historyDic[type] = GetCurrency(type);
    }

    public override void UpdateCurrency(CurrencyType type) => UpdateCurrencyManualAsync(type).Forget();

    public override void Receive(CurrencyType type, PieceFlight flight)
    {
        received.Add(type);
        base.Receive(type, flight);
    }

    public async Task UpdateCurrencyManualAsync(CurrencyType type)
    {
        // the card that sold it is heard after the wallet
        await Wait.NextFrame();
        await Wait.Until(() => Gone || !Router.IsLoadingActive);
        if (Gone)
            return;
        var (old, actual) = (historyDic[type], GetCurrency(type).Value);
        if (actual > old && IsInSight && !IsChestComing)
            ShowGain(type, old, actual, received.Contains(type) ? null : FromLastClick());
        else if (actual != old)
            ShowAtOnce(type);
        historyDic[type] = actual;
        received.Remove(type);
    }

    static PieceFlight FromLastClick() => new(UIButton.ClickPositionLast, 10, 17, PauseBetweenPieces);
}
