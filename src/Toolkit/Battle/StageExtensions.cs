/*
 * Adds small lookups to types of the battle. Positions and mana levels come from objects that
 * DI.Need supplies at each call, while the others work on their receiver alone. Only
 * RemoveObstacle changes anything.
 */
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Battle.Rewards;

namespace Vendral.Toolkit.Battle;

/// <summary>More about the field, its mana, sounds and rewards.</summary>
public static class StageExtensions
{
    extension(BattleController battle)
    {
        /// <summary>Of a place for figures on a lane.</summary>
        public Vector2 GetPosition(int line, int point) =>
            DI.Need<LocationsController>().Lines[line].BuildingPoints[point].World;
    }

    extension(ObstaclesState state)
    {
        // Gives the first obstacle with this line and slot, or null; RemoveObstacle drops all that
        // match the same pair.
        public ObstacleSaveData? GetSaveData(int line, int slotId) =>
            state.ObstaclesData.Find(obstacle => obstacle.Line == line && obstacle.SlotId == slotId);

        public void RemoveObstacle(int line, int slotId) =>
            state.ObstaclesData.RemoveAll(obstacle => obstacle.Line == line && obstacle.SlotId == slotId);
    }

    /// <summary>
    /// The next level is found by its Id and not by its place in the list: at ManaLevel 3 the entry
    /// with Id 4 is sought.
    /// </summary>
    extension(ManaState mana)
    {
        /// <summary>Null at the highest level.</summary>
        public ManaUpgradeLevel? GetNextLevelData() =>
            DI.Need<ManaConfig>().ManaUpgradeLevels.Find(level => level.Id == mana.ManaLevel + 1);
    }

    extension(SFXPreset sound)
    {
        public bool HasAsset => sound.FXContainers.Any(container => container.Assets.Count > 0);
    }

    extension(WaveContainerConfig views)
    {
        // The same two currencies for each config, as nothing is read from it.
        public IReadOnlyList<CurrencyType> FilterView => [CurrencyType.Soft2, CurrencyType.Keys];
    }
}
