using System.Text.Json.Nodes;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Core;

/// <summary>Makes the <see cref="ClanCore"/>, keeps its entry of the save and hands it the game.</summary>
public sealed class ClansFeature(ClansFeatureConfig config)
    : Feature(FeatureDependencyType.Clans, "Clans Feature"),
        ICoreSaveable
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.GameServer,
            FeatureDependencyType.Localization,
            FeatureDependencyType.Notifications,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Screens,
        ];

    public override FeatureDependencyType[] Needs => [FeatureDependencyType.GameServer, FeatureDependencyType.Screens];

    /// <summary>With the entries of modules that are switched off, too.</summary>
    readonly SavedPart part = new("Clans");

    public ClanCore Core { get; private set; } = null!;
    public string SaveKey => "clns";

    public JsonNode? GenerateSaveData() => part.Write(Core.State.ToJson);

    public void PrepareFromSave(JsonNode? saveData) =>
        part.Read(
            saveData,
            saved =>
            {
                Core.State.FromJson(saved ?? new JsonObject());
                return Core.State.ToJson();
            }
        );

    public void SaveNotFound() { }

    public void SaveableSaveNotFound() { }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Core = new(config.Configuration, featureStorage.LoadParams<ClanParams>(config.ParamsFileName), featureStorage);
        featureStorage
            .Need<ScreensFeature>()
            .CoreScreensSystem.ConnectClans((root, factory) => new ClanPanelsController(root, factory));
        var defaults = featureStorage.Need<CoreDefaultsFeature>();
        defaults.OnGameConnectedToCore += () =>
        {
            if (defaults.GameAdapter is { } game)
                Core.ConnectWithGame(game, defaults.AnalyticsAdapter);
        };
    }
}

public sealed class ClansFeatureConfig : FeatureConfig
{
    public const string ShippedParams = "clans.json";

    public ClansConfiguration Configuration { get; init; } = new();
    public string ParamsFileName { get; init; } = ShippedParams;

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<ClanParams>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new ClansFeature(this);
}

public static class ClanFeatureExtensions
{
    public static ClansFeature? Clans(this IFeatureStorage features) => features.GetFeature<ClansFeature>();
}
