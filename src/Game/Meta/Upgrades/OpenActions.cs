using System.Text.Json.Nodes;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>What the opening of a property does to the look of the player's castle.</summary>
[Kind(List = "actions")]
public sealed class OpenActionEntityData
{
    public List<OpenAction> Actions { get; init; } = [];

    /// <summary>Also at every start, for all that is open: the look itself is not saved.</summary>
    public void Execute(MetaPlayerState castle) => Actions.ForEach(action => action.Execute(castle));

    /// <summary>Null where there is no action.</summary>
    public JsonObject? CreateSaveData()
    {
        var data = new JsonObject();
        foreach (var action in Actions)
            data[action.Id] = action.CreateSaveData();
        return data.Count > 0 ? data : null;
    }

    public void LoadSave(JsonNode? saveData) => Actions.ForEach(action => action.LoadSaveData(saveData.Get(action.Id)));
}

/// <summary>Gives the castle, or who stands on it, another look. The one that a player once got stays his.</summary>
[Kind(Suffix = "Component")]
public abstract class OpenAction : Blueprints.Component
{
    const string idSkeletonKey = "idSkeletonKey";

    string? saved;

    public string IdSkeleton { get; init; } = "";
    public string SkeletonId => saved ?? IdSkeleton;

    /// <summary>On whom a property has to show its upgrades, for this to be seen in a battle that goes on.</summary>
    public abstract UpgradeEffectType ShownOn { get; }

    public abstract void Execute(MetaPlayerState castle);

    /// <summary>Changes the look in the middle of a battle; one that the game does not have changes nothing.</summary>
    public void UpdateView(Entity targetEntity, BattleUnitsController battleUnitsController)
    {
        if (DI.Need<IConfigsProvider>().GetConfig<UnitsViewConfig>().Needed().GetSkeleton(SkeletonId) is { } look)
            battleUnitsController.ChangeLook(targetEntity, look);
    }

    public JsonObject CreateSaveData() => new() { [idSkeletonKey] = SkeletonId };

    public void LoadSaveData(JsonNode? node) => saved = node == null ? null : node.Text(idSkeletonKey);
}

public sealed class SetPlayerCastleSkinComponent : OpenAction
{
    public override UpgradeEffectType ShownOn => UpgradeEffectType.Castle;

    public override void Execute(MetaPlayerState castle) => castle.SetCastleSkeletonId(SkeletonId);
}

public sealed class SetPlayerCastlePeopleComponent : OpenAction
{
    public UnitBlueprintData? UnitBlueprintData { get; init; }
    public override UpgradeEffectType ShownOn => UpgradeEffectType.AttachedUnit;

    public override void Execute(MetaPlayerState castle) => castle.SetCastleSlotSkeleton(SkeletonId, UnitBlueprintData);
}
