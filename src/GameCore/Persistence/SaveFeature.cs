using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Persistence;

/// <summary>Keeps the player's progress. It has no memory yet: every start is the first.</summary>
public sealed class SaveFeature() : Feature(FeatureDependencyType.Save, "Save Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Ads,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Analytics,
            FeatureDependencyType.AppTracking,
            FeatureDependencyType.VNGames,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.Clans,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.DebugMode,
            FeatureDependencyType.Localization,
            FeatureDependencyType.LocalNotifications,
            FeatureDependencyType.Offers,
            FeatureDependencyType.Rate,
            FeatureDependencyType.RemoteNotifications,
            FeatureDependencyType.Settings,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.Vibration,
            FeatureDependencyType.BattlePass,
            FeatureDependencyType.DailyLogin,
            FeatureDependencyType.Roulette,
        ];

    public bool IsFirstLaunch => true;

    /// <summary>The player pressed something in this game's life.</summary>
    public bool FirstTouched { get; set; }

    /// <param name="onExit">The program may end right after.</param>
    public void Save(bool onExit = false) { }

    /// <summary>Saves, unless it was done within the last minute.</summary>
    public void TryToSave() { }

    /// <summary>From now on the game may be saved, by itself too.</summary>
    public void PostInit() { }

    public void Tick(float seconds) { }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        foreach (var saveable in featureStorage.AllFeatures.OfType<ICoreSaveable>())
            saveable.SaveNotFound();
    }
}
