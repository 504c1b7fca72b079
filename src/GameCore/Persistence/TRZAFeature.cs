using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Persistence;

/// <summary>The client of the backend.</summary>
public sealed class TRZAFeature() : Feature(FeatureDependencyType.TRZA, "TRZA Feature")
{
    /// <summary>The player's country in two small letters; null where the computer tells none.</summary>
    public string? CurrentLocale => Device.Region is { Length: > 0 } region ? region.ToLowerInvariant() : null;

    /// <summary>Tells the server that the player agreed. There is none yet.</summary>
    public Task<AsyncResult> SignUpPrivacyPolicy(string playerId, string countryCode) =>
        Task.FromResult(AsyncResult.Failure(-1, "There is no backend."));
}
