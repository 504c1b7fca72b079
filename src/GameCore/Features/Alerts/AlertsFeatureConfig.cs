using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>What the framework's own popups look like.</summary>
[Kind]
public sealed class AlertsFeatureConfig : AlwaysOnFeatureConfig
{
    public CoreAlertsParams AlertsParams { get; init; } = new();
    public AppTrackingAlertParams AppTrackingAlertParams { get; init; } = new();

    public override Feature CreateFeature(IAppEvents appEvents) => new AlertsFeature(this);
}

/// <summary>The template of each popup's view, and the looks of questions.</summary>
public sealed class CoreAlertsParams
{
    public string YesNoAlert { get; init; } = "ui/alerts/YesNoAlert";
    public string ErrorAlert { get; init; } = "ui/alerts/ErrorAlert";
    public string GdprAlert { get; init; } = "ui/alerts/GDPRAlert";
    public string AppTrackingAlert { get; init; } = "ui/alerts/AppTrackingAlert";
    public string PlaybillAlert { get; init; } = "ui/alerts/PlaybillAlert";
    public YesNoAlertViewDataParams YesNoAlertViewDataParams { get; init; } = new();

    /// <summary>Null for a popup that the framework cannot show. A derived class must stand before its base.</summary>
    public string? TemplateOf(Alert alert) =>
        alert switch
        {
            Alerts.YesNoAlert => YesNoAlert,
            Alerts.ErrorAlert => ErrorAlert,
            GDPRAlert => GdprAlert,
            Alerts.AppTrackingAlert => AppTrackingAlert,
            Ads.PlaybillAlert => PlaybillAlert,
            _ => null,
        };

    /// <summary>The first one serves for a type without its own.</summary>
    public YesNoAlertViewData? ViewDataByType(AlertType type) =>
        Array.Find(YesNoAlertViewDataParams.ViewsData, v => v.AlertType == type)
        ?? YesNoAlertViewDataParams.ViewsData.FirstOrDefault();
}

public sealed class YesNoAlertViewDataParams
{
    public YesNoAlertViewData[] ViewsData { get; init; } = [];
}

/// <summary>How one type of question looks. White leaves a text the colour of its style.</summary>
public sealed class YesNoAlertViewData
{
    public AlertType AlertType { get; init; }
    public Colour HeaderColor { get; init; } = Colour.White;
    public Colour TextColor { get; init; } = Colour.White;
    public Colour OkButtonTextColor { get; init; } = Colour.White;
    public Colour CancelButtonTextColor { get; init; } = Colour.White;

    /// <summary>The style of the panel.</summary>
    public string BackgroundName { get; init; } = "panel";

    /// <summary>The style of the button that says yes.</summary>
    public string ButtonSpriteName { get; init; } = "button";
}

public sealed class AppTrackingAlertParams
{
    /// <summary>The text that names the game; without one the application's name.</summary>
    public string AppNameKey { get; init; } = "";
    public AddressableSprite IconSprite { get; init; } = new("");
}
