using Vendral.Game.App.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Tutorial;

/// <summary>Leads a new player through the game, step by step. Found in the root "core".</summary>
public sealed class TutorialController : Component
{
    readonly Node blockRaycast = null!;
    readonly LazyInject<GameState> gameState = new();

    /// <summary>The player can touch only what a hint shows him.</summary>
    public bool IsActive => blockRaycast.Active;
    public int CompletedEpisodesCount => State.CompletedEpisodesCount;
    public bool IsCompleted => State.IsComplete;

    TutorialState State => gameState.Value.TutorialState;

    public void Init() => DI.Add(this, "core");
}
