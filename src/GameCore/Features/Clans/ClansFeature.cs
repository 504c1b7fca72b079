/*
 * Declares the clans feature by its type and name together with the features it depends on, and
 * adds no state or behaviour of its own.
 */
namespace Vendral.GameCore.Features.Clans;

/// <summary>Clans; there are none yet.</summary>
public sealed class ClansFeature() : Feature(FeatureDependencyType.Clans, "Clans Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.GameServer,
            FeatureDependencyType.Localization,
            FeatureDependencyType.Notifications,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];
}
