using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Sessions;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The way to the server that knows all players.</summary>
public sealed class GameServerFeature() : Feature(FeatureDependencyType.GameServer, "Game Server Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Sessions,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public ServerConnection Connection { get; private set; } = null!;

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        Connection = new(featureStorage.Sessions());
}

public sealed class GameServerFeatureConfig : FeatureConfig
{
    public override Feature CreateFeature(IAppEvents appEvents) => new GameServerFeature();
}

public static class GameServerFeatureExtensions
{
    public static GameServerFeature? GameServer(this IFeatureStorage features) =>
        features.GetFeature<GameServerFeature>();
}
