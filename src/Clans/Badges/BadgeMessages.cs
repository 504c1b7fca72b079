using Vendral.Clans.Chat;

namespace Vendral.Clans.Badges;

/// <summary>One line on a new badge. A click on it tells what it is for.</summary>
public abstract class BadgeMessage : ClanChatMessage
{
    readonly BadgeController badge = null!;

    protected abstract BadgesStorage? Storage { get; }

    protected override void Created() => badge.Clicked += badge.ShowAlert;

    protected override void UpdateViews()
    {
        var game = Storage.Needed().FindGameBadgeById(FeedItem.Info.BadgeId).Needed();
        // a newer game may know more levels
        badge.SetData(Storage, new(game, Math.Clamp(FeedItem.Info.BadgeLevel, 1, game.MaxLevel)));
    }
}

public sealed class PlayerGotBadgeMessage : BadgeMessage
{
    readonly FeedMessageRoleViewer actor = null!;

    protected override BadgesStorage? Storage => Core.State.PlayerBadgesStorage;

    protected override void UpdateViews()
    {
        base.UpdateViews();
        actor.Show(Item.PlayerId);
    }
}

public sealed class ClanGotBadgeMessage : BadgeMessage
{
    protected override BadgesStorage? Storage => Core.State.ClanBadgesStorage;
}
