/*
 * Shows what members and the administration write, each in a Bubble that is sized from the
 * measured content. UpdateViews sets the texts first and then passes their width on. TextMessage
 * also runs the pull that answers a message: Begin decides whether the drag counts, Drag moves the
 * view, and End sends the answer and lets the view glide back. InputBlocked marks such a pull and
 * keeps the click areas quiet meanwhile.
 */
using Vendral.GameCore;

namespace Vendral.Clans.Chat.Messages;

/// <summary>Something that a member put into the chat, in a bubble beside his face.</summary>
public abstract class MessageWithHeader : ClanChatMessage
{
    /// <summary>What the bubble would take without wrapping.</summary>
    protected virtual float ContentWidth => 0;

    protected override void UpdateViews()
    {
        Node.Need<FeedMessageRoleViewer>().Show(Item.PlayerId);
        Node.Need<Bubble>().Show(Item.Date, IsGroupHead, IsPlayerMessage, ContentWidth);
    }
}

/// <summary>Words, perhaps under those that they answer. Pulling another's to the left answers them.</summary>
public class TextMessage : MessageWithHeader, IDrag
{
    const string MessageDeletedKey = "CLAN_CHAT_ANSWER_DELETED";
    const float FullDragDistance = 27;
    const float AnswerTriggerPercent = .8f;
    const float BackAnimationTime = .2f;

    readonly EmojiText messageText = null!;
    readonly Group answerContainer = null!;
    readonly EmojiText answerText = null!;
    readonly Image answerIcon = null!;
    float dragPercent;

    /// <summary>
    /// The wider of the two texts wins: 120 for the message against 90 plus 20 of padding for the
    /// answer gives 120. A hidden answer counts as 0.
    /// </summary>
    protected override float ContentWidth =>
        Math.Max(
            messageText.Wanted().X,
            answerContainer.Node.Active ? answerText.Wanted().X + answerContainer.Padding.Both(0) : 0
        );

    /// <summary>
    /// Refuses the player's own messages and mostly vertical moves. A pull to the right is taken
    /// too, but Drag holds it at 0.
    /// </summary>
    public bool Takes(Vector2 direction) =>
        !IsPlayerMessage && Item.IsCanAnswerOnMessage && Math.Abs(direction.X) > Math.Abs(direction.Y);

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e)
    {
        // A glide still running from the last pull would work against the pointer.
        Tween.Stop(this);
        InputBlocked = Takes(e.Place - e.Start);
    }

    public void Drag(PointerEvent e)
    {
        // Half of the 27 units to the left gives .5.
        if (InputBlocked)
            Pull(Math.Clamp((Node.ToLocal(e.Start).X - e.In(Node).X) / FullDragDistance, 0, 1));
    }

    public void End(PointerEvent e)
    {
        // Needs .8 of the distance, which is 21.6 units.
        if (InputBlocked && dragPercent >= AnswerTriggerPercent)
            CommandHandler.AnswerToPlayer(FeedItem);
        InputBlocked = false;
        // The time shrinks with the way: from .5 it takes .1 seconds.
        Tween.To(this, () => dragPercent, Pull, 0, BackAnimationTime * dragPercent).On(Loop.Real);
    }

    /// <summary>
    /// MessageStorage calls this when the view is put away; otherwise it could come back shifted or
    /// with its input blocked.
    /// </summary>
    public override void Clear()
    {
        Tween.Stop(this);
        InputBlocked = false;
        Pull(0);
    }

    protected override void UpdateViews()
    {
        var info = FeedItem.Info;
        messageText.Text = info.Message;
        answerContainer.Node.Active = Item.IsAnswerMessage || Item.IsAnswerMessageDeleted;
        answerText.Text =
            Item.IsAnswerMessage
                ? $"{Core.ProfileCache.GetCachedPlayer(info.MentionedPlayerId).ShownNickname}: {info.MentionedMessage}"
            : Item.IsAnswerMessageDeleted ? VNGC.Localization.Get(MessageDeletedKey)
            : "";
        // Comes last, because it reads ContentWidth, which measures the texts and the container
        // set above.
        base.UpdateViews();
    }

    void Pull(float percent)
    {
        dragPercent = percent;
        Node.Shift = new(-FullDragDistance * percent, 0);
        answerIcon.Colour = Colour.White.Fade(percent);
    }
}

/// <summary>A word from the house to the whole clan.</summary>
public sealed class AdministrationMessage : ClanChatMessage
{
    readonly EmojiText message = null!;

    protected override void UpdateViews()
    {
        message.Text = FeedItem.Info.Message;
        // Measures the text after it is set, and stands on the left whoever sent it.
        Node.Need<Bubble>().Show(Item.Date, IsGroupHead, isOwn: false, message.Wanted().X);
    }
}

/// <summary>A picture, which a click shows large.</summary>
public sealed class PhotoMessage : MessageWithHeader
{
    readonly Button photoButton = null!;

    protected override void Created() => photoButton.Clicked += () => CommandHandler.ShowPhoto();
}
