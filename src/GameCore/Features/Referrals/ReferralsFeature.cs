namespace Vendral.GameCore.Features.Referrals;

/// <summary>Rewards for friends who came through the player; there are none yet.</summary>
public sealed class ReferralsFeature() : Feature(FeatureDependencyType.Referrals, "Referrals Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.CoreDefaults, FeatureDependencyType.TRZA, FeatureDependencyType.TRZAFiles];
}
