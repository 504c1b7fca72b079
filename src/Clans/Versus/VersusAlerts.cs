using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Versus;

/// <summary>How the event goes, for who sees its map for the first time.</summary>
public sealed class VersusEventTutorialAlert : Alert;

/// <summary>The chests of all places.</summary>
public sealed class VersusEventChestsAlert : Alert;

/// <summary>What is in one chest.</summary>
/// <param name="getBlock">Told when the player takes it; without one he only looks.</param>
public sealed class VersusEventChestAlert(int place, IVersusEventChest chestEntity, Block? getBlock = null) : Alert
{
    public int Place => place;
    public IVersusEventChest ChestEntity => chestEntity;
    public Block? GetBlock => getBlock;
    public bool IsRewardInfo => getBlock == null;
}

public sealed class VersusEventEnergyPurchaseAlert : Alert;
