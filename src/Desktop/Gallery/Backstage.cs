/*
 * Sets up the services, configs and features that gallery widgets look up, for a process in which
 * the game itself has not done so. Open creates the "core" composition root and fills it, and
 * StartFeatures runs only if VNGC has not been initiated yet. The canvas built there supplies the
 * roots on which alerts, drop items and screens are laid.
 */
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Settings;
using Vendral.GameCore.Shell;

namespace Vendral.Desktop.Gallery;

/// <summary>What the widgets need of a running game, where none was started.</summary>
static class Backstage
{
    public static void Open()
    {
        // The "core" root doubles as the mark that the setup is done, so a second call changes
        // nothing and registers no config twice.
        if (DInjector.HasRootWithTag("core"))
            return;
        DInjector.CreateCompositionRoot("core");
        _ = new ConfigsProvider(new DataSet("config", "blueprints"));
        DI.Add(BalanceFile.Load<CardsConfig>(), "core");
        DI.Add(BalanceFile.Load<ChestsConfig>(), "core");
        if (!VNGC.IsInternalInitiated)
            StartFeatures();
        Templates.Build("ui/gallery/Sounds", Scenes.Persistent);
    }

    static void StartFeatures()
    {
        // Several features take their own block of this config, so it is read before they are
        // created.
        var config = GCConfig.Read(new("config"));
        var backPress = new BackPressFeature();
        var features = new FeatureStorage(
            new LocalizationFeature(config.Block<LocalizationFeatureConfig>()),
            new AlertsFeature(config.Block<AlertsFeatureConfig>()),
            new NotificationsFeature(),
            backPress,
            new ScreensFeature(config.Block<ScreensFeatureConfig>()),
            new SettingsFeature(),
            new ChronometerFeature(new(), VNGC.AppEvents),
            new DropItemSystemFeature(new())
        );
        VNGC.InternalInit(features, config.ApplicationSettings);
        // The canvas has to exist before Initialize, because the options passed there point to its
        // nodes.
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas", Scenes.Persistent);
        var layers = new FeaturesInitOptions
        {
            AlertsRoot = canvas.AlertsRoot,
            DropItemSystemsRoot = canvas.DropItemSystemsRoot,
            ScreensFeatureInitOptions = new(canvas.ClansRoot, canvas.CoreRoot, canvas.GameRoot),
        };
        // Connect is handed over as a callback and not called here, so the screens, the choice of
        // language and the back press wait for the report on the initialization.
        features.Initialize(layers).ReportTo(Connect, null);
        features.Need<NotificationsFeature>().Inject(canvas.Toast);

        void Connect()
        {
            features.Need<ScreensFeature>().ConnectGame();
            VNGC.Localization.EnableLanguageSelection = true;
            backPress.Enable();
        }
    }
}
