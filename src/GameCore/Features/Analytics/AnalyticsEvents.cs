/*
 * Gives names and parameters to the events of the framework and passes them to AnalyticsFeature.
 * Most methods end in Send, which puts the player and the config version in front and calls
 * SendEvent. The currency methods differ only in the verb and in the key of the amount, and share
 * Currency for the rest. ReportHardware sends no event but fills the user profile.
 */
namespace Vendral.GameCore.Features.Analytics;

/// <summary>The events that the framework itself reports.</summary>
public static class AnalyticsEvents
{
    /// <summary>
    /// The day is itself a key with an inner dictionary: day 3 and amount 50 give 3: {amount: 50}.
    /// </summary>
    public static void DayHardCurrency(this AnalyticsFeature analytics, string day, string amount) =>
        analytics.Send("day_hard_currency", new() { [day] = new Dictionary<string, object?> { ["amount"] = amount } });

    /// <param name="extra">Follows behind the amounts.</param>
    public static void AddCurrency(
        this AnalyticsFeature analytics,
        string name,
        string currentAmount,
        string amount,
        params (string Key, object? Value)[] extra
    ) => analytics.Currency("add", name, currentAmount, "add_amount_currency", amount, extra);

    /// <inheritdoc cref="AddCurrency"/>
    public static void SpendCurrency(
        this AnalyticsFeature analytics,
        string name,
        string currentAmount,
        string amount,
        params (string Key, object? Value)[] extra
    ) => analytics.Currency("spend", name, currentAmount, "spend_amount_currency", amount, extra);

    /// <inheritdoc cref="AddCurrency"/>
    public static void ReplaceCurrency(
        this AnalyticsFeature analytics,
        string name,
        string currentAmount,
        string amount,
        params (string Key, object? Value)[] extra
    ) => analytics.Currency("replace", name, currentAmount, "new_amount_currency", amount, extra);

    /// <summary>
    /// Calls SendEvent directly, so the event has the given id alone and no config version.
    /// </summary>
    public static void ReportFirstTouch(this AnalyticsFeature analytics, string playerId) =>
        analytics.SendEvent("first_tap_in_the_game", new() { ["player_id"] = playerId });

    /// <summary>
    /// The choice is told by the key; its value is null.
    /// </summary>
    public static void ReportSelectedSave(this AnalyticsFeature analytics, bool cloudSaveIsSelect) =>
        analytics.Send("choose_save_alert", new() { [cloudSaveIsSelect ? "cloud_choosen" : "local_choosen"] = null });

    public static void ReportShopOpened(this AnalyticsFeature analytics) => analytics.Send("open_shop");

    public static void ReportPostInstall(this AnalyticsFeature analytics) => analytics.Send("Post install");

    public static void ReportHardware(this AnalyticsFeature analytics)
    {
        analytics.AddStringToUserProfile("graphics_type", Device.Graphics.Type);
        analytics.AddStringToUserProfile("graphics_version", Device.Graphics.Version);
        analytics.AddNumberToUserProfile("system_memory_size", Device.MemoryMb);
    }

    /// <summary>
    /// For verb add and name gold the event is add_gold_currency, with the amount under
    /// add_amount_currency.
    /// </summary>
    static void Currency(
        this AnalyticsFeature analytics,
        string verb,
        string name,
        string currentAmount,
        string amountKey,
        string amount,
        (string Key, object? Value)[] extra
    )
    {
        var parameters = new Dictionary<string, object?>
        {
            ["day"] = analytics.Day,
            ["session"] = analytics.Session,
            ["current_amount_currency"] = currentAmount,
            [amountKey] = amount,
        };
        // An extra with a key that is taken, such as day, is left out, where Add would throw.
        foreach (var (key, value) in extra)
            parameters.TryAdd(key, value);
        analytics.Send($"{verb}_{name}_currency", parameters);
    }

    /// <summary>With the player and the version of the balance in front.</summary>
    public static void Send(
        this AnalyticsFeature analytics,
        string name,
        Dictionary<string, object?>? parameters = null
    )
    {
        // The basic values go in first and win over the same key in parameters; a player id that
        // is empty is not added, so the caller's own then gets in.
        var all = analytics.CreateDictionaryParameters();
        foreach (var (key, value) in parameters ?? [])
            all.TryAdd(key, value);
        analytics.SendEvent(name, all);
    }
}
