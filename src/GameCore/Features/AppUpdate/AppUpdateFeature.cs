/*
 * Runs two checks as the game starts. During InitProcess, an update that is demanded and found
 * raises an alert and keeps initialisation from ending. Once the core is connected,
 * CheckBundleVersion compares the running version with the one in State and, while news is unread,
 * queues a news alert with its gift. That alert calls back OnNewsRead, which settles the mark, the
 * gift and the save. The state carries the mark from one start to the next.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Rewards;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.AppUpdate;

/// <summary>Holds the start of a version that the backend no longer accepts, and tells once what a new version brings.</summary>
public sealed class AppUpdateFeature(AppUpdateFeatureConfig config, IAppUpdater appUpdater)
    : SaveableFeature<AppUpdateFeatureState>(
        FeatureDependencyType.AppUpdate,
        "Vendral.GameCore.Features.AppUpdate.AppUpdateFeature",
        "AppUpdate Feature"
    )
{
    AppUpdateFeatureParams parameters = new();
    AlertsFeature alerts = null!;
    RewardsFeature rewardsFeature = null!;
    SaveFeature saveFeature = null!;
    /// <summary>
    /// Tells a first start from a return: SaveNotFound sets it, Restored clears it, and
    /// CheckBundleVersion reads it, so the save must be looked up before the core connects.
    /// </summary>
    bool newSave;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Alerts,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Rewards,
        ];

    public override FeatureDependencyType[] Needs => [FeatureDependencyType.Rewards];

    public AppUpdateNewsView AppUpdateNewsView => config.AppUpdateNewsViewConfig;

    /// <summary>Never ends where an update is both demanded and to be had.</summary>
    protected override async Task<AsyncResult> InitProcess(
        FeaturesInitOptions initOptions,
        IFeatureStorage featureStorage
    )
    {
        alerts = featureStorage.Alerts();
        saveFeature = featureStorage.Need<SaveFeature>();
        rewardsFeature = featureStorage.Need<RewardsFeature>();
        featureStorage.Need<CoreDefaultsFeature>().OnGameConnectedToCore += CheckBundleVersion;
        parameters = featureStorage.LoadParams<AppUpdateFeatureParams>(AppUpdateFeatureParams.FileName);
        // The updater is asked only when an update is demanded; otherwise the start goes on
        // without waiting for it.
        if (featureStorage.TRZA() is { NeedForceUpdate: true } && await FindUpdate())
        {
            // Not awaited, since the next line holds the start in any case: nothing completes that
            // task, even when the update fails or is not begun automatically.
            OnUpdateDetected().Forget();
            await new TaskCompletionSource().Task;
        }
        return default;
    }

    public override void SaveNotFound() => newSave = true;

    protected override void Restored() => newSave = false;

    async Task<bool> FindUpdate()
    {
        Logger.Log(nameof(AppUpdateFeature), "Checking for updates");
        var found = await appUpdater.CheckUpdates();
        if (!found.Success)
            Logger.Log(nameof(AppUpdateFeature), "Failed to check app update");
        return found.Result;
    }

    async Task OnUpdateDetected()
    {
        alerts.AddAlert(new AppUpdateAlert());
        if (!config.AutoStartUpdate || !appUpdater.CanStartImmediateUpdate)
            return;
        if (await appUpdater.StartImmediateUpdate() is { Success: false } failure)
            Logger.Log(Name, $"Failed to update app: {failure.ErrorCode}, {failure.ErrorMessage}");
    }

    void CheckBundleVersion()
    {
        // A changed version decides the mark anew, while an unchanged one keeps it, so unread news
        // comes back. From "1.0" to "1.1" with a restored save gives true; a new save gives what
        // ShowNewUpdateAlertForNewUsers says.
        if (State.LastBundleVersion != Device.Version)
            State.HasUnreadNews = !newSave || parameters.ShowNewUpdateAlertForNewUsers;
        State.LastBundleVersion = Device.Version;
        // Clears an older mark too when the switch is off. The version is already noted by then,
        // so once this is saved, turning the switch on later does not bring the same version's
        // news back.
        State.HasUnreadNews &= parameters.ShowNewUpdateAlert;
        if (!State.HasUnreadNews)
            return;
        var gift = rewardsFeature.GenerateRewardsFromJson(parameters.Rewards, RewardContext.AppUpdateContext);
        alerts.AddAlert(new AppUpdateNewsAlert(parameters, gift, isTaken => OnNewsRead(gift, isTaken)));
    }

    /// <summary>
    /// The mark and the gift go into one save: a game that ends before it tells the news again, and so does the next start
    /// after the player has left the gift.
    /// </summary>
    void OnNewsRead(RewardSet gift, bool isTaken)
    {
        // The && binds first: this leaves when the news is already read, or when a gift that holds
        // something was not taken. Leaving 2 rewards keeps the mark; closing an empty gift counts
        // as reading.
        if (!State.HasUnreadNews || !isTaken && gift.Rewards.Count > 0)
            return;
        // Cleared before the gift is handed out, so a second call stops at the check above and
        // gives nothing twice.
        State.HasUnreadNews = false;
        if (isTaken)
            rewardsFeature.TakeRewards(gift);
        saveFeature.Save();
    }
}

public sealed class AppUpdateFeatureState
{
    [JsonPropertyName("bundle_ver")]
    public string LastBundleVersion { get; set; } = "0";

    [JsonPropertyName("news_unread"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool HasUnreadNews { get; set; }
}

public sealed record AppUpdateFeatureParams
{
    public const string FileName = "app_update_defaults.json";

    public bool ShowNewUpdateAlert { get; init; }
    /// <summary>
    /// Counts only for a new save, and only while ShowNewUpdateAlert is true as well.
    /// </summary>
    public bool ShowNewUpdateAlertForNewUsers { get; init; }

    [JsonPropertyName("header_localization_key")]
    public string HeaderKey { get; init; } = "";

    [JsonPropertyName("description_localization_key")]
    public string DescriptionKey { get; init; } = "";

    [JsonPropertyName("changes_loc_keys_list")]
    public string[] ChangeKeysList { get; init; } = [];

    /// <summary>The gift, as the game's own files write rewards: a list of them, or an object whose values they are.</summary>
    public JsonNode Rewards { get; init; } = new JsonArray();
}

public sealed class AppUpdateFeatureConfig : FeatureConfig
{
    /// <summary>The update begins without waiting for the player's click.</summary>
    public bool AutoStartUpdate { get; init; }
    public AppUpdateNewsView AppUpdateNewsViewConfig { get; init; } = new();

    /// <summary>
    /// The name must stay the one that InitProcess loads, hence the shared constant.
    /// </summary>
    public override IEnumerable<ParamsFile> ParamsFiles =>
        [ParamsFile.Of<AppUpdateFeatureParams>(AppUpdateFeatureParams.FileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new AppUpdateFeature(this, new LocalAppUpdater());
}

/// <summary>White leaves a text the colour of its style.</summary>
public sealed class AppUpdateNewsView
{
    public AddressableSprite? Background { get; init; }
    public AddressableSprite? GameIcon { get; init; }
    public Colour HeaderColor { get; init; } = Colour.White;
    public Colour DescriptionColor { get; init; } = Colour.White;
    public Colour ChangesColor { get; init; } = Colour.White;
}
