using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Social;

/// <summary>Signs the player in to his account for games at the start. Whatever comes of it, the start goes on.</summary>
public sealed class SocialFeature(SocialConfig config, ISocialPlatform platform)
    : Feature(FeatureDependencyType.Social, "Social Feature")
{
    public const string CanceledKey = "Authentication canceled";

    const string LastStateAuthenticatedKey = "last_state_authenticated_play_service";

    public bool IsAuthenticated => platform.IsAuthenticated;

    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        var hasDeclined =
            config.DoNotReconnectToTheSaveCloud && Prefs.Get(LastStateAuthenticatedKey, "") == CanceledKey;
        if (config.AndroidEnabled && !hasDeclined)
            await Authenticate();
        return default;
    }

    public async Task<AsyncResult> Authenticate()
    {
        if (!config.AndroidEnabled)
            return AsyncResult.Failure(-1, "No active social platform");
        if (IsAuthenticated)
            return default;
        var answer = await platform.Authenticate();
        Prefs.Set(LastStateAuthenticatedKey, answer.ErrorMessage ?? "");
        Prefs.Save();
        return answer.Success
            ? default
            : AsyncResult.Failure(-1, $"Authenticate Failed With Message: {answer.ErrorMessage}");
    }
}

public sealed class SocialConfig : AlwaysOnFeatureConfig
{
    /// <summary>Off: nobody is signed in.</summary>
    public bool AndroidEnabled { get; init; }

    /// <summary>Who cancelled once is not asked at later starts.</summary>
    public bool DoNotReconnectToTheSaveCloud { get; init; }

    public override Feature CreateFeature(IAppEvents appEvents) => new SocialFeature(this, new LocalSocialPlatform());
}

/// <summary>The service that knows players' accounts.</summary>
public interface ISocialPlatform
{
    bool IsAuthenticated { get; }

    Task<AsyncResult> Authenticate();
}

/// <summary>Stands in for such a service: it signs in at once, unless the stand-ins' "sign_in" is "cancel".</summary>
public sealed class LocalSocialPlatform : ISocialPlatform
{
    public bool IsAuthenticated { get; private set; }

    public Task<AsyncResult> Authenticate()
    {
        IsAuthenticated = StandIns.All.Text("sign_in") != "cancel";
        return Task.FromResult(IsAuthenticated ? default : AsyncResult.Failure(-1, SocialFeature.CanceledKey));
    }
}
