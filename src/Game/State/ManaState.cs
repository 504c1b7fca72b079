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

    public override void ReadSaveData(JsonNode data) => ManaLevel = data.Int(Level, 1);

    public override void CreateSaveData(JsonObject data) => data[Level] = ManaLevel;

    public void UpgradeLevel() => ManaLevel++;

    public ManaUpgradeLevel? GetCurrentData() => Find(ManaLevel);

    public ManaUpgradeLevel? GetNextLevelData() => Find(ManaLevel + 1);

    ManaUpgradeLevel? Find(int level) => config.ManaUpgradeLevels.Find(l => l.Id == level);
}
