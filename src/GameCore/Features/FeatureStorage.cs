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
    InitializeState initState;
    int attempt;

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
    /// Calls back once: when all are ready, or when the first one fails. After a failure it can be called again; what
    /// is ready by then stays so.
    /// </summary>
    public void Initialize(FeaturesInitOptions initOptions, Block? onSuccess, FailBlock? onFail)
    {
        if (initState != InitializeState.NotInitialized)
            return;
        initState = InitializeState.Initializing;
        InitializeFeatures(initOptions, onSuccess, onFail, ++attempt).Forget();
    }

    async Task InitializeFeatures(FeaturesInitOptions initOptions, Block? onSuccess, FailBlock? onFail, int own)
    {
        await Wait.NextFrame();
        if (FeatureDependencyChecker.CheckCyclicDependencies(features))
        {
            Fail();
            return;
        }
        var ready = 0;
        foreach (var feature in features)
            InitializeFeature(feature, initOptions, () => ready++, Fail, () => attempt == own && IsRunning).Forget();
        await Wait.Until(() => ready == features.Length || attempt != own || !IsRunning);
        if (attempt != own || !IsRunning)
            return;
        initState = InitializeState.Initialized;
        onSuccess.SafeInvoke();

        // what an earlier attempt reports late says nothing about this one
        void Fail()
        {
            if (attempt != own || !IsRunning)
                return;
            initState = InitializeState.NotInitialized;
            onFail.SafeInvoke();
        }
    }

    bool IsRunning => initState == InitializeState.Initializing;

    async Task InitializeFeature(
        Feature feature,
        FeaturesInitOptions initOptions,
        Block onSuccess,
        Action onFail,
        Func<bool> isWanted
    )
    {
        await Wait.Until(() => !isWanted() || this.CheckDependencies(feature.DependencyMask));
        if (!isWanted())
            return;
        if (feature.InitState == InitializeState.Initializing)
        {
            // left over from a failed attempt: it answers only that one
            await Wait.Until(() => feature.InitState != InitializeState.Initializing);
            if (feature.InitState == InitializeState.Initialized)
            {
                onSuccess();
                return;
            }
        }
        try
        {
            feature.Initialize(initOptions, this, onSuccess, Fail);
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            Fail(-1, e.Message);
        }

        void Fail(long code, string? message)
        {
            Logger.Exception($"Error init feature. Name: {feature.Name}. code:{code} message:{message}");
            onFail();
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
