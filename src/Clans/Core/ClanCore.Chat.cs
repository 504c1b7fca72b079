using Vendral.Clans.Wire;

namespace Vendral.Clans.Core;

// Reading and writing in the clan's chat and in that of all players.
public sealed partial class ClanCore
{
    /// <summary>The server has taken something that the player wrote.</summary>
    public event Block<SentMessageKind>? OnMessageSent;

    /// <summary>The same for a sticker, by its id.</summary>
    public event Block<string>? OnStickerSent;

    /// <summary>The first page counts as read.</summary>
    public async Task<AsyncResult<ClanChatFeed>> GetTimeline(int page, IEnumerable<FeedFilter> filters)
    {
        if (ClanWhere(ClanRole.Member) is not { } clan)
            return Failed<ClanChatFeed>(refused);
        var answer = await Connection.GetTimeline(PlayerId, clan.Id, filters, page);
        if (!HearFromChat(answer.Outcome).Success)
            return answer;
        State.LastFeedItemId = Math.Max(State.LastFeedItemId, answer.Result.Needed().NewestId);
        if (page <= 1)
            State.UnreadedMessageCount = 0;
        return answer;
    }

    /// <inheritdoc cref="GetTimeline"/>
    public async Task<AsyncResult<GlobalChatFeed>> GetGlobalTimeline(int page)
    {
        var answer = await Connection.GetGlobalTimeline(PlayerId, page);
        if (!HearFromChat(answer.Outcome).Success)
            return answer;
        State.GlobalChatLastFeedItemId = Math.Max(State.GlobalChatLastFeedItemId, answer.Result.Needed().NewestId);
        if (page <= 1)
            State.GlobalChatUnreadedMessageCount = 0;
        return answer;
    }

    public async Task<AsyncResult<GlobalChatFeed>> GetRegionTimeline(int page, string country)
    {
        var answer = await Connection.GetRegionTimeline(PlayerId, country, page);
        HearFromChat(answer.Outcome);
        return answer;
    }

    public async Task<AsyncResult> SendMessage(ChatMessage message)
    {
        if (!message.HasMessage || ClanWhere(ClanRole.Member) == null)
            return refused;
        var result = await Send(
            SentMessageKind.Clan,
            Connection.SendMessage(message.WithSender(ProfileCache.LocalPlayer))
        );
        if (!result.Success)
            return result;
        State.ClanChatMessagesCount++;
        Analytics.AddClansMessageCountToUserProfile(State.ClanChatMessagesCount);
        return default;
    }

    public async Task<AsyncResult> SendSticker(string stickerId)
    {
        var result = HearFromChat(await Connection.SendSticker(PlayerId, stickerId));
        if (result.Success)
            OnStickerSent.SafeInvoke(stickerId);
        return result;
    }

    public Task<AsyncResult> SendGlobalChatMessage(string country, ChatMessage message) =>
        Send(SentMessageKind.Global, Connection.SendGlobalMessage(message with { SenderId = PlayerId }, country));

    /// <summary>Advertises the player's clan.</summary>
    public async Task<AsyncResult> SendClan(string country, string? message) =>
        ClanWhere(ClanRole.Member) != null
            ? await Send(SentMessageKind.Advertisement, Connection.SendClan(PlayerId, country, message))
            : refused;

    public async Task<AsyncResult> PinMessage(long timelineId) =>
        ClanWhere(ClanRole.Moderator) is { } clan
            ? await Connection.PinMessage(PlayerId, clan.Id, timelineId)
            : refused;

    public async Task<AsyncResult> UnpinMessage() =>
        ClanWhere(ClanRole.Moderator) is { } clan ? await Connection.UnpinMessage(PlayerId, clan.Id) : refused;

    async Task<AsyncResult> Send(SentMessageKind kind, Task<AsyncResult> request)
    {
        var result = HearFromChat(await request);
        if (result.Success)
            OnMessageSent.SafeInvoke(kind);
        return result;
    }

    /// <summary>A chat is where a player learns that he was kicked.</summary>
    AsyncResult HearFromChat(AsyncResult result) =>
        result.ErrorCode == ClanErrorCodes.NotInClan ? Doubt(result) : result;
}

public enum SentMessageKind
{
    Clan,
    Global,
    Advertisement,
}
