namespace Vendral.GameCore.Features.GameServer;

/// <summary>The player among all others; nobody is asked yet.</summary>
public sealed class GameServerFeature() : Feature(FeatureDependencyType.GameServer, "Game Server Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Sessions,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];
}
