using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>Keeps the passes of the parameters file. The game starts them, gives them points and sells them.</summary>
public sealed class BattlePassFeature(BattlePassFeatureConfig featureConfig)
    : SaveableFeature<BattlePassState>(FeatureDependencyType.BattlePass, "bttlpss", "BattlePass Feature")
{
    readonly OrderedDictionary<int, IBattlePassInstance> battlePassInstances = [];
    readonly List<TRZAShopItem> battlePassShopItemList = [];

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Analytics,
        ];

    /// <summary>By id, in the order of the file.</summary>
    public IReadOnlyDictionary<int, IBattlePassInstance> BattlePassInstances => battlePassInstances;

    /// <summary>Each sells the pass of its own id. Empty until the game connects.</summary>
    public IReadOnlyList<TRZAShopItem> BattlePassShopItemList => battlePassShopItemList;

    public IBattlePassInstance? GetBattlePassInstance(int battlePassId) =>
        battlePassInstances.GetValueOrDefault(battlePassId);

    public TRZAShopItem? GetShopItem(int battlePassId) => battlePassShopItemList.Find(item => item.Id == battlePassId);

    protected override Task<AsyncResult> InitProcess(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        var config = featureStorage.LoadParams<BattlePassConfig>(featureConfig.ParamsFileName);
        // to go on without passes would drop them from the save, bought ones too
        if (config.BattlePassData == null)
            config = RemoteParameters.ReadShipped<BattlePassConfig>(featureConfig.ParamsFileName);
        if (config.BattlePassData == null)
            return Task.FromResult(AsyncResult.Failure(-1, "There are no passes."));
        foreach (var entry in config.BattlePassData)
            Add(entry, featureStorage);
        var core = featureStorage.Need<CoreDefaultsFeature>();
        core.OnGameConnectedToCore += () => OnGameConnected(core, config);
        return base.InitProcess(initOptions, featureStorage);
    }

    public override void SaveNotFound()
    {
        foreach (var pass in battlePassInstances.Values)
            pass.Reset();
    }

    protected override void Restored()
    {
        foreach (var (id, pass) in battlePassInstances)
            pass.FromJson(State.GetValueOrDefault($"{id}"));
    }

    /// <summary>Those that the present file lacks stay as they were read: another version may have them again.</summary>
    protected override void Saving()
    {
        foreach (var (id, pass) in battlePassInstances)
            State[$"{id}"] = pass.ToJson();
    }

    void Add(BattlePassDataConfig entry, IFeatureStorage features)
    {
        var chronometer = features.Need<ChronometerFeature>();
        IBattlePassInstance? pass = entry switch
        {
            { StagesList.Count: 0 } => null,
            { Type: BattlePassType.Default } => new BattlePassInstance(entry, Now, features.Alerts()),
            { Type: BattlePassType.Season } => new SeasonBattlePassInstance(entry, Now, features.Alerts()),
            _ => null,
        };
        if (pass == null || !battlePassInstances.TryAdd(entry.Id, pass))
            Logger.Error(Name, $"The pass {entry.Id} is left out: it needs a known type, stages and an id of its own.");

        long Now() => chronometer.TotalTime;
    }

    void OnGameConnected(CoreDefaultsFeature core, BattlePassConfig config)
    {
        foreach (var pass in battlePassInstances.Values)
            pass.InjectAdapters(core.GameAdapter, core.AnalyticsAdapter);
        battlePassShopItemList.AddRange(
            config.ShopDataList.Select(json => new TRZAShopItem(json) { Icon = featureConfig.StoreIcon })
        );
    }
}

/// <summary>What each pass has saved, by its id.</summary>
public sealed class BattlePassState : Dictionary<string, JsonNode?>;

public sealed class BattlePassFeatureConfig : FeatureConfig
{
    public const string ShippedParams = "battle_pass.json";

    public string ParamsFileName { get; init; } = ShippedParams;

    /// <summary>The picture of a pass at the till.</summary>
    public string StoreIcon { get; init; } = "art/icons#pass";

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<BattlePassConfig>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new BattlePassFeature(this);
}

public static class BattlePassFeatureExtensions
{
    public static BattlePassFeature? BattlePass(this IFeatureStorage features) =>
        features.GetFeature<BattlePassFeature>();
}
