/*
 * Walks a new clan member through the stickers in the chat, from reading them to buying one and
 * sending his own. A second player, Ann, founds the clan and fills the chat before he joins, so
 * there is something to read at once. Later the sticker storage is changed directly, to reach an
 * almost complete collection without buying each one.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Stickers;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tours;

/// <summary>A member reads stickers, buys one and sends his own.</summary>
sealed class StickersTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["clans-stickers"] = SendStickers };

    static void SendStickers(Visit visit)
    {
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        var ann = visit.AddPlayer("Ann");
        var clan = ann.Found("Understudies");
        var stickers = ClanCore.Current.State.StickersStorage.Needed();
        // Ann sends one of each sticker in the dictionary, so the chat shows them all.
        foreach (var sticker in stickers.StickersDictionary.Keys)
            ann.Ask("clan-user/send-sticker", ("sticker_id", sticker));
        ann.Say("Nobody says it better.");
        visit.JoinClan(clan);
        ClansTour.Enter(visit);
        visit.Shoot("stickers-chat");
        Step(visit, "openStickerPanelButton", "stickers-panel");
        Step(visit, "bravo", "stickers-offer");
        Step(visit, "stickersBuyController/buyButton");
        ShopTour.AgreeToPay(visit);
        visit.Shoot("stickers-bought");
        Step(visit, "bravo");
        Step(visit, "openStickerPanelButton");
        Step(visit, "bow", "stickers-sent");
        // All but one are added, so the panel still has a missing sticker to show; the alerts are
        // kept off so that they do not cover it.
        foreach (var sticker in stickers.StickersDictionary.Keys.Where(id => id != "clatter"))
            stickers.AddStickerToPlayer(sticker, showNewStickerAlert: false);
        Step(visit, "openStickerPanelButton", "stickers-collected");
        Step(visit, "newStickerController");
        visit.Stage.Run(.5f);
        visit.Shoot("stickers-missing");
    }
}
