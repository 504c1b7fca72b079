using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>How much mana the player's battles give.</summary>
public sealed class ManaState : BaseState
{
    const string Level = "mana_level";

    ManaConfig config = new();

    public override string Key => "mana_state";
    public int ManaLevel { get; private set; } = 1;

    public override void Init()
    {
        base.Init();
        config = DI.Need<ManaConfig>();
    }

    public override void ReadSaveData(JsonNode data) => ManaLevel = Math.Max(1, data.Int(Level, 1));

    public override void CreateSaveData(JsonObject data) => data[Level] = ManaLevel;

    public void UpgradeLevel() => ManaLevel++;

    /// <summary>For a level that the present table lacks stands the nearest lower one, or else the lowest of all.</summary>
    public ManaUpgradeLevel? GetCurrentData() =>
        config.ManaUpgradeLevels.Where(l => l.Id <= ManaLevel).MaxBy(l => l.Id)
        ?? config.ManaUpgradeLevels.MinBy(l => l.Id);
}
