using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Analytics;
using Vendral.GameCore.Features.AppTracking;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Clans;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.DebugMode;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.GDPR;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.LocalNotifications;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.PVPArena;
using Vendral.GameCore.Features.Rate;
using Vendral.GameCore.Features.Referrals;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Sessions;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Features.SplitTesting;
using Vendral.GameCore.Features.Vibration;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Shell;

/// <summary>Makes the features that the configuration switches on.</summary>
public sealed class FeatureStorageBuilder(GCConfig config, IAppEvents appEvents)
{
    /// <summary>In this order they start, are searched and are saved.</summary>
    public FeatureStorage Build() =>
        new([
            .. new Feature?[]
            {
                If(config.Analytics, c => new AnalyticsFeature(c, appEvents)),
                new LocalizationFeature(config.Localization),
                new AlertsFeature(config.Alerts),
                new NotificationsFeature(),
                new BackPressFeature(),
                If(config.Chronometer, c => new ChronometerFeature(c, appEvents)),
                If(config.Trza, _ => new TRZAFeature()),
                If(config.TrzaFiles, _ => new TRZAFilesFeature()),
                new SessionsFeature(),
                new CoreDefaultsFeature(config.CoreDefaults, appEvents),
                new GDPRFeature(config.GDPR, new NoConsentFlow()),
                new RateFeature(),
                new AppTrackingFeature(config.AppTracking, new AppTrackingEditorProvider()),
                If(config.Ads, c => new AdsFeature(appEvents, c)),
                If(config.Referrals, _ => new ReferralsFeature()),
                If(config.GameServer, _ => new GameServerFeature()),
                new ScreensFeature(config.Screens),
                If(config.DropItemSystem, c => new DropItemSystemFeature(c)),
                If(config.Clans, _ => new ClansFeature()),
                If(
                    config.LocalNotifications,
                    c => new LocalNotificationsFeature(c, appEvents, new DesktopNotifications())
                ),
                new SaveFeature(appEvents, config.Save),
                new VibrationFeature(),
                If(config.SplitTesting, _ => new SplitTestingFeature()),
                new SettingsFeature(),
                If(config.DebugMode, c => new DebugModeFeature(c)),
                If(config.Offers, _ => new OffersFeature()),
                If(config.PvpArena, _ => new PVPArenaFeature()),
                If(config.BattlePass, _ => new BattlePassFeature()),
            }.OfType<Feature>(),
        ]);

    static Feature? If<T>(T? block, Func<T, Feature> make)
        where T : FeatureConfig => block is { Enabled: true } ? make(block) : null;
}
