/*
 * Holds the player's lasting upgrades as a set of sub-states and moves them between the save and
 * the running game. ReadSaveData hands the sub-states their nodes and then joins them with the
 * configs; CreateSaveData collects the nodes again under the same SaveKeys. The castle's look goes
 * another way: OpenActionState writes it into MetaPlayerState when its actions run.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Labs;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>What the player upgraded for good.</summary>
public sealed class MetaState : BaseState
{
    /// <summary>
    /// Property initializers run before this body, so MetaPlayerState exists by now. Both must
    /// share this one object, or the actions would change a look that MetaPlayerState does not
    /// show.
    /// </summary>
    public MetaState() => OpenActionState = new(MetaPlayerState);

    public override string Key => SaveKeys.Meta;
    public MetaPropertiesInfo PropertiesInfo { get; } = new();
    public PropertiesCategoriesInfo CategoriesInfo { get; } = new();
    public MetaLabPropertiesInfo LabPropertiesInfo { get; } = new();
    public MetaBonusPropertiesInfo BonusPropertiesInfo { get; } = new();
    public OpenActionState OpenActionState { get; }
    public MetaPlayerState MetaPlayerState { get; } = new();
    public BattleSpeedInfo BattleSpeedInfo { get; } = new();
    public RandomByHardUpgradePropertiesInfo RandomHardUpgradeInfo { get; } = new();

    /// <summary>The levels are read first, and then laid over the tables of the balance.</summary>
    public override void ReadSaveData(JsonNode data)
    {
        var views = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        PropertiesInfo.LoadSaveData(data.Get(SaveKeys.Properties) as JsonArray);
        CategoriesInfo.LoadSaveData(data.Get(SaveKeys.Categories) as JsonArray);
        LabPropertiesInfo.LoadSaveData(data.Get(SaveKeys.Labs));
        BonusPropertiesInfo.LoadSaveData(data.Get(SaveKeys.GBonus));
        // Needs the views while it loads, unlike the others: saved looks go into the actions that
        // belong to this config, and keys missing from it are dropped.
        OpenActionState.LoadSaveData(data.Get(SaveKeys.OpenActions), views);
        BattleSpeedInfo.LoadSaveData(data.Get(SaveKeys.BattleSpeed));
        RandomHardUpgradeInfo.LoadSaveData(data.Get(SaveKeys.RandomHardUpgrade));

        // Categories come first because the properties' Init takes them, and the crystal offer
        // comes last because its Init takes the properties.
        CategoriesInfo.Init(views, DI.Need<UpgradeCategoriesConfig>());
        PropertiesInfo.Init(DI.Need<UpgradePropertiesConfig>(), views, CategoriesInfo);
        var configs = DI.Need<IConfigsProvider>();
        LabPropertiesInfo.Init(configs.GetConfig<LabPropertiesConfig>().Needed());
        BonusPropertiesInfo.Init(configs.GetConfig<BonusPropertiesConfig>().Needed());
        BattleSpeedInfo.Init(DI.Need<BattleRewardConfig>());
        RandomHardUpgradeInfo.Init(DI.Need<MainConfig>(), DI.Need<UpgradePropertiesConfig>(), PropertiesInfo);
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[SaveKeys.Properties] = PropertiesInfo.CreateSaveData();
        data[SaveKeys.Categories] = CategoriesInfo.CreateSaveData();
        data[SaveKeys.Labs] = LabPropertiesInfo.CreateSaveData();
        data[SaveKeys.GBonus] = BonusPropertiesInfo.CreateSaveData();
        data[SaveKeys.OpenActions] = OpenActionState.CreateSaveData();
        // Written empty, and ReadSaveData does not look at it: the look returns through the open
        // actions.
        data[SaveKeys.PlayersState] = new JsonObject();
        data[SaveKeys.BattleSpeed] = BattleSpeedInfo.CreateSaveData();
        data[SaveKeys.RandomHardUpgrade] = RandomHardUpgradeInfo.CreateSaveData();
    }
}

/// <summary>How the player's castle looks. The opened properties say so at each start; nothing of it is kept.</summary>
public sealed class MetaPlayerState
{
    /// <summary>The look; empty for the usual one.</summary>
    public string CastleSkeletonId { get; private set; } = "";

    /// <summary>The look of who stands on it, and who that is; empty and null for its own gunner.</summary>
    public string CastlePeopleSkeletonId { get; private set; } = "";
    public UnitBlueprintData? GetCastleUnit { get; private set; }

    /// <summary>
    /// Takes both or neither: with an empty id or no blueprint the former pair stays, so this call
    /// cannot join a look to the wrong unit.
    /// </summary>
    public void SetCastleSlotSkeleton(string? id, UnitBlueprintData? blueprint)
    {
        if (!string.IsNullOrEmpty(id) && blueprint != null)
            (CastlePeopleSkeletonId, GetCastleUnit) = (id, blueprint);
    }

    /// <summary>
    /// An empty id keeps the look set before, so an action without a skeleton does not undo an
    /// earlier one.
    /// </summary>
    public void SetCastleSkeletonId(string? id)
    {
        if (!string.IsNullOrEmpty(id))
            CastleSkeletonId = id;
    }
}

/// <summary>Names in the save.</summary>
static class SaveKeys
{
    /// <summary>
    /// The values are the format of the save: once one is changed, data stored under the former
    /// name is no longer found.
    /// </summary>
    public const string Meta = "meta_st";
    public const string Properties = "props";
    public const string Categories = "cats";
    public const string Labs = "labs";
    public const string MainLab = "main_lab";
    public const string GBonus = "gBonus";
    public const string RandomHardUpgrade = "rnd_hrd_upgr";
    /// <summary>
    /// Stands at two depths: in the meta save for the whole node, and within that node for the list
    /// of order numbers.
    /// </summary>
    public const string OpenActions = "open_actions";
    public const string ActionItems = "action_items";
    public const string PlayersState = "plyer_stte";
    public const string BattleSpeed = "btl_spd";
    public const string Key = "key";
    public const string Level = "lvl";
    public const string Index = "index";
    public const string Array = "array";
}
