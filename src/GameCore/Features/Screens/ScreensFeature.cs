namespace Vendral.GameCore.Features.Screens;

/// <summary>Owns the windows and pages of the framework.</summary>
public sealed class ScreensFeature() : Feature(FeatureDependencyType.Screens, "Screens Feature")
{
    /// <summary>There once the feature is ready.</summary>
    public ICoreScreensSystem CoreScreensSystem { get; private set; } = null!;

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        CoreScreensSystem = new ScreensController(initOptions.ScreensFeatureInitOptions!);
}

/// <summary>The layers over the game's screens, back to front.</summary>
public sealed record ScreensFeatureInitOptions(Node ClansRoot, Node CoreRoot);

public static class ScreensFeatureExtensions
{
    public static ScreensFeature? Screens(this IFeatureStorage features) => features.GetFeature<ScreensFeature>();
}
