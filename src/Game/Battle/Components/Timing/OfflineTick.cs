namespace Vendral.Game.Battle.Components;

/// <summary>Seconds that the player was away: timers with <see cref="OfflineTickObserver"/> make up for them.</summary>
public readonly record struct OfflineTick(float Value);

public struct OfflineTickObserver;
