/*
 * Holds one amount per currency, together with the amount before the last change. A reading builds
 * both tables in layers, from zeros through the starting amounts to the saved values, and
 * SetCurrency moves them on from there. Changes are written out when CreateSaveData is next
 * called.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>What the player has of each currency.</summary>
public sealed class CurrenciesState : BaseState
{
    const string List = "cur_stt_arr";
    const string Type = "cur_stt_tp";
    const string Value = "cur_stt_vl";

    /// <summary>
    /// These have an entry even if neither the balance nor the save mentions them.
    /// </summary>
    static readonly CurrencyType[] always =
    [
        CurrencyType.Soft,
        CurrencyType.Soft2,
        CurrencyType.Hard,
        CurrencyType.SpeedTickets,
        CurrencyType.Keys,
    ];

    readonly OrderedDictionary<CurrencyType, PDouble> currencies = [];
    readonly Dictionary<CurrencyType, PDouble> prevValuesCurrencies = [];

    public override string Key => "cur_stt_sk";
    public IReadOnlyDictionary<CurrencyType, PDouble> Currencies => currencies;

    /// <summary>The amounts before their last change.</summary>
    public IReadOnlyDictionary<CurrencyType, PDouble> PrevValuesCurrencies => prevValuesCurrencies;

    /// <summary>What the save lacks begins as it does for a new player.</summary>
    public override void ReadSaveData(JsonNode data)
    {
        currencies.Clear();
        var start = DI.Need<HubConfig>().CurrenciesConfig.StartCurrencies;
        // Later layers overwrite earlier ones: with a start of 100 and a saved 40, the player has
        // 40. If the save lists a type twice, the last entry wins.
        foreach (var type in always)
            Set(type, 0);
        foreach (var currency in start)
            Set(currency.Currency, currency.Amount);
        foreach (var currency in data.Get(List) as JsonArray ?? [])
            Set((CurrencyType)currency.Int(Type), currency.Double(Value));

        // Both tables get the same amount, so a reading does not look like a change.
        void Set(CurrencyType type, PDouble amount) => currencies[type] = prevValuesCurrencies[type] = amount;
    }

    public override void CreateSaveData(JsonObject data) =>
        data[List] = new JsonArray([
            .. currencies.Select(c => new JsonObject { [Type] = (int)c.Key, [Value] = c.Value.Value }),
        ]);

    /// <summary>
    /// Replaces the amount rather than adding to it. The old one is copied first: going from 50 to
    /// 30 leaves 50 in PrevValuesCurrencies.
    /// </summary>
    public void SetCurrency(CurrencyType type, PDouble amount)
    {
        prevValuesCurrencies[type] = GetCurrency(type);
        currencies[type] = amount;
    }

    public PDouble GetCurrency(CurrencyType type) => currencies.GetValueOrDefault(type);
}
