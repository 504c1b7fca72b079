/*
 * Fills a fixed set of rows with the scores of the feed item, the row's index being the place in
 * the list. Created wires the buttons, and UpdateViews decides which rows are seen.
 */
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat.Messages;

/// <summary>The best of a clan battle, as many as it has rows for.</summary>
public sealed class NewLeaderMessage : ClanChatMessage
{
    readonly PersonBlock[] userItems = [];
    readonly Label[] scoreTexts = [];

    IReadOnlyList<PlayerScore> Leaders => FeedItem.Info.PlayerScores ?? [];

    protected override void Created()
    {
        // Captures the place, not the person: the list is read at the click.
        foreach (var (place, row) in userItems.Index())
            row.Node.Need<Button>().Clicked += () => OpenProfile(Leaders[place].Id);
    }

    protected override void UpdateViews()
    {
        foreach (var (place, row) in userItems.Index())
        {
            // With three scores and five rows, the last two are switched off.
            row.Node.Active = place < Leaders.Count;
            if (!row.Node.Active)
                continue;
            row.Show(Leaders[place].Id);
            scoreTexts[place].Text = AmountUtils.ToWholeString(Leaders[place].Score);
        }
    }
}
