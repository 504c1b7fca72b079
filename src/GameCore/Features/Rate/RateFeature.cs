namespace Vendral.GameCore.Features.Rate;

/// <summary>The question how players like the game; nobody asks it yet.</summary>
public sealed class RateFeature() : Feature(FeatureDependencyType.Rate, "Rate Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];
}
