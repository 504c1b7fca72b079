using Vendral.Game.App.State;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta;

/// <summary>What the player upgraded for good.</summary>
public sealed class MetaState
{
    public MetaPropertiesInfo PropertiesInfo { get; } = new();
    public PropertiesCategoriesInfo CategoriesInfo { get; } = new();
    public OpenActionState OpenActionState { get; } = new();
    public MetaPlayerState MetaPlayerState { get; } = new();
    public BattleSpeedInfo BattleSpeedInfo { get; } = new();

    /// <summary>What was saved has been loaded before.</summary>
    public void Init()
    {
        var views = DI.Get<IConfigsProvider>("core")!.GetConfig<UnitPropertiesConfig>()!;
        CategoriesInfo.Init(views, DI.Get<UpgradeCategoriesConfig>("core")!);
        PropertiesInfo.Init(DI.Get<UpgradePropertiesConfig>("core")!, views, CategoriesInfo);
        BattleSpeedInfo.Init(DI.Get<BattleRewardConfig>("core")!);
    }
}

/// <summary>How the player's castle looks.</summary>
public sealed class MetaPlayerState
{
    /// <summary>The look; empty for the usual one.</summary>
    public string CastleSkeletonId { get; private set; } = "";

    public void SetCastleSkeletonId(string? id)
    {
        if (!string.IsNullOrEmpty(id))
            CastleSkeletonId = id;
    }
}

/// <summary>Names in the save.</summary>
static class SaveKeys
{
    public const string Key = "key";
    public const string Level = "lvl";
}
