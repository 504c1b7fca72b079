using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

// What the clan server answers about the resources that members give each other.

/// <param name="ResourceCollected">What the request has got with this gift.</param>
/// <param name="TransitionPart">How many gifts this player has given to it.</param>
public sealed record ResourceTransition(string RequestId, double ResourceCollected, int TransitionPart)
{
    public static ResourceTransition? Read(string requestId, JsonNode answer) =>
        answer.Get("resource_collected") == null
            ? null
            : new(requestId, answer.Double("resource_collected"), answer.Int("part"));
}

/// <summary>A request of the player himself that is recent or has gifts for him.</summary>
public sealed class ClanResourceRequest(JsonNode? data)
{
    public string RequestId { get; } = data.Text("request_id");

    /// <summary>What it has got so far.</summary>
    public double CurrentValue { get; } = data.Double("cur_value");
    public double Value { get; } = data.Double("value");

    /// <summary>In unix seconds.</summary>
    public long ExpireDate { get; } = data.Long("expires_in");

    /// <summary>When he asked, in unix seconds. 0 from a server that does not tell.</summary>
    public long Date { get; } = data.Long("date");
    public IReadOnlyList<IncomingDonation> Donations { get; } =
        data.Get("donations").ListOf(IncomingDonation.Read) ?? [];
}

/// <summary>One gift to the player.</summary>
/// <param name="PlayerId">Who gave it.</param>
/// <param name="GrabTime">When this game learnt of it, in unix seconds.</param>
public sealed record IncomingDonation(
    string Id,
    string PlayerId,
    double Value,
    int ResourceType,
    long ResourceId,
    long GrabTime
)
{
    public static IncomingDonation Read(JsonNode? data) =>
        new(
            data.Text("donation_id"),
            data.Text("player_id"),
            data.Double("value"),
            data.Int("resource_type"),
            data.Long("resource_id"),
            data.Long("grab_time")
        );

    public JsonObject ToJson() =>
        new()
        {
            ["donation_id"] = Id,
            ["player_id"] = PlayerId,
            ["value"] = Value,
            ["resource_type"] = ResourceType,
            ["resource_id"] = ResourceId,
            ["grab_time"] = GrabTime,
        };
}
