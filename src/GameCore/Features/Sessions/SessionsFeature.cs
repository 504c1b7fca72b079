using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Sessions;

/// <summary>Gives each run of the program an id that servers are told.</summary>
public sealed class SessionsFeature()
    : Feature(FeatureDependencyType.Sessions, "Sessions Feature"),
        ISessionInfoProvider
{
    public string SessionId { get; set; } = "";

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        SessionId = GuidUtils.Generate();
    }
}

public static class SessionsFeatureExtensions
{
    public static SessionsFeature Sessions(this IFeatureStorage features) => features.Need<SessionsFeature>();
}
