using R3;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle.End;

/// <summary>The way out after a win.</summary>
public sealed class TakeButton : Component
{
    public enum State
    {
        /// <summary>The player takes what an advertisement added, too.</summary>
        AdsTake = 0,
        NotAdsTake = 1,
        NotInteractable = 2,
    }

    readonly UIButton uiButton = null!;

    public Observable<Unit> OnClick => uiButton.OnClick;

    public void SwitchState(State state)
    {
        uiButton.Interactable = state != State.NotInteractable;
        if (uiButton.Interactable)
            Node.Below<Label>(true).First().Localize(state == State.AdsTake ? "END_TAKE_ALL" : "END_TAKE");
    }
}
