/*
 * Shows a duel through two instances of one component. UpdateViews hands each side its result,
 * player and tower; the right side gets the negated result, so exactly one of them counts as the
 * winner.
 */
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat.Messages;

/// <summary>A member's duel: he on the left, his opponent on the right.</summary>
public sealed class PVPBattleMessage : ClanChatMessage
{
    readonly PVPBattleMessageInfoController leftBattleInfoController = null!;
    readonly PVPBattleMessageInfoController rightBattleInfoController = null!;

    protected override void UpdateViews()
    {
        // Throws when the item carries another kind of info, so this view fits duels alone.
        var duel = (PVPBattleFeedInfo)FeedItem.Info;
        leftBattleInfoController.SetData(duel.LocalPlayerWin, Item.PlayerId, duel.LocalPlayerTower);
        rightBattleInfoController.SetData(!duel.LocalPlayerWin, duel.EnemyPlayerId, duel.EnemyPlayerTower);
    }
}

/// <summary>One side of a duel. The winner's is lit, and shows what is left of his tower.</summary>
public sealed class PVPBattleMessageInfoController : Component
{
    readonly Label nicknameText = null!;
    readonly Colour winNameColor = Colour.White;
    readonly Colour defeatNameColor = Colour.White;
    readonly Node winWaveLevelContainer = null!;
    readonly Label waveLevelText = null!;
    readonly Panel progress = null!;
    readonly Label healthAmountText = null!;

    public void SetData(bool win, string playerId, FeedTower tower)
    {
        // The name and face come from a PersonBlock that must sit on the same node.
        Node.Need<PersonBlock>().Show(playerId);
        nicknameText.Colour = win ? winNameColor : defeatNameColor;
        winWaveLevelContainer.Active = win;
        waveLevelText.Text = $"{tower.Level}";
        // A health of 150 out of 100 is held at 1, and a maximum of 0 gives an empty bar without
        // dividing.
        progress.Share = tower.MaxHealth > 0 ? Math.Clamp(tower.Health / tower.MaxHealth, 0, 1) : 0;
        healthAmountText.Text = $"{(int)tower.Health}";
    }
}
