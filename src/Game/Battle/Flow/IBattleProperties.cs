using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Battle.Flow;

/// <summary>The properties that can be upgraded in the present battle, found in the root "core".</summary>
public interface IBattleProperties
{
    /// <summary>Null when the battle has no such property.</summary>
    IUpgradeable? GetProperty(UnitPropertyKey key);
}
