using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Live;

/// <summary>Decides when the framework's events run in this game. Found in the root "core".</summary>
public sealed class LiveEvents
{
    /// <summary>Before the store opens, since events sell things.</summary>
    public LiveEvents(GameState state)
    {
        Passes = new(state);
        DI.Add(this, "core");
    }

    public Passes Passes { get; }

    /// <summary>Starts what is due. Called whenever the main menu shows.</summary>
    public void Advance()
    {
        Passes.Advance();
    }
}
