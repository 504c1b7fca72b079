using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Scenery;
using Vendral.Game.State;
using Vendral.Game.UI.Acts;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

/// <summary>Where the next battle is fought: the act, and which of its waves.</summary>
public sealed class StorylineContainer : Component
{
    readonly Label title = null!;
    readonly Label location = null!;
    readonly Label wave = null!;
    readonly Panel progress = null!;

    readonly SceneryView scenery = null!;

    /// <summary>Who waits at the end of the act.</summary>
    readonly AddressableSpriteView boss = null!;

    /// <summary>Only once there is something to choose; until then a sheet of paper is in its place.</summary>
    readonly UIButton actsButton = null!;
    readonly Node sheet = null!;

    public void Init(IRouter router, CompositeDisposable disp)
    {
        actsButton.Node.Active = DI.Need<ICommonConditionManager>().IsOpen(Attraction.Acts);
        sheet.Active = !actsButton.Node.Active;
        actsButton.OnClick.Subscribe(_ => router.GoTo(ActsCanvas.Route, LoadingScreenKeys.loading)).AddTo(disp);
        // a wave that was chosen among the acts does not hold for the hub's own battle
        var act = DI.Need<GameState>().ActivitiesState.Storyline.CurrentLocation;
        act.SetSelectedWave(act.CurrentWave);
        UpdateView();
    }

    void UpdateView()
    {
        var storyline = DI.Need<GameState>().ActivitiesState.Storyline;
        var act = storyline.CurrentLocation;
        var waves = act.Data.Waves.Count;
        title.Localize("HUB_ACT", data: $"{storyline.Act}");
        location.Localize(LocationsViewConfig.Get(act.Data.ViewId).NameKey);
        scenery.Scene = (act.Data.ViewId["loc_".Length..], act.CurrentWave);
        wave.Localize("HUB_WAVE", data: [$"{act.CurrentWave + 1}", $"{waves}"]);
        progress.Share = (act.CurrentWave + 1f) / waves;
        var skin = act.Data.Skins.Find(s => s.Type == ClassType.Boss);
        boss.Node.Active = skin != null;
        if (skin != null)
            boss.SetSprite(new(Look.Folder + skin.ViewId));
    }
}
