namespace Vendral.Game.App.State;

/// <summary>How far the player was led through the game.</summary>
public sealed class TutorialState
{
    /// <summary>0 until the player has won the first battle.</summary>
    public int CompletedEpisodesCount { get; set; }
}
