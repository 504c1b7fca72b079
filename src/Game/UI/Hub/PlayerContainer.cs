using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

/// <summary>Who the player is and how far he has come: a level for each battle won.</summary>
public sealed class PlayerContainer : Component
{
    readonly FaceView icon = null!;
    readonly Label nickname = null!;
    readonly Label level = null!;
    readonly Node crown = null!;
    readonly LazyInject<PlayerManager> playerManager = new();

    public void UpdateView()
    {
        level.Localize("LEVEL_CUSTOM", data: $"{DI.Need<GameState>().ActivitiesState.Storyline.PlayerLevel}");
        crown.Active = DI.Need<ShoppingManager>().IsHaveSubscription;
        ShowPlayer();
    }

    protected override void Created()
    {
        LocalizationFeature.OnLocalizeEvent += ShowPlayer;
        playerManager.Value.OnPlayerInfoUpdate += ShowPlayer;
    }

    protected override void Started() => Own(DI.Need<ShoppingManager>().OnSubscriptionUpdate.Subscribe(UpdateView));

    protected override void Destroyed()
    {
        LocalizationFeature.OnLocalizeEvent -= ShowPlayer;
        playerManager.OrNull?.OnPlayerInfoUpdate -= ShowPlayer;
    }

    /// <summary>The name of a player who chose none is a word of his language.</summary>
    void ShowPlayer()
    {
        icon.Show(Icon.Build(playerManager.Value.Player.Icon));
        nickname.Text = playerManager.Value.ValidatedNickname;
    }
}
