using System.Text.Json.Nodes;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Donations;

/// <summary>What is saved of the gifts to the player and of those that he gave.</summary>
public sealed class WarehouseState
{
    readonly List<IncomingDonation> incomingDonations = [];
    readonly Dictionary<string, OutcomingDonation> outcomingDonations = [];

    /// <summary>Taken in here, but still listed by the server.</summary>
    readonly HashSet<string> ungrabbed = [];

    /// <summary>Gifts to the player that the game has refused since it started.</summary>
    readonly HashSet<IncomingDonation> putAside = [];

    /// <summary>The player may ask again from then on, in unix seconds.</summary>
    public long RequestBlockingTime { get; private set; }

    /// <summary>When he asked last, in play time: no clock that is set forward brings the next request nearer.</summary>
    public long? RequestPlayTime { get; private set; }
    public int RequestsCount { get; private set; }

    /// <summary>Those that the player has not taken yet, the oldest first.</summary>
    public IReadOnlyList<IncomingDonation> IncomingDonations => incomingDonations;
    public bool HasIncomingDonations => incomingDonations.Count > 0;

    /// <summary>How many of them the game may accept.</summary>
    public int GiftsToTake => incomingDonations.Count - putAside.Count;

    public void CountRequest(long blockedUntil, long playTime)
    {
        RequestsCount++;
        (RequestBlockingTime, RequestPlayTime) = (blockedUntil, playTime);
    }

    /// <summary>At least so long.</summary>
    public void Block(long until) => RequestBlockingTime = Math.Max(RequestBlockingTime, until);

    /// <summary>How often the player has given to this request.</summary>
    public int GiftsTo(string requestId) => outcomingDonations.GetValueOrDefault(requestId)?.Count ?? 0;

    public void SetGiftsTo(string requestId, int count, long now) =>
        outcomingDonations[requestId] = new(requestId, Math.Max(count, GiftsTo(requestId)), now);

    /// <summary>Keeps what is new of all that the server still lists.</summary>
    public void TakeIn(IReadOnlyList<IncomingDonation> listed, long now)
    {
        ungrabbed.IntersectWith(listed.Select(donation => donation.Id));
        foreach (var donation in listed)
            if (ungrabbed.Add(donation.Id))
                incomingDonations.Add(donation with { GrabTime = now });
    }

    public void Remove(IncomingDonation donation)
    {
        incomingDonations.Remove(donation);
        putAside.Remove(donation);
    }

    public void PutAside(IncomingDonation donation) => putAside.Add(donation);

    /// <summary>Those that came before this time.</summary>
    public void ForgetIncoming(long before)
    {
        incomingDonations.RemoveAll(donation => donation.GrabTime < before);
        putAside.RemoveWhere(donation => donation.GrabTime < before);
    }

    /// <inheritdoc cref="ForgetIncoming"/>
    public void ForgetOutcoming(long before)
    {
        foreach (var gifts in outcomingDonations.Values.Where(gifts => gifts.RequestTime < before).ToList())
            outcomingDonations.Remove(gifts.RequestId);
    }

    public JsonObject ToJson() =>
        new()
        {
            ["rqst_blck_tm"] = RequestBlockingTime,
            ["rqst_ply_tm"] = RequestPlayTime,
            ["rqsts_cnt"] = RequestsCount,
            ["out_dnts"] = new JsonArray([
                .. outcomingDonations.Values.Select(gifts => new JsonObject
                {
                    ["req_id"] = gifts.RequestId,
                    ["count"] = gifts.Count,
                    ["request_time"] = gifts.RequestTime,
                }),
            ]),
            ["in_dnts"] = new JsonArray([.. incomingDonations.Select(donation => donation.ToJson())]),
            ["ungrbd"] = JsonLists.ToArray(ungrabbed),
        };

    public void FromJson(JsonNode data)
    {
        (RequestBlockingTime, RequestsCount) = (data.Long("rqst_blck_tm"), data.Int("rqsts_cnt"));
        RequestPlayTime = data.Get("rqst_ply_tm").AsLong();
        outcomingDonations.Clear();
        foreach (var gifts in data.Get("out_dnts") as JsonArray ?? [])
            SetGiftsTo(gifts.Text("req_id"), gifts.Int("count"), gifts.Long("request_time"));
        incomingDonations.Clear();
        putAside.Clear();
        incomingDonations.AddRange(data.Get("in_dnts").ListOf(IncomingDonation.Read) ?? []);
        ungrabbed.Clear();
        ungrabbed.UnionWith(data.Get("ungrbd").ListOf(id => id.Scalar() ?? "") ?? []);
    }

    /// <param name="RequestTime">Of the last gift, in unix seconds.</param>
    sealed record OutcomingDonation(string RequestId, int Count, long RequestTime);
}
