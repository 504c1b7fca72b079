namespace Vendral.GameCore.Features.Ads;

/// <summary>Advertisements; there are none yet.</summary>
public sealed class AdsFeature() : Feature(FeatureDependencyType.Ads, "Ads Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.AppTracking,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];
}
