using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Screens;

/// <summary>Owns the windows and pages of the framework.</summary>
public sealed class ScreensFeature(ScreensFeatureConfig? config = null)
    : Feature(FeatureDependencyType.Screens, "Screens Feature")
{
    ScreensController controller = null!;

    /// <summary>There once the feature is ready.</summary>
    public ICoreScreensSystem CoreScreensSystem => controller;

    /// <inheritdoc cref="ScreensController.ConnectGame"/>
    public void ConnectGame(Block<FragmentsSystemFactory>? fragmentsSystemConnector = null) =>
        controller.ConnectGame(fragmentsSystemConnector);

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        controller = new(config?.CoreScreens ?? new(), initOptions.ScreensFeatureInitOptions.Needed());
}

public sealed class ScreensFeatureConfig : FeatureConfig
{
    public CoreScreensConfiguration CoreScreens { get; init; } = new();

    public override Feature CreateFeature(IAppEvents appEvents) => new ScreensFeature(this);
}

/// <summary>The layers over the game's screens.</summary>
public sealed record ScreensFeatureInitOptions(Node ClansRoot, Node CoreRoot, Node? GameRoot = null);

public static class ScreensFeatureExtensions
{
    public static ScreensFeature? Screens(this IFeatureStorage features) => features.GetFeature<ScreensFeature>();
}
