using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.Meta.Time;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.SplitTesting;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.UI.Debug;

// Tools for what surrounds the game.

/// <summary>Makes a unit's figure, such as "finch", the window's icon.</summary>
public sealed class DebugIconSelectContainer : DebugControl
{
    const string Usual = "guard";

    readonly Field inputField = null!;
    readonly Image icon = null!;
    readonly Button button = null!;
    readonly Button defaultButton = null!;

    protected override void Created()
    {
        Try(button, () => Select(inputField.Text.Trim()));
        Try(defaultButton, () => Select(Usual));
    }

    bool Select(string name)
    {
        var units = DI.Need<IConfigsProvider>().GetConfig<BlueprintsConfig>().Needed().UnitsDict.Values;
        var figure = Look.Folder + name;
        if (!units.Any(unit => unit.GetComponent<SkeletonAssetComponent>()?.Data.Figure == figure))
            return false;
        Show(Sprite.Parse(figure)).Forget();
        return true;
    }

    async Task Show(Sprite sprite)
    {
        icon.Sprite = sprite;
        if (!Device.HasWindow)
            return;
        await sprite.Prepare();
        Device.Icon(sprite);
    }
}

public sealed class DebugLocalNotificationsContainer : DebugControl
{
    readonly Toggle copyNotifications = null!;

    static NotificationsManager Notifications => DI.Need<NotificationsManager>();

    protected override void Init() => copyNotifications.SetQuietly(Notifications.CopyNotificationsInBuffer);

    protected override void Created() =>
        copyNotifications.Changed += on => Notifications.CopyNotificationsInBuffer = on;
}

/// <summary>The experiments that the player takes part in.</summary>
public sealed class DebugSplitTestingContainer : DebugControl
{
    readonly Node parentToSpawn = null!;
    readonly Node rowTemplate = null!;

    protected override void Init()
    {
        if (VNGC.Features.GetFeature<SplitTestingFeature>() is not { } feature)
            return;
        parentToSpawn.Fill(
            feature.Experiments,
            rowTemplate,
            (row, experiment) => row.Need<DebugExperimentController>().Init(feature, experiment)
        );
    }
}

public sealed class DebugExperimentController : Component
{
    readonly Label nameText = null!;
    readonly Label testValueText = null!;

    public void Init(SplitTestingFeature feature, SplitTestingExperiment experiment)
    {
        var (id, name, group) = experiment;
        nameText.Localize("DEBUG_EXPERIMENT", data: [$"{id}", name, group]);
        var keys = feature.Data.Keys.Where(key => key != name && key != group && !feature.GetValue(key).IsNone);
        testValueText.Text = string.Join('\n', keys.Select(key => $"{key}: {feature.GetValue(key).Value}"));
    }
}
