/*
 * Plays one visit to the clan page through the hand and counts what succeeds in today's diary.
 * Call joins a clan first if the page offers one, then collects, gives, asks and takes a battle's
 * prize before going home. A step whose control is missing is skipped, so a failed Join does not
 * end the visit.
 */
using Vendral.Clans.Donations;
using Vendral.Clans.Tops;

namespace Vendral.Desktop.Tests.Players;

/// <summary>What a player does in his clan each time: he takes what came, gives to those who ask, and asks himself.</summary>
sealed class ClanLife(Hand hand, LivingPlayer player)
{
    public void Call()
    {
        if (!hand.TryClick("clansButton", 1.5f))
            return;
        hand.Settle(1);
        if (hand.Sees("findClanButton") || First<ClanCellController>() != null)
            Join();
        if (hand.TryClick("requestControl/takeButton", 1) && hand.TryClick("takeActiveButton", 2.5f))
            player.Diary.Today.Rise("gifts");
        for (var gifts = 0; gifts < 3 && hand.TryClickInList("requestMessage/activeButton", 2); gifts++)
            player.Diary.Today.Rise("given");
        if (hand.TryClick("requestButton", 1) && First<GameResourceItem>() is { } card)
        {
            hand.Click(card.Node, 1);
            player.Diary.Today.Rise("asked");
        }
        // Shows rather than Sees, since a mark need not answer to a click.
        if (hand.Shows("battleCard/rewardMark"))
            TakePrize();
        player.GoHome();
    }

    void Join()
    {
        if (First<ClanCellController>() == null)
            hand.TryClick("findClanButton", 1.5f);
        // A cell whose clan is still null compares as not public and is passed over.
        if (First<ClanCellController>(cell => cell.ViewController.Clan?.IsPublic == true) is { } clan)
            hand.Click(clan.Node, 1);
        if (!hand.TryClick("joinButtonController", 2))
        {
            player.Diary.Complain($"no clan to join ({hand.Trail})");
            return;
        }
        player.Diary.Meet("a clan");
        // Closing one alert may uncover the other, so both are tried until neither can be clicked.
        while (hand.TryClick("newStickerAlert/acceptButton", 1) || hand.TryClick("mentionAlert/okButton", 1)) { }
    }

    /// <summary>Of a clan battle that is over.</summary>
    void TakePrize()
    {
        player.Reach("the clan", () => hand.Sees("battleCard"));
        if (hand.TryClick("battleCard", 2) && hand.TryClick("rewards/takeButton", 3))
            player.Diary.Today.Rise("clan battles");
        else
            player.Diary.Complain($"the clan's prize cannot be taken ({hand.Trail})");
    }

    /// <summary>
    /// Without a filter null != false holds, so reach alone decides.
    /// </summary>
    static T? First<T>(Func<T, bool>? fits = null)
        where T : Component =>
        Scenes.Persistent.Below<T>().FirstOrDefault(row => fits?.Invoke(row) != false && Reach.Hits(row.Node));
}
