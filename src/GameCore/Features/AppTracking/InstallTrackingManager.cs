using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;

namespace Vendral.GameCore.Features.AppTracking;

/// <summary>Makes the game known to a service that tells where players come from.</summary>
public interface IAttributionRegistrar
{
    void Register();
}

/// <summary>A computer has no such service.</summary>
public sealed class AttributionRegistrarMock : IAttributionRegistrar
{
    public void Register() => Logger.Log(nameof(AttributionRegistrarMock), "Registered for attribution.");
}

/// <summary>Knows by which address the player came to the game, and by which he opened it now.</summary>
public interface IAttributionProvider
{
    /// <summary>It told them before.</summary>
    bool UrlReceived { get; }

    void GetAttributionUrl(Block<string> onSuccess, FailBlock onFail);

    void GetOpenUrl(Block<string> onSuccess, FailBlock onFail);
}

/// <summary>Wants to know where players come from.</summary>
public interface IInstallTrackingService
{
    void SendAttributionUrl(string url);

    void SendOpenUrl(string url);
}

/// <summary>Follows the player only while he allows it.</summary>
public interface IAppTracker
{
    void SetTrackingStatus(bool status);
}

/// <summary>Tells the services that count installations by which address the player came to the game.</summary>
public sealed class InstallTrackingManager(
    IReadOnlyList<IAttributionRegistrar> attributionRegistrars,
    IReadOnlyList<IAttributionProvider> attributionProviders,
    IReadOnlyList<IInstallTrackingService> trackingServices
)
{
    public void ProcessAttribution()
    {
        foreach (var registrar in attributionRegistrars)
            registrar.Register();
        SendAttributionToTrackingServices();
    }

    public void SendAttributionToTrackingServices()
    {
        if (trackingServices.Count == 0)
            return;
        foreach (var provider in attributionProviders.Where(p => !p.UrlReceived))
        {
            provider.GetAttributionUrl(Send((s, url) => s.SendAttributionUrl(url)), Failed);
            provider.GetOpenUrl(Send((s, url) => s.SendOpenUrl(url)), Failed);
        }
    }

    Block<string> Send(Action<IInstallTrackingService, string> send) =>
        url =>
        {
            if (url.Length > 0)
                foreach (var service in trackingServices)
                    send(service, url);
        };

    static void Failed(long code, string? message) => Logger.Log(nameof(InstallTrackingManager), message);
}

/// <summary>Tells analytics.</summary>
public sealed class AppMetricaTrackingService : IInstallTrackingService
{
    public void SendAttributionUrl(string url) =>
        AnalyticsLog.Write(nameof(AppMetricaAnalytics), new { referral = url });

    public void SendOpenUrl(string url) => AnalyticsLog.Write(nameof(AppMetricaAnalytics), new { opened = url });
}
