using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Scenery;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Hub;

/// <summary>
/// The scenery of the player's present act at the hour of its next battle, and in front of it the first heroes of his
/// deck.
/// </summary>
public sealed class HubStage : Component
{
    readonly SceneryView scenery = null!;

    /// <summary>The one in the middle comes first.</summary>
    readonly SkeletonView[] heroes = [];

    public void Show()
    {
        var state = DI.Need<GameState>();
        var act = state.ActivitiesState.Storyline.CurrentLocation;
        scenery.Scene = (act.Data.ViewId["loc_".Length..], act.CurrentWave);
        foreach (var cloud in Node.Below<CloudItem>())
            cloud.Colour = scenery.Light with { A = cloud.Colour.A };
        var looks = Deck(state).Take(heroes.Length).ToList();
        for (var i = 0; i < heroes.Length; i++)
            Show(heroes[i], looks.ElementAtOrDefault(i));
    }

    static void Show(SkeletonView view, string? key)
    {
        view.Node.Active = key != null;
        if (key == null)
            return;
        view.Skeleton.Set(Wardrobe.Take(view.Node, key));
        view.Skeleton.Play("idle_1", true);
        view.Auto = Loop.Real;
    }

    /// <summary>Figures by their keys; spells have none that could stand here.</summary>
    internal static IEnumerable<string> Deck(GameState state)
    {
        var blueprints = DI.Need<IConfigsProvider>().GetConfig<BlueprintsConfig>().Needed();
        return from key in state.SlotsState.HeroesSlots.Select(s => s.Key).Distinct()
            let unit = blueprints.GetUnitBlueprintDataById(key)
            where unit != null && unit.MainClass != ClassType.Skill
            let look = unit.GetComponent<SkeletonAssetComponent>()
            where look != null
            select look.Data.Figure;
    }
}
