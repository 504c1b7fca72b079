namespace Vendral.GameCore.Features.BattlePass;

/// <summary>Battle passes; there are none yet.</summary>
public sealed class BattlePassFeature() : Feature(FeatureDependencyType.BattlePass, "BattlePass Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Analytics,
        ];
}
