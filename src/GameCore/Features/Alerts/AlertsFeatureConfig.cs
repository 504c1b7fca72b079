using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>What the framework's own popups look like.</summary>
[Kind]
public sealed class AlertsFeatureConfig : AlwaysOnFeatureConfig
{
    public CoreAlertsParams AlertsParams { get; init; } = new();
    public AppTrackingAlertParams AppTrackingAlertParams { get; init; } = new();
    public AdditionalInformationAlertParams AdditionalInformationAlertParams { get; init; } = new();
    public AwardsConfig AwardsConfig { get; init; } = new();

    public override Feature CreateFeature(IAppEvents appEvents) => new AlertsFeature(this);
}

/// <summary>The looks of questions. Templates stand in each subject's <see cref="AlertRow"/>s.</summary>
public sealed class CoreAlertsParams
{
    public YesNoAlertViewDataParams YesNoAlertViewDataParams { get; init; } = new();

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
public sealed class YesNoAlertViewData : ILoaded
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

    /// <summary>Without one of these styles the question could not be asked.</summary>
    void ILoaded.Loaded()
    {
        if (!Check.Running)
            return;
        try
        {
            _ = (Styles.Get(BackgroundName), Styles.Get(ButtonSpriteName), Styles.Text(ButtonSpriteName));
        }
        catch (FormatException e)
        {
            Check.Report(new("config/features/alerts.json", 0, $"{AlertType} questions: {e.Message}"));
        }
    }
}

public sealed class AppTrackingAlertParams
{
    /// <summary>The text that names the game; without one the application's name.</summary>
    public string AppNameKey { get; init; } = "";
    public AddressableSprite IconSprite { get; init; } = new("");
}

public sealed class AdditionalInformationAlertParams
{
    /// <summary>The text that names the game; without one the application's name.</summary>
    public string ApplicationNameKey { get; init; } = "";

    [Optional]
    public AddressableSprite? IconSprite { get; init; }
}

/// <summary>Which rewards of a promo code are shown, in which order.</summary>
public sealed class AwardsConfig
{
    public AddressableSprite? BackgroundImage { get; init; }
    public AwardData[] AwardsDataList { get; init; } = [];
}

public sealed class AwardData
{
    /// <summary>The key under which a code tells of the reward.</summary>
    public string Id { get; init; } = "";
    public string Template { get; init; } = "";
}
