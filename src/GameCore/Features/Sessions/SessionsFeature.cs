using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Sessions;

/// <summary>Gives each run of the program an id that servers are told.</summary>
public sealed class SessionsFeature()
    : Feature(FeatureDependencyType.Sessions, "Sessions Feature"),
        ISessionInfoProvider
{
    public string SessionId { get; set; } = "";

    public override void InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage,
        Block? onSuccess,
        FailBlock? onFail
    )
    {
        SessionId = GuidUtils.Generate();
        Initialized();
        onSuccess.SafeInvoke();
    }
}

public static class SessionsFeatureExtensions
{
    public static SessionsFeature? Sessions(this IFeatureStorage features) => features.GetFeature<SessionsFeature>();
}
