using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.BackPress;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat;

/// <summary>The bar in which the player writes. His text stays in it until the server has taken it.</summary>
public abstract class ChatingControl<T> : Component
    where T : struct, Enum
{
    protected readonly SubmitableInputField messageInputField = null!;

    /// <summary>A chat without one has no answers.</summary>
    readonly AnswerController? answerController;
    MentionedPlayer? mentionedPlayer;

    protected FeedController<T> Feed { get; private set; } = null!;

    /// <summary>The text cannot be changed meanwhile, nor sent again.</summary>
    protected bool IsSending => messageInputField.ReadOnly;

    public void Inject(FeedController<T> feed) => Feed = feed;

    public void AnswerToPlayer(long messageId, string playerId, string playerMessage)
    {
        if (answerController == null)
            return;
        var nickname = ClanCore.Current.ProfileCache.GetCachedPlayer(playerId).ShownNickname;
        mentionedPlayer = new(playerId, messageId, nickname);
        answerController.SetData(nickname, playerMessage);
        OnWriteMessageRequest();
    }

    public void OnWriteMessageRequest() => Input.Focus = messageInputField.Node;

    /// <summary>Gives up the answer, but not the text.</summary>
    public void CloseWriting() => mentionedPlayer = null;

    protected override void Created() => messageInputField.Ended += OnInputFieldLostFocus;

    protected override void Update()
    {
        var isAnswering = mentionedPlayer != null && messageInputField.HasFocus;
        if (answerController == null || answerController.Node.Active == isAnswering)
            return;
        answerController.Show(isAnswering);
        Feed.MakeRoom(isAnswering ? answerController.Node.Size.Y : 0, AnswerController.FadeStep);
    }

    protected virtual void OnInputFieldLostFocus(string message)
    {
        if (!messageInputField.IsSubmitNow)
            CloseWriting();
        else if (!string.IsNullOrWhiteSpace(message))
            SendText(message).Forget();
    }

    protected Task SendText(string text) =>
        Send(() =>
            Feed.SendMessageRequest(
                new(text)
                {
                    MentionedPlayerId = mentionedPlayer?.Id,
                    MentionedMessageId = mentionedPlayer?.MessageId ?? 0,
                }
            )
        );

    protected async Task Send(Func<Task<AsyncResult>> request)
    {
        if (IsSending)
            return;
        messageInputField.ReadOnly = true;
        var result = await request();
        if (Gone)
            return;
        messageInputField.ReadOnly = false;
        if (result.Success)
            MessageSendingSuccess();
    }

    protected virtual void MessageSendingSuccess()
    {
        messageInputField.Text = "";
        CloseWriting();
    }
}

/// <summary>Enter sends, and the player can go on writing.</summary>
public sealed class ClanChatChatingControl : ChatingControl<ClanChatFeedItemType>
{
    protected override void MessageSendingSuccess()
    {
        base.MessageSendingSuccess();
        if (Input.Focus == null && messageInputField.Node.IsInReach())
            OnWriteMessageRequest();
    }
}

/// <summary>Quotes the message that the player is answering, over his own.</summary>
public sealed class AnswerController : Component
{
    public const float FadeStep = .1f;

    readonly ExtendedText messageText = null!;

    public void SetData(string playerName, string playerMessage) => messageText.Text = $"{playerName}: {playerMessage}";

    public void Show(bool isShown)
    {
        Node.Active = isShown;
        if (!isShown)
            return;
        Node.Need<Fade>().Alpha = 0;
        Node.Need<Fade>().FadeTo(1, FadeStep);
    }
}
