using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

public interface IFeatureStorage
{
    /// <summary>The first feature of this class; null when it is switched off.</summary>
    T? GetFeature<T>()
        where T : class;

    IReadOnlyList<Feature> AllFeatures { get; }
}

public static class FeatureStorageExtensions
{
    /// <summary>For a feature that the caller cannot do without: fails with its name where it is switched off.</summary>
    public static T Need<T>(this IFeatureStorage features)
        where T : class => features.GetFeature<T>().Needed();
}

/// <summary>Owns the features and starts them together, each as soon as those it needs are ready.</summary>
public sealed class FeatureStorage(params Feature[]? features) : IFeatureStorage
{
    readonly Feature[] features = [.. features ?? []];

    public IReadOnlyList<Feature> AllFeatures => features;

    public T? GetFeature<T>()
        where T : class
    {
        foreach (var feature in features)
            if (feature is T found)
                return found;
        return null;
    }

    /// <summary>
    /// Ends when all are ready, or when the first one fails. After a failure it can be called again; what is ready by then
    /// stays so.
    /// </summary>
    public async Task<AsyncResult> Initialize(FeaturesInitOptions initOptions)
    {
        await Wait.NextFrame();
        var hasFailed = FeatureDependencyChecker.CheckCyclicDependencies(features);
        var ready = 0;
        foreach (var feature in features)
            Start(feature).Forget();
        await Wait.Until(() => hasFailed || ready == features.Length);
        return hasFailed ? AsyncResult.Failure(-1, null) : default;

        async Task Start(Feature feature)
        {
            await Wait.Until(() => hasFailed || this.CheckDependencies(feature.DependencyMask));
            if (hasFailed)
                return;
            // left over from a failed attempt: its answer says nothing about this one
            if (feature.InitState == InitializeState.Initializing)
                await feature.Initialize(initOptions, this);
            var (code, message) = await feature.Initialize(initOptions, this);
            if (code is null or 0)
            {
                ready++;
                return;
            }
            Logger.Exception($"Error init feature. Name: {feature.Name}. code:{code} message:{message}");
            hasFailed = true;
        }
    }
}

public static class FeatureDependencyChecker
{
    /// <summary>Whether two features wait for each other.</summary>
    public static bool CheckCyclicDependencies(IReadOnlyList<Feature> features)
    {
        foreach (var feature in features)
        foreach (var needed in feature.DependencyMask ?? [])
        {
            var other = features.FirstOrDefault(f => f.FeatureDependencyType == needed);
            if (other?.DependencyMask?.Contains(feature.FeatureDependencyType) != true)
                continue;
            Logger.Error(
                nameof(FeatureDependencyChecker),
                $"Features have cyclic dependencies!\n[{feature.FeatureDependencyType}] <-> [{needed}]"
            );
            return true;
        }
        return false;
    }

    /// <summary>A feature that is switched off keeps nobody waiting.</summary>
    public static bool CheckDependencies(this IFeatureStorage storage, FeatureDependencyType[]? mask) =>
        mask == null || mask.All(storage.CheckFeatureInitialized);

    public static bool CheckFeatureInitialized(this IFeatureStorage storage, FeatureDependencyType type) =>
        storage.AllFeatures.All(f => f.FeatureDependencyType != type || f.InitState == InitializeState.Initialized);
}
