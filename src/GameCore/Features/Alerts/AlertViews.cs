using Vendral.GameCore.Features.Ads;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>Which view shows which popup, and from which template it is built. The first fitting row counts.</summary>
static class AlertViews
{
    public sealed record Row(Type Alert, Type Controller, string Template);

    static readonly Row[] rows =
    [
        Of<YesNoAlert, YesNoAlertController>("ui/alerts/YesNoAlert"),
        Of<ErrorAlert, ErrorAlertController>("ui/alerts/ErrorAlert"),
        Of<AppTrackingAlert, AppTrackingAlertController>("ui/alerts/AppTrackingAlert"),
        Of<GDPRAlert, GDPRAlertController>("ui/alerts/GDPRAlert"),
        Of<PlaybillAlert, PlaybillAlertController>("ui/alerts/PlaybillAlert"),
    ];

    public static Row? Find(Alert alert) => Array.Find(rows, r => r.Alert.IsInstanceOfType(alert));

    static Row Of<TAlert, TController>(string template)
        where TAlert : Alert
        where TController : AlertController => new(typeof(TAlert), typeof(TController), template);
}
