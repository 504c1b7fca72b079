using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

public enum GDPRStatus
{
    Success = 1,

    /// <summary>The backend knew of the agreement before.</summary>
    Duplicate = 2,
}

/// <summary>Tells the backend that a player agreed to the privacy policy.</summary>
sealed class PrivacyModule(NetworkBehaviour network) : Module
{
    public override string Abbreviation => "g";

    public async Task<AsyncResult<GDPRStatus>> ProcessPrivacyPolicySignUp(string playerId, string? countryCode)
    {
        var answer = await network.RequestPrivacyPolicyAgreement(playerId, countryCode);
        return answer.Success
            ? new((GDPRStatus)answer.Result.Int("status"))
            : new(answer.ErrorCodeOrDefault, answer.ErrorMessage);
    }
}
