using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The client of the backend.</summary>
public sealed class TRZAFeature() : Feature(FeatureDependencyType.TRZA, "TRZA Feature")
{
    /// <summary>The player's country in two small letters.</summary>
    public string CurrentLocale => NativeUtils.GetLocaleRegion().ToLowerInvariant();

    /// <summary>Tells the server that the player agreed. There is none yet.</summary>
    public Task<AsyncResult> SignUpPrivacyPolicy(string playerId, string countryCode) =>
        Task.FromResult(AsyncResult.Failure(-1, "There is no backend."));
}

public sealed class TRZAFeatureConfig : FeatureConfig
{
    public override Feature CreateFeature(IAppEvents appEvents) => new TRZAFeature();
}
