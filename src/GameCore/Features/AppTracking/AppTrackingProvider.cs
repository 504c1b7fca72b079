using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.AppTracking;

/// <summary>What the system says about following the player for advertisements.</summary>
public abstract class AppTrackingProvider
{
    public abstract Task<AsyncResult<AppTrackingStatus>> GetAppTrackingStatusAsync();

    public abstract Task<AsyncResult<bool>> GetAdvertisingIdAvailability();

    public abstract Task<AsyncResult<string>> GetAdvertisingIdAsync();

    /// <summary>The system asks the player itself.</summary>
    public abstract Task<AsyncResult<AppTrackingStatus>> RequestAppTrackingAuthorizationAsync();

    /// <summary>Opens the place where he can change his mind.</summary>
    public abstract void RequestAppTrackingSystemSettings();
}

/// <summary>
/// A computer asks nobody, so whoever agreed in the game has agreed. As a phone would, it knows that at the next start, too.
/// </summary>
public sealed class AppTrackingEditorProvider : AppTrackingProvider
{
    const string LogTag = "AppTracking";
    const string StatusKey = "trckng_stts";

    static AppTrackingStatus CurrentStatus
    {
        get => Prefs.Get(StatusKey, AppTrackingStatus.Undefined);
        set => Prefs.Set(StatusKey, value);
    }

    static bool IsAuthorized => CurrentStatus == AppTrackingStatus.Authorized;

    public override Task<AsyncResult<AppTrackingStatus>> GetAppTrackingStatusAsync() => Answer(CurrentStatus);

    public override Task<AsyncResult<bool>> GetAdvertisingIdAvailability() => Answer(IsAuthorized);

    /// <summary>A new one each time, so it leads nowhere.</summary>
    public override Task<AsyncResult<string>> GetAdvertisingIdAsync() =>
        Answer($"{(IsAuthorized ? Guid.NewGuid() : Guid.Empty)}");

    public override Task<AsyncResult<AppTrackingStatus>> RequestAppTrackingAuthorizationAsync()
    {
        CurrentStatus = AppTrackingStatus.Authorized;
        Logger.Log(LogTag, "Requested authorization, allowing in editor");
        return GetAppTrackingStatusAsync();
    }

    public override void RequestAppTrackingSystemSettings() => Logger.Log(LogTag, "Open system settings");

    static Task<AsyncResult<T>> Answer<T>(T value) => Task.FromResult(new AsyncResult<T>(value));
}
