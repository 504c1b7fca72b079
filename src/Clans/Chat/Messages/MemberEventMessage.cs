/*
 * Renders clan events as a line of one or two persons around a text, and join requests as an
 * applicant with two answer buttons. UpdateViews fills the views from the current feed item.
 * Button handlers are attached in Created and read the item when clicked, so a view that later
 * shows another item acts on that one.
 */
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Clans.Chat.Messages;

/// <summary>One line on what somebody did, or what a moderator did to him.</summary>
public sealed class MemberEventMessage : ClanChatMessage
{
    /// <summary>
    /// Holds the text key and whether a moderator took part. Types hands out the same keys, so an
    /// entry added here also extends that list.
    /// </summary>
    static readonly Dictionary<ClanChatFeedItemType, (string Key, bool HasModerator)> lines = new()
    {
        [ClanChatFeedItemType.JoinConfirmed] = ("CLAN_CHAT_JOINED", false),
        [ClanChatFeedItemType.UserLeft] = ("CLAN_CHAT_LEFT", false),
        [ClanChatFeedItemType.RatingRise] = ("CLAN_CHAT_RATING_RISE", false),
        [ClanChatFeedItemType.UserAccepted] = ("CLAN_CHAT_ACCEPTED", true),
        [ClanChatFeedItemType.UserKicked] = ("CLAN_CHAT_KICKED", true),
        [ClanChatFeedItemType.UserPromoted] = ("CLAN_CHAT_PROMOTED", true),
        [ClanChatFeedItemType.UserDemoted] = ("CLAN_CHAT_DEMOTED", true),
    };

    readonly FeedMessageRoleViewer actor = null!;
    readonly Label deedText = null!;
    readonly FeedMessageRoleViewer target = null!;

    public static IEnumerable<ClanChatFeedItemType> Types => lines.Keys;

    protected override void UpdateViews()
    {
        // Throws for a type that the table lacks. UserKicked puts the moderator first and
        // Item.PlayerId second; UserLeft shows Item.PlayerId first and hides the second person.
        var (key, hasModerator) = lines[MessageType];
        deedText.Localize(key);
        actor.Show(hasModerator ? FeedItem.Info.ModeratorId : Item.PlayerId);
        target.Node.Active = hasModerator;
        if (hasModerator)
            target.Show(Item.PlayerId);
    }
}

/// <summary>Somebody asks to join. Moderators can answer him here.</summary>
public sealed class JoinRequestMessage : ClanChatMessage
{
    readonly FeedMessageRoleViewer applicant = null!;
    readonly Button acceptButton = null!;
    readonly Button denyButton = null!;

    protected override void Created()
    {
        acceptButton.Clicked += () =>
        {
            // the next applicant comes to lie where this one was
            if (!Input.IsSecondClick)
                CommandHandler.PlayerAccept(Item.PlayerId);
        };
        denyButton.Clicked += () => CommandHandler.PlayerDeny(Item.PlayerId);
    }

    protected override void UpdateViews()
    {
        applicant.Show(Item.PlayerId);
        // accepting a member would promote him
        var isMember = Core.State.Clan?.GetUserClanRole(Item.PlayerId).IsClanMember() == true;
        // Without a clan in the state, isMember is false, since null == true is false; the role
        // alone then decides.
        acceptButton.Node.Active = denyButton.Node.Active = Core.State.Role.IsModerator() && !isMember;
    }
}
