using Vendral.Game.App.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Hub;

/// <summary>Who the player is and how far he has come: a level for each battle won, a bar for the present act.</summary>
public sealed class PlayerContainer : Component
{
    readonly Label nickname = null!;
    readonly Label level = null!;
    readonly Panel progress = null!;

    public void UpdateView()
    {
        var storyline = DI.Get<GameState>("core")!.ActivitiesState.Storyline;
        nickname.Localize("CLANS_DEFAULT_NICK");
        level.Localize("LEVEL_CUSTOM", data: $"{storyline.GetPassedLevelsCount() + 1}");
        var act = storyline.CurrentLocation;
        progress.Share = (float)act.CurrentWave / act.Data.Waves.Count;
    }
}
