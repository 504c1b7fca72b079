using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Battle.Rewards;

namespace Vendral.Toolkit.Battle;

/// <summary>More about the field, its sounds and its rewards.</summary>
public static class StageExtensions
{
    extension(BattleController battle)
    {
        /// <summary>Of a place for figures on a lane.</summary>
        public Vector2 GetPosition(int line, int point) =>
            DI.Need<LocationsController>().Lines[line].BuildingPoints[point].World;
    }

    extension(SFXPreset sound)
    {
        public bool HasAsset => sound.FXContainers.Any(container => container.Assets.Count > 0);
    }

    extension(WaveContainerConfig views)
    {
        public IReadOnlyList<CurrencyType> FilterView => [CurrencyType.Soft2, CurrencyType.Keys];
    }
}
