/*
 * Starts the remote configuration module and gives the rest of the game its values, experiments
 * and patches. InitProcess creates the module, lets it synchronize and then has it settle which
 * answer to use. The readers pass through to that module and give empty results while there is
 * none. Experiment entries wait until the game connects to its core, because the subscription
 * status is read from there.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>Trials with a part of the players: which ones this player is in, and what they change for him.</summary>
public sealed class SplitTestingFeature(SplitTestingFeatureConfig config)
    : Feature(FeatureDependencyType.SplitTesting, "Split Testing Feature")
{
    /// <summary>
    /// Null until InitProcess has run, and for good where the configuration is missing, so the
    /// readers need their fallbacks.
    /// </summary>
    RemoteConfigSplitTestingModule? module;

    /// <summary>
    /// InitProcess looks up these three features, and does without any that it gets as null.
    /// </summary>
    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.Analytics, FeatureDependencyType.CoreDefaults, FeatureDependencyType.Save];

    public bool HasExperiments => Experiments.Count > 0;
    public IReadOnlyList<SplitTestingExperiment> Experiments => module?.Cache.Experiments ?? [];
    public IReadOnlyDictionary<string, string> Data => module?.Cache.Data ?? new Dictionary<string, string>();
    public IReadOnlyDictionary<string, string> DefaultData => config.ModuleConfiguration?.Defaults ?? [];
    public bool IsPendingExperimentsProcessed => module?.PendingExperimentsProcessed ?? false;

    public ConfigValue<string> GetValue(string key) => module?.GetValue(key) ?? ConfigValue<string>.None;

    /// <summary>
    /// The source of the text is kept beside the converted value. An empty text is converted too,
    /// and an exception from the converter reaches the caller.
    /// </summary>
    public ConfigValue<T> GetValue<T>(string key, Func<string, T> convert) =>
        GetValue(key) is { Value: { } text } found ? new(convert(text), found.Type) : ConfigValue<T>.None;

    public ConfigValue<T> GetValue<T>(string key, IConfigValueConverter<T> converter) =>
        GetValue(key, converter.Convert);

    /// <summary>A JSON Patch, for players in an experiment only. Null also where the value is no JSON.</summary>
    public JsonNode? GetPatch(string key)
    {
        try
        {
            // Without experiments the value is not even parsed. With them, a default can serve as
            // the patch as well, since GetValue falls back to it.
            return HasExperiments ? GetValue(key, new JsonValueConverter()).Value : null;
        }
        catch (JsonException e)
        {
            Logger.Warning(LogTag, $"{key}: {e.Message}");
            return null;
        }
    }

    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        if (config.ModuleConfiguration is not { } configuration)
            return AsyncResult.Failure(-1, "No split testing module initialized");
        var analytics = featureStorage.Analytics();
        // The constructor has loaded the kept answer by now, so the readers can already serve it
        // while the fetch is awaited. The local variable gives the handler below a module that is
        // not null.
        var started = module = new(configuration, new LocalRemoteConfig(featureStorage), analytics);
        if (analytics != null && featureStorage.GetFeature<SaveFeature>()?.SaveManager is { IsFirstLaunch: true } save)
        {
            Logger.Log(LogTag, $"Sending first launch time {save.FirstLaunchTime} to analytics");
            analytics.AddStringToUserProfile("first_launch_time", $"{save.FirstLaunchTime}");
        }
        var core = featureStorage.CoreDefaults();
        core?.OnGameConnectedToCore += OnGameConnected;
        // without an answer the kept one counts, so the start goes on either way
        await started.Synchronize();
        // Only after Synchronize: called earlier, it would judge the kept answer, and the fetched
        // one would then replace its choice.
        started.TakeWhatWorks();
        return default;

        void OnGameConnected()
        {
            // A connection before a successful synchronization sends nothing. After one sending
            // the second flag is set, so further connections do not repeat it.
            if (started is { IsSynchronized: true, PendingExperimentsProcessed: false })
                started.ProcessPendingExperiments(core?.GameAdapter?.HasSubscription ?? false);
        }
    }
}

public sealed class SplitTestingFeatureConfig : FeatureConfig
{
    public RemoteConfigSplitTestingConfiguration? ModuleConfiguration { get; init; }

    /// <summary>
    /// The same file and type that LocalRemoteConfig loads. The two must change together.
    /// </summary>
    public override IEnumerable<ParamsFile> ParamsFiles =>
        [ParamsFile.Of<Dictionary<string, JsonNode?>>(LocalRemoteConfig.FileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new SplitTestingFeature(this);
}

public static class SplitTestingFeatureExtensions
{
    public static SplitTestingFeature? SplitTesting(this IFeatureStorage features) =>
        features.GetFeature<SplitTestingFeature>();
}
