using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Sessions;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>Makes the client through which a player invites friends, and keeps its entry of the save.</summary>
public sealed class ReferralsFeature(ReferalsFeatureConfig config)
    : Feature(FeatureDependencyType.Referrals, "Referrals Feature"),
        ICoreSaveable
{
    /// <summary>The save does not wait for this feature, so its entry may come before there is a client.</summary>
    JsonNode? early;

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.CoreDefaults, FeatureDependencyType.TRZA, FeatureDependencyType.TRZAFiles];

    /// <summary>Null until the feature is ready.</summary>
    public IReferralsModule? Referrals { get; private set; }
    public string SaveKey => "rfrrls";

    public JsonNode? GenerateSaveData() => Referrals?.ToJson() ?? early?.DeepClone();

    public void PrepareFromSave(JsonNode? saveData)
    {
        if (Referrals == null)
            early = saveData?.DeepClone();
        else
            Referrals.FromJson(saveData);
    }

    public void SaveNotFound() { }

    public void SaveableSaveNotFound() { }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        var settings = featureStorage.LoadParams<ReferralsParameters>(config.ParamsFileName);
        Referrals = config.UseMockModule
            ? new ReferralsModuleMock(settings)
            : new ReferralsModule(settings, featureStorage.Need<SessionsFeature>());
        Referrals.FromJson(early);
        var coreDefaults = featureStorage.Need<CoreDefaultsFeature>();
        coreDefaults.OnGameConnectedToCore += () => Referrals.OnGameConnected(coreDefaults.AnalyticsAdapter);
    }
}

/// <summary>The server's address and secret are the user's <see cref="ServerSettings"/>.</summary>
public sealed class ReferalsFeatureConfig : FeatureConfig
{
    public string ParamsFileName { get; init; } = "referrals.json";

    /// <summary>Never for players: the mock pays without end.</summary>
    public bool UseMockModule { get; init; }

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<ReferralsParameters>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new ReferralsFeature(this);
}

public sealed class ReferralsParameters
{
    /// <summary>Crystals for each friend.</summary>
    public double InviteReward { get; init; }

    /// <summary>Seconds for which a loaded list of friends is used again.</summary>
    public long ReloadPeriod { get; init; }
}

public static class ReferralsExtensions
{
    /// <summary>Null in a game without invitations.</summary>
    public static IReferralsModule? Referrals(this IFeatureStorage features) =>
        features.GetFeature<ReferralsFeature>()?.Referrals;
}
