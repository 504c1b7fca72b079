namespace Vendral.GameCore.Features.DropItems;

/// <summary>Has the one system of the game, in the layer that the application has for it.</summary>
public sealed class DropItemSystemFeature(DropItemSystemConfiguration config)
    : Feature(FeatureDependencyType.DropItemSystem, "DropItemSystem Feature")
{
    /// <summary>Null before the start, and where the application has no such layer.</summary>
    public DropItemSystem? System { get; private set; }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        System = initOptions.DropItemSystemsRoot?.Add(new DropItemSystem(config));
}

public static class DropItemSystemFeatureExtensions
{
    public static DropItemSystem? DropItemSystem(this IFeatureStorage features) =>
        features.GetFeature<DropItemSystemFeature>()?.System;
}
