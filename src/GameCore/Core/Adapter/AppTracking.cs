namespace Vendral.GameCore.Core;

/// <summary>Whether the player lets others follow him.</summary>
public enum AppTrackingStatus
{
    Undefined,
    Restricted,
    Denied,
    Authorized,
}

public static class AppTrackingStatusExtensions
{
    public static bool ShouldRequestAuthorization(this AppTrackingStatus status) =>
        status == AppTrackingStatus.Undefined;

    public static bool CanLoadAds(this AppTrackingStatus status) => status != AppTrackingStatus.Undefined;
}

public interface IAppTrackingStatusProvider
{
    bool AuthorizationRequestedEarlier { get; }

    Task<AppTrackingStatus> GetStatusAsync();
}
