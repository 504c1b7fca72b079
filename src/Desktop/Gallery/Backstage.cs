using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Settings;

namespace Vendral.Desktop.Gallery;

/// <summary>What the widgets need of a running game, where none was started.</summary>
static class Backstage
{
    public static void Open()
    {
        if (DInjector.HasRootWithTag("core"))
            return;
        DInjector.CreateCompositionRoot("core");
        _ = new ConfigsProvider(new DataSet("config"));
        if (VNGC.Features == null)
            StartFeatures();
        Templates.Build("ui/gallery/Sounds", Scenes.Persistent);
    }

    static void StartFeatures()
    {
        var features = new FeatureStorage(
            new SettingsFeature(),
            new ChronometerFeature(new(), VNGC.AppEvents),
            new DropItemSystemFeature(new())
        );
        VNGC.InternalInit(features);
        var layer = new Node("drops", Scenes.Persistent);
        layer.Add<Canvas>().Order = 1000;
        features.Initialize(new() { DropItemSystemsRoot = layer }, null, null);
    }
}
