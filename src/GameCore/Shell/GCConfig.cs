using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.GDPR;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.LocalNotifications;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Shell;

/// <summary>Which features there are, and their settings. A feature without a block is switched off.</summary>
[Kind]
public sealed class GCConfig
{
    public AnalyticsFeatureConfig? Analytics { get; init; }
    public LocalizationFeatureConfig? Localization { get; init; }
    public AlertsFeatureConfig Alerts { get; init; } = new();
    public ChronometerFeatureConfig? Chronometer { get; init; }
    public CoreDefaultsFeatureConfig CoreDefaults { get; init; } = new();
    public FeatureConfig? Trza { get; init; }
    public FeatureConfig? TrzaFiles { get; init; }
    public GDPRFeatureConfig GDPR { get; init; } = new();
    public AppTrackingFeatureConfig AppTracking { get; init; } = new();
    public AdsFeatureConfig? Ads { get; init; }
    public FeatureConfig? Referrals { get; init; }
    public FeatureConfig? GameServer { get; init; }
    public ScreensFeatureConfig Screens { get; init; } = new();
    public DropItemSystemConfiguration? DropItemSystem { get; init; }
    public FeatureConfig? Clans { get; init; }
    public LocalNotificationsFeatureConfig? LocalNotifications { get; init; }
    public SaveFeatureConfig Save { get; init; } = new();
    public FeatureConfig? SplitTesting { get; init; }
    public DebugModeFeatureConfig? DebugMode { get; init; }
    public FeatureConfig? Offers { get; init; }
    public FeatureConfig? PvpArena { get; init; }
    public FeatureConfig? BattlePass { get; init; }
}

public sealed class NoGameCoreConfigException() : Exception("No file of the folder \"config\" holds a GCConfig.");
