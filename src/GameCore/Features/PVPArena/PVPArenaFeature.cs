namespace Vendral.GameCore.Features.PVPArena;

/// <summary>Seasons of the arena; there are none yet.</summary>
public sealed class PVPArenaFeature() : Feature(FeatureDependencyType.PVPArena, "PVP Arena Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.CoreDefaults, FeatureDependencyType.GameServer];
}
