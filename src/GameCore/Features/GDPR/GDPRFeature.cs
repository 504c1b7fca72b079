using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GDPR;

/// <summary>Asks for the player's consent before the game begins, where the law wants it.</summary>
public sealed class GDPRFeature(GDPRFeatureConfig config, IConsentFlow? consentFlow)
    : Feature(FeatureDependencyType.GDPR, "GDPR Feature")
{
    IFeatureStorage features = null!;
    GDPRModule? module;
    Task? check;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.Localization,
            FeatureDependencyType.TRZA,
        ];

    /// <summary>
    /// Ends when the game may begin. Advertisers who ask themselves come first. One consent ends all waits for it.
    /// </summary>
    public Task CheckForGDPR(string playerId)
    {
        module ??=
            consentFlow != null
                ? new ApplovinMaxGDPRModule(config, features, consentFlow)
                : new DefaultGDPRModule(config, features, playerId);
        return check is { IsCompleted: false } ? check : check = module.CheckForGDPR();
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage) =>
        features = featureStorage;
}

/// <summary>One way to get the consent.</summary>
abstract class GDPRModule
{
    public abstract Task CheckForGDPR();
}

public sealed class GDPRFeatureConfig : AlwaysOnFeatureConfig
{
    /// <summary>Off: the game asks by itself, in place of the advertisers.</summary>
    public bool UseConsentFlow { get; init; } = true;

    /// <summary>When nobody can say where the player is, the computer's own region counts.</summary>
    public bool WorkWithoutInternet { get; init; } = true;

    /// <summary>Seconds of play time until advertisers ask again.</summary>
    public long TimeForGDPRAppear { get; init; } = 304 * DateUtils.SecondsInDay;

    public override Feature CreateFeature(IAppEvents appEvents) =>
        new GDPRFeature(this, UseConsentFlow ? new NoConsentFlow() : null);
}
