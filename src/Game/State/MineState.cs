using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.State;

/// <summary>What lies in the mine, and how long it has worked since it last gave something.</summary>
public sealed class MineState : BaseState, IOfflineStateTick
{
    public override string Key => "mne";
    public LevelData Data { get; private set; } = new();
    public float SoftCurrent { get; set; }

    /// <summary>Seconds, those that the player was away included.</summary>
    public float AccumulatedTick { get; set; }

    /// <summary>Part of the stored record; the mine does not go by it.</summary>
    public long PauseAppTime { get; set; }

    public override void Init()
    {
        Data = DI.Need<HubConfig>().miningConfig.levelData;
        base.Init();
    }

    public override void ReadSaveData(JsonNode data) =>
        (PauseAppTime, AccumulatedTick, SoftCurrent) = (
            data.Long("mnepusaptm"),
            data.Float("mneaccumt"),
            data.Float("mnecurSft")
        );

    public override void CreateSaveData(JsonObject data) =>
        (data["mnepusaptm"], data["mneaccumt"], data["mnecurSft"]) = (PauseAppTime, AccumulatedTick, SoftCurrent);

    public void OfflineTick(float timeOffline) => AccumulatedTick += timeOffline;
}
