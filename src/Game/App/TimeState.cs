namespace Vendral.Game.App;

/// <summary>What the game knows of the time before it was started.</summary>
public sealed class TimeState
{
    /// <summary>Whole seconds that the player was away.</summary>
    public long OfflineTime { get; set; }
}
