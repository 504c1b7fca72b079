using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.AppTracking;

/// <summary>When the player is asked. All times are in seconds of play time.</summary>
public sealed record AppTrackingParameters
{
    public bool Enabled { get; init; }

    /// <summary>Of the question, for reports.</summary>
    public string Version { get; init; } = "";
    public long TimeBetweenAlerts { get; init; }
    public long MinOnlineTime { get; init; }
    public long MinOfflineTime { get; init; }
    public long MinSessionTime { get; init; }

    /// <summary>Only the system asks.</summary>
    public bool SkipGameAlert { get; init; }

    [JsonPropertyName("request_on_init")]
    public bool RequestAuthorizationOnInit { get; init; }

    [JsonPropertyName("repeat_attribution_check")]
    public bool RepeatAttributionCheckOnApprovedTracking { get; init; } = true;
}

/// <summary>How a question ended, or why it was not asked.</summary>
public enum AppTrackingAlertRequestStatus
{
    Undefined,
    Disabled,
    NotEnoughOnlineTime,
    NotEnoughOfflineTime,
    NotEnoughSessionTime,
    NotEnoughTimePassedFromPreviousAttempt,
    StatusRequestFailed,
    AuthorizationRequestFailed,
    AppTrackingRestricted,
    AppTrackingDenied,
    AppTrackingDecisionDelayed,
    AppTrackingAuthorized,
    StatusRequestFailedAfterSettings,
    AppTrackingAuthorizedAfterSettings,
    AppTrackingDeniedAfterSettings,
    AppTrackingRestrictedAfterSettings,
}

public static class AppTrackingAlertRequestStatusExtensions
{
    /// <summary>Where nobody asks, nobody objects.</summary>
    public static bool IsTrackingAuthorized(this AppTrackingAlertRequestStatus status) =>
        status
            is AppTrackingAlertRequestStatus.AppTrackingAuthorized
                or AppTrackingAlertRequestStatus.AppTrackingAuthorizedAfterSettings
                or AppTrackingAlertRequestStatus.Disabled;
}
