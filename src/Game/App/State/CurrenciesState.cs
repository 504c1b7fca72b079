/*
 * Two maps are kept side by side, the present amounts and those before the last change, and
 * SetCurrency moves them together. Init must come first, to fill both from the hub's
 * configuration.
 */
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.App.State;

/// <summary>What the player has of each currency.</summary>
public sealed class CurrenciesState
{
    readonly Dictionary<CurrencyType, PDouble> currencies = [];
    readonly Dictionary<CurrencyType, PDouble> prevValuesCurrencies = [];

    public IReadOnlyDictionary<CurrencyType, PDouble> Currencies => currencies;

    /// <summary>The amounts before their last change.</summary>
    public IReadOnlyDictionary<CurrencyType, PDouble> PrevValuesCurrencies => prevValuesCurrencies;

    /// <summary>
    /// Both maps get the same amount, so the start does not look like a change.
    /// </summary>
    public void Init()
    {
        var start = DI.Get<HubConfig>("core")!.CurrenciesConfig;
        foreach (
            var type in new[]
            {
                CurrencyType.Soft,
                CurrencyType.Soft2,
                CurrencyType.Hard,
                CurrencyType.SpeedTickets,
                CurrencyType.Keys,
            }
        )
            currencies[type] = prevValuesCurrencies[type] = start.GetStartCurrency(type);
    }

    /// <summary>
    /// The old amount is saved before it is overwritten: going from 100 to 70 leaves 100 in the
    /// previous values.
    /// </summary>
    public void SetCurrency(CurrencyType type, PDouble amount)
    {
        prevValuesCurrencies[type] = GetCurrency(type);
        currencies[type] = amount;
    }

    /// <summary>
    /// A currency that was never set reads as the default value.
    /// </summary>
    public PDouble GetCurrency(CurrencyType type) => currencies.GetValueOrDefault(type);
}
