/*
 * Reads and writes one balance through the two delegates it is given, and holds no copy of it.
 * Adding, spending and replacing each report to statistics first and then write through Set.
 * Adding and spending first turn away negative amounts with a warning.
 */
using System.Globalization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.GameCore.Features.Store;

/// <summary>One currency, whose changes statistics may follow. The amount itself lies where the game saves it.</summary>
public sealed class ShopCurrency(int id, string nameForAnalytics, Func<PDouble> read, Action<PDouble> write)
{
    public int Id => id;
    public bool AlwaysSendAnalytics { get; init; }
    public bool IsHard { get; init; }

    /// <summary>
    /// Null unless the currency asks for statistics, so the calls through it are skipped.
    /// </summary>
    AnalyticsFeature? Analytics => AlwaysSendAnalytics ? VNGC.Features.Analytics() : null;

    public PDouble GetValue() => read();

    /// <summary>Answers the new balance; 0 for a negative amount, which changes nothing.</summary>
    public PDouble AddValue(PDouble amount)
    {
        if (IsRefused(amount))
            return default;
        // Must come before Set, because ToValueString reads the live balance: adding 50 to 100
        // reports "100" and "50", then writes 150.
        Analytics?.AddCurrency(nameForAnalytics, ToValueString("N0"), Whole(amount));
        return Set(GetValue() + amount);
    }

    /// <inheritdoc cref="AddValue"/>
    public PDouble SpendValue(PDouble amount)
    {
        if (IsRefused(amount))
            return default;
        Analytics?.SpendCurrency(nameForAnalytics, ToValueString("N0"), Whole(amount));
        return Set(GetValue() - amount);
    }

    /// <summary>
    /// Statistics get the old balance and the new one, not the difference.
    /// </summary>
    public PDouble ReplaceValue(PDouble newValue)
    {
        Analytics?.ReplaceCurrency(nameForAnalytics, ToValueString("N0"), Whole(newValue));
        return Set(newValue);
    }

    public string ToValueString(string? format = null) =>
        GetValue().Value.ToString(format, CultureInfo.InvariantCulture);

    static string Whole(double amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Zero is let through, so it is reported and written like any other amount.
    /// </summary>
    static bool IsRefused(PDouble amount)
    {
        if (amount < 0)
            Logger.Warning(nameof(ShopCurrency), "Negative value");
        return amount < 0;
    }

    /// <summary>
    /// Answers the value it was given and does not read it back through the delegate.
    /// </summary>
    PDouble Set(PDouble value)
    {
        write(value);
        return value;
    }
}
