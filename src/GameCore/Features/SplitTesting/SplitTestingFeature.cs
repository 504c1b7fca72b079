namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>Trials with a part of the players; there are none yet.</summary>
public sealed class SplitTestingFeature() : Feature(FeatureDependencyType.SplitTesting, "Split Testing Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.Analytics, FeatureDependencyType.CoreDefaults, FeatureDependencyType.Save];
}
