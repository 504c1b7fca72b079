using System.Text.Json;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Donations;

// Gifts to others.
public sealed partial class Warehouse
{
    const string GiftClaim = "gift";

    bool isGameStarted;

    Claims Claims => core.State.Claims;

    public bool CanDonate(string requestId) => State.GiftsTo(requestId) < Config.ResourceDonationMaxCount;

    public double CalculateGiveDonationAmount(ClanChatFeedInfo info) =>
        Math.Max(
            1,
            Math.Floor(
                info.Value * Config.ResourceRequestCommonMultiplier / Math.Max(1, Config.ResourceDonationMaxCount)
            )
        );

    /// <summary>Also when the player has parted with it already, and only the answer is missing.</summary>
    public bool HasEnoughFor(ClanChatFeedInfo info, GameResource resource) =>
        core.Game.GetCurrentAmountOfResources(resource) >= CalculateGiveDonationAmount(info)
        || FindWaiting(info) != null;

    /// <summary>
    /// Gives to a request in the chat. The resource leaves the player together with the note of the gift, before it is
    /// sent, so that he cannot use it meanwhile; it comes back when the server refuses it.
    /// </summary>
    /// <returns>A failure is one of <see cref="GiveResourceRequestError"/>.</returns>
    public async Task<AsyncResult<SentResource>> SendResource(ClanChatFeedInfo info)
    {
        if (FindWaiting(info) is { } waiting)
            return await Send(waiting);
        if (!CanDonate(info.RequestId))
            return Failure(GiveResourceRequestError.Other);
        var gift = new OutgoingGift(
            info.RequestId,
            State.GiftsTo(info.RequestId) + 1,
            info.ResourceType,
            info.ResourceId,
            CalculateGiveDonationAmount(info)
        );
        if (!core.Game.SpendResource(gift.ResourceType, gift.ResourceId, gift.Amount))
            return Failure(GiveResourceRequestError.NotEnoughResource);
        var sent = await Send(gift);
        if (sent.ErrorCode == (long)GiveResourceRequestError.NoAnswer && !Claims.IsOpen(gift.ToNote()))
            PutBack(gift);
        return sent;
    }

    /// <summary>
    /// For the game to call at its start, as soon as it can take gold: sends again what has got no answer yet.
    /// </summary>
    public void RepeatGifts()
    {
        isGameStarted = true;
        foreach (var gift in WaitingGifts())
            Send(gift).Forget();
    }

    OutgoingGift? FindWaiting(ClanChatFeedInfo info) => WaitingGifts().Find(gift => gift.RequestId == info.RequestId);

    List<OutgoingGift> WaitingGifts() => [.. Claims.Open(GiftClaim).Select(OutgoingGift.Read).OfType<OutgoingGift>()];

    static AsyncResult<SentResource> Failure(GiveResourceRequestError error) =>
        AsyncResult<SentResource>.Failure((long)error, null);

    async Task<AsyncResult<SentResource>> Send(OutgoingGift gift)
    {
        var reward = 0d;
        var answer = await Claims.Claim(
            gift.ToNote(),
            core.Saves,
            () =>
                core.Connection.SendResource(
                    core.Game.PlayerId,
                    gift.RequestId,
                    gift.ResourceType,
                    gift.ResourceId,
                    gift.Amount,
                    gift.Part
                ),
            _ =>
            {
                State.SetGiftsTo(gift.RequestId, gift.Part, Now);
                var gold = Math.Round(core.Game.CoinsPerSecond * Config.ResourceRequestRewardCPSMultiplier);
                reward = core.Game.AddSoftCurrency(gold) ? gold : 0;
                core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.ResourceRequestAnswer);
                return true;
            },
            refusal => GiveUp(gift, refusal)
        );
        return answer.Success ? new(new SentResource(answer.Result, reward))
            : IsRefusal(answer.Outcome)
                ? AsyncResult<SentResource>.Failure(answer.ErrorCodeOrDefault, answer.ErrorMessage)
            : Failure(GiveResourceRequestError.NoAnswer);
    }

    /// <summary>False while the gift may still have arrived.</summary>
    bool GiveUp(OutgoingGift gift, AsyncResult failure)
    {
        if (!IsRefusal(failure))
            return false;
        if (Enum.IsDefined((GiveResourceRequestError)failure.ErrorCodeOrDefault))
            State.SetGiftsTo(gift.RequestId, Config.ResourceDonationMaxCount, Now);
        PutBack(gift);
        return true;
    }

    void PutBack(OutgoingGift gift) => core.Game.AddResource(gift.ResourceType, gift.ResourceId, gift.Amount);

    /// <summary>The clan server said no, not somebody on the way to it, and not to an outdated key.</summary>
    static bool IsRefusal(AsyncResult failure) =>
        failure.ErrorCodeOrDefault is > 0 and < 100 and not ClanErrorCodes.BadSignature;

    /// <summary>All that is needed to send it again.</summary>
    /// <param name="Part">Which of the player's gifts to this request it is, from 1.</param>
    sealed record OutgoingGift(string RequestId, int Part, int ResourceType, long ResourceId, double Amount)
    {
        public ClaimNote ToNote() => new(GiftClaim, JsonSerializer.Serialize(this));

        /// <summary>Null for a note that this version would write otherwise: it could not be taken away again.</summary>
        public static OutgoingGift? Read(ClaimNote note)
        {
            if (!Json.TryParse(note.Id, out var saved))
                return null;
            var gift = new OutgoingGift(
                saved.Text(nameof(RequestId)),
                saved.Int(nameof(Part)),
                saved.Int(nameof(ResourceType)),
                saved.Long(nameof(ResourceId)),
                saved.Double(nameof(Amount))
            );
            return gift.ToNote() == note ? gift : null;
        }
    }
}

/// <param name="Reward">The gold that the giver got.</param>
public sealed record SentResource(ResourceTransition Transition, double Reward);

public enum GiveResourceRequestError
{
    /// <summary>The gift waits, and is sent again by itself.</summary>
    NoAnswer = -3,
    NotEnoughResource = -2,
    Other = -1,
    NonExistentRequest = 9,
    ExpiredRequest = 12,
    DonationLimit = 13,
}
