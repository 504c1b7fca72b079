using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Wire;

/// <summary>What the player has written, on its way to a chat.</summary>
public sealed record ChatMessage(string Message)
{
    public string SenderId { get; init; } = "";
    public string? SenderNickname { get; init; }

    /// <summary>Whom it answers, if anybody.</summary>
    public string? MentionedPlayerId { get; init; }
    public long MentionedMessageId { get; init; }

    public bool HasMessage => Message.Length > 0;
    public bool HasMention => !string.IsNullOrEmpty(MentionedPlayerId);

    public ChatMessage WithSender(IPlayerProfile sender) =>
        this with
        {
            SenderId = sender.Id,
            SenderNickname = sender.ShownNickname,
        };
}

/// <summary>Whom the player is about to answer.</summary>
public sealed record MentionedPlayer(string Id, long MessageId, string Nickname);
