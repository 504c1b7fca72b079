using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using Vendral.Clans.Stickers;
using Vendral.Clans.Wire;
using Vendral.GameCore;

namespace Vendral.Game.Clans;

/// <summary>Gives the player his stickers that cannot be bought.</summary>
public sealed class ClanStickers
{
    /// <summary>For each who becomes a member of a clan.</summary>
    public const string Welcome = "bow";

    public ClanStickers()
    {
        if (VNGC.Features.Clans()?.Core.State is { StickersStorage: { } stickers } state)
            state.OnClanChanged += _ =>
            {
                if (state.Role.IsClanMember())
                    // the window that greets him in his first clan shows it, too
                    stickers.AddStickerToPlayer(Welcome, showNewStickerAlert: ChatMentionAlert.WasShowed);
            };
    }
}
