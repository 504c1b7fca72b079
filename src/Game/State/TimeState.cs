using System.Text.Json.Nodes;

namespace Vendral.Game.State;

/// <summary>What the game knows of the time before it was started. Nothing of it is kept.</summary>
public sealed class TimeState : BaseState, IOfflineStateTick
{
    public override string Key => "time";

    /// <summary>Whole seconds that the player was away.</summary>
    public long OfflineTime { get; set; }

    public void OfflineTick(float timeOffline) => OfflineTime += (long)timeOffline;

    public override void ReadSaveData(JsonNode data) => OfflineTime = 0;

    public override void CreateSaveData(JsonObject data) { }
}
