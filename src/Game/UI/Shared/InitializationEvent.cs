namespace Vendral.Game.UI.Shared;

/// <summary>How far the start of the game has come, in order.</summary>
public enum InitializationEvent
{
    StartingInit,
    StartingServicesInit,
    ServicesInitialized,
    StartingFeaturesInit,
    StartingGameInit,
    LoadConfig,
    CreateGameController,
    InitPlayer,
    StartPostInit,
    StartLoadScene,
    GameInitialized,
}

/// <summary>Whoever starts the game, for screens that show how it goes.</summary>
public interface IInitializationProgress
{
    /// <summary>Null before the first step.</summary>
    Live<InitializationEvent?> RecentInitializationEvent { get; }
}
