using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Scaling;

namespace Vendral.GameCore;

/// <summary>The framework's face: reaches the features from everywhere.</summary>
public static class VNGC
{
    static State Current => Context.Current.Part<State>();

    /// <summary>Holds none until the framework is set up, which a battle that fights itself never does.</summary>
    public static IFeatureStorage Features => Current.Features ?? Current.None;

    public static bool IsInternalInitiated => Current.Features != null;

    public static IAppEvents AppEvents => Current.AppEvents;

    /// <summary>Also there before the framework is set up.</summary>
    public static LocalizationFeature Localization =>
        Features.GetFeature<LocalizationFeature>() ?? (Current.Localization ??= new(null));

    public static ApplicationSettings AppSettings => ApplicationSettings.Current;

    /// <summary>Sets the framework up; only the first call counts. No feature starts.</summary>
    public static void InternalInit(FeatureStorage features, ApplicationSettings? settings = null)
    {
        if (IsInternalInitiated)
            return;
        Current.Features = features;
        ApplicationSettings.Current = settings ?? new();
    }

    /// <summary>
    /// Starts all features once the pictures that they show are ready. The player is told of each failure and tries
    /// again.
    /// </summary>
    public static async Task Initialize(FeaturesInitOptions initOptions, params ResourceCache[] caches)
    {
        var features = Current.Features ?? throw new InvalidOperationException("There are no features yet.");
        var alerts = features.Alerts();
        while (await Start(features, initOptions, caches) is { Success: false } failure)
        {
            var (code, message) = failure;
            Logger.Exception($"ErrorAlert. VNGC. Error in IntializyAsync. code:{code} message:{message}");
            var retry = alerts.AskToRetry(failure.ErrorCodeOrDefault);
            initOptions.OnError.SafeInvoke(failure);
            await retry;
        }
    }

    /// <summary>Ends the program after everyone saved, or asks first when that cannot be done.</summary>
    public static void Quit() => Device.Leave();

    static async Task<AsyncResult> Start(
        FeatureStorage features,
        FeaturesInitOptions initOptions,
        ResourceCache[] caches
    )
    {
        await Task.WhenAll(caches.Select(c => c.Initialize()));
        var errors = string.Join('\n', caches.Select(c => c.ErrorMessage).Where(m => m.Length > 0));
        return errors.Length > 0 ? AsyncResult.Failure(-1, errors) : await features.Initialize(initOptions);
    }

    sealed class State
    {
        public readonly AppEvents AppEvents = new();
        public readonly FeatureStorage None = new();
        public FeatureStorage? Features;
        public LocalizationFeature? Localization;
    }
}
