using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Hub;

/// <summary>Who the player is and how far he has come: a level for each battle won.</summary>
public sealed class PlayerContainer : Component
{
    readonly Label nickname = null!;
    readonly Label level = null!;

    public void UpdateView()
    {
        var storyline = DI.Need<GameState>().ActivitiesState.Storyline;
        var passed = storyline.GetPassedLevelsCount();
        level.Localize("LEVEL_CUSTOM", data: $"{passed + 1}");
        ShowNickname();
    }

    protected override void Created() => LocalizationFeature.OnLocalizeEvent += ShowNickname;

    protected override void Destroyed() => LocalizationFeature.OnLocalizeEvent -= ShowNickname;

    /// <summary>The name of a player who chose none is a word of his language.</summary>
    void ShowNickname() => nickname.Text = DI.Need<PlayerManager>().ValidatedNickname;
}
