using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.State;

/// <summary>The time that the player has left for battles at double speed.</summary>
public sealed class BattleSpeedInfo
{
    BattleRewardConfig config = new();

    /// <summary>Seconds.</summary>
    public double Timer { get; private set; }

    /// <summary>The player has it switched on.</summary>
    public bool IsActive { get; private set; }

    public void Init(BattleRewardConfig config) => this.config = config;

    public void ResetTimer() => Timer = 0;

    /// <summary>Adds the time of a pack.</summary>
    public void AddTime(int index) => Timer += config.SpeedX2Time[index];

    public void AddTimeValue(long seconds) => Timer += seconds;

    public void SetSpeedState(bool active) => IsActive = active;

    public void TickTimer(float deltaTime) => Timer -= deltaTime;

    public JsonObject CreateSaveData() => new() { ["btl_spd_time"] = Timer, ["btl_spd_active"] = IsActive };

    public void LoadSaveData(JsonNode? save) =>
        (Timer, IsActive) = (save.Double("btl_spd_time"), save.Bool("btl_spd_active"));
}
