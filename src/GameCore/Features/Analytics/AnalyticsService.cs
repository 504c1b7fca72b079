using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>One outside service that collects reports. A derived one takes what it has a use for, and never throws.</summary>
[Kind]
public abstract class AnalyticsService
{
    public bool Enabled { get; set; } = true;

    public abstract void SendEvent(string name, Dictionary<string, object?>? parameters);

    /// <param name="value">A text, a number or a switch.</param>
    public virtual void AddToUserProfile(string key, object value) { }

    public virtual void AddCounterToUserProfile(string key, double delta) { }

    /// <summary>The player leaves, perhaps for good.</summary>
    public virtual void ReportUserProfile() { }

    public virtual void SetUserProfileId(string? id) { }

    public virtual void ReportScreenViewEcommerceEvent(CommerceScreenView screenView) { }

    public virtual void ReportProductCardViewEcommerceEvent(CommerceProduct product, CommerceScreenView? screenView) { }

    public virtual void ReportProductDetailsViewEcommerceEvent(CommerceProduct product, CommerceReferrer? referrer) { }

    public virtual void ReportBeginCheckoutEcommerceEvent(CommerceOrder order) { }

    public virtual void ReportPurchaseEcommerceEvent(CommerceOrder order) { }
}
