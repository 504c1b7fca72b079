/*
 * Turns an offer's activation and history into a statistics event and posts it through the
 * adapter. OfferLifetimeManager calls it through the interface when it carries out a view or a
 * purchase. Both calls meet in Report and differ there only in the event name and the purchase
 * time. Nothing is kept between calls: session, day and time are asked for anew each time.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Offers;

public interface IAnalyticsProvider
{
    void ReportOfferView(
        OfferActivation activation,
        OfferActivationHistory history,
        IReadOnlyDictionary<string, string>? eventData
    );

    void ReportOfferPurchase(
        OfferActivation activation,
        OfferActivationHistory history,
        IReadOnlyDictionary<string, string>? eventData
    );
}

/// <summary>Tells statistics of views and purchases, each under the id of its offer.</summary>
public sealed class AnalyticsHelper(Func<long> session, IAnalyticsAdapter? adapter, ITimeProvider time)
    : IAnalyticsProvider
{
    public void ReportOfferView(
        OfferActivation activation,
        OfferActivationHistory history,
        IReadOnlyDictionary<string, string>? eventData
    ) => Report("offer_view", null, activation, history, eventData);

    /// <summary>
    /// The time counts from the start of this activation: started at 1000 and bought at 1090, it
    /// reports "90".
    /// </summary>
    public void ReportOfferPurchase(
        OfferActivation activation,
        OfferActivationHistory history,
        IReadOnlyDictionary<string, string>? eventData
    ) => Report("offer_purchase", time.CurrentTime - activation.StartTime, activation, history, eventData);

    /// <param name="purchaseTime">Seconds from the offer's start to its purchase; null for a view.</param>
    void Report(
        string name,
        long? purchaseTime,
        OfferActivation activation,
        OfferActivationHistory history,
        IReadOnlyDictionary<string, string>? eventData
    )
    {
        var fields = new Dictionary<string, object?>
        {
            ["purchase_kind"] = $"{activation.UserType}".ToUpperInvariant(),
        };
        if (purchaseTime != null)
            fields["purchase_time"] = $"{purchaseTime}";
        fields["session"] = $"{session()}";
        fields["day"] = $"{time.CurrentDay}";
        fields["view_count"] = $"{history.ViewCount}";
        fields["activation_count"] = $"{history.ActivationCount}";
        fields["purchase_count"] = $"{history.PurchaseCount}";
        // These come last, so a key such as "day" in the event's data replaces the value set
        // above.
        foreach (var (key, value) in eventData ?? new Dictionary<string, string>())
            fields[key] = value;
        // Without an adapter the event is dropped silently.
        adapter?.PostEvent(name, new() { [activation.Id] = fields }, default);
    }
}
