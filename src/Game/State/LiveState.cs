using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>What the game itself remembers of the framework's events.</summary>
public sealed class LiveState : BaseState
{
    const string PassBattleKey = "pass_battle";

    public override string Key => "live";

    /// <summary>The season pass for which the present battle is fought; 0 for none.</summary>
    public int PassBattle { get; set; }

    public override void ReadSaveData(JsonNode data)
    {
        PassBattle = data.Int(PassBattleKey);
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[PassBattleKey] = PassBattle;
    }
}
