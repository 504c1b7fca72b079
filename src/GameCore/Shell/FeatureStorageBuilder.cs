using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GDPR;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Rate;
using Vendral.GameCore.Features.Sessions;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Features.Vibration;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Shell;

/// <summary>Makes the features that the configuration switches on, and those that no game does without.</summary>
public sealed class FeatureStorageBuilder(GCConfig config, IAppEvents appEvents)
{
    /// <summary>In this order they start, are searched and are saved.</summary>
    static readonly FeatureDependencyType[] order =
    [
        FeatureDependencyType.Analytics,
        FeatureDependencyType.Localization,
        FeatureDependencyType.Alerts,
        FeatureDependencyType.Notifications,
        FeatureDependencyType.BackPress,
        FeatureDependencyType.Chronometer,
        FeatureDependencyType.TRZA,
        FeatureDependencyType.TRZAFiles,
        FeatureDependencyType.Sessions,
        FeatureDependencyType.CoreDefaults,
        FeatureDependencyType.GDPR,
        FeatureDependencyType.AppUpdate,
        FeatureDependencyType.Rate,
        FeatureDependencyType.AppTracking,
        FeatureDependencyType.Ads,
        FeatureDependencyType.Referrals,
        FeatureDependencyType.GameServer,
        FeatureDependencyType.Screens,
        FeatureDependencyType.VNGames,
        FeatureDependencyType.DropItemSystem,
        FeatureDependencyType.Clans,
        FeatureDependencyType.LocalNotifications,
        FeatureDependencyType.SaveExchange,
        FeatureDependencyType.Save,
        FeatureDependencyType.Vibration,
        FeatureDependencyType.SplitTesting,
        FeatureDependencyType.Settings,
        FeatureDependencyType.DebugMode,
        FeatureDependencyType.Offers,
        FeatureDependencyType.PVPArena,
        FeatureDependencyType.Events,
        FeatureDependencyType.BattlePass,
        FeatureDependencyType.Social,
        FeatureDependencyType.Quests,
        FeatureDependencyType.DailyLogin,
        FeatureDependencyType.Rewards,
        FeatureDependencyType.Roulette,
    ];

    public FeatureStorage Build()
    {
        FeatureConfig[] defaults =
        [
            new LocalizationFeatureConfig(),
            new AlertsFeatureConfig(),
            new CoreDefaultsFeatureConfig(),
            new GDPRFeatureConfig(),
            new RateFeatureConfig(),
            new AppTrackingFeatureConfig(),
            new SaveFeatureConfig(),
        ];
        var blocks = config.Blocks.UnionBy(defaults, block => block.GetType());
        Feature[] features =
        [
            .. blocks.Where(block => block.IsBuilt).Select(block => block.CreateFeature(appEvents)),
            new NotificationsFeature(),
            new BackPressFeature(),
            new SessionsFeature(),
            new VibrationFeature(),
            new SettingsFeature(),
        ];
        if (features.GroupBy(PlaceOf).FirstOrDefault(same => same.Count() > 1) is { } twins)
            throw new InvalidOperationException($"Several features are {order[twins.Key]}.");
        return new([.. features.OrderBy(PlaceOf)]);
    }

    static int PlaceOf(Feature feature) =>
        Array.IndexOf(order, feature.FeatureDependencyType) is >= 0 and var place
            ? place
            : throw new InvalidOperationException($"{feature.Name} has no place in the order of the features.");
}
