/*
 * The level is a plain number, and its data is searched for in the configuration that Init
 * fetches.
 */
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.App.State;

/// <summary>How much mana the player's battles give.</summary>
public sealed class ManaState
{
    ManaConfig config = new();

    public int ManaLevel { get; set; } = 1;

    public void Init() => config = DI.Get<ManaConfig>("core")!;

    public void UpgradeLevel() => ManaLevel++;

    public ManaUpgradeLevel? GetCurrentData() => Find(ManaLevel);

    public ManaUpgradeLevel? GetNextLevelData() => Find(ManaLevel + 1);

    /// <summary>
    /// Matched by Id, not by position; null when no entry has it, as beyond the last level.
    /// </summary>
    ManaUpgradeLevel? Find(int level) => config.ManaUpgradeLevels.Find(l => l.Id == level);
}
