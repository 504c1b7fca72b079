using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>Takes events as they are, a profile that grows until the player leaves, and what he looks at and buys.</summary>
public sealed class AppMetricaAnalytics : AnalyticsService
{
    readonly List<Attribute> userProfile = [];

    /// <summary>Money is told even while the service is switched off.</summary>
    public static void SendVNAPurchaseEvent(PurchaseReport purchase) =>
        AnalyticsLog.Write(
            nameof(AppMetricaAnalytics),
            new
            {
                revenue = new
                {
                    price = purchase.Amount,
                    currency = CommercePrice.DollarUnit,
                    quantity = 1,
                    productId = purchase.ProductId,
                },
            }
        );

    public override void SendEvent(string name, Dictionary<string, object?>? parameters) =>
        AnalyticsLog.Write(this, new { @event = name, parameters });

    public override void AddToUserProfile(string key, object value) => userProfile.Add(new(key, value, null));

    public override void AddCounterToUserProfile(string key, double delta) => userProfile.Add(new(key, null, delta));

    public override void ReportUserProfile()
    {
        AnalyticsLog.Write(this, new { profile = userProfile });
        ResetProfile();
    }

    public override void SetUserProfileId(string? id) => AnalyticsLog.Write(this, new { user = id ?? "null" });

    public override void ReportScreenViewEcommerceEvent(CommerceScreenView screenView) =>
        AnalyticsLog.Write(this, new { shows = Ecommerce.Screen(screenView) });

    public override void ReportProductCardViewEcommerceEvent(CommerceProduct product, CommerceScreenView? screenView) =>
        AnalyticsLog.Write(this, new { card = Ecommerce.Product(product), screen = Ecommerce.Screen(screenView) });

    public override void ReportProductDetailsViewEcommerceEvent(CommerceProduct product, CommerceReferrer? referrer) =>
        AnalyticsLog.Write(this, new { details = Ecommerce.Product(product), referrer = Ecommerce.Referrer(referrer) });

    public override void ReportBeginCheckoutEcommerceEvent(CommerceOrder order) =>
        AnalyticsLog.Write(this, new { checkout = Ecommerce.Order(order) });

    public override void ReportPurchaseEcommerceEvent(CommerceOrder order) =>
        AnalyticsLog.Write(this, new { purchase = Ecommerce.Order(order) });

    /// <summary>Counters are told once, all else again each time.</summary>
    void ResetProfile() => userProfile.RemoveAll(a => a.Add != null);

    sealed record Attribute(string Key, object? Value, double? Add);
}
