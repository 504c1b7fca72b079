/*
 * Lets a member ask for a resource, others give to that request, and the asker collect the gifts.
 * RequestResource opens a request, SendResource adds a gift to one by its id, and CheckResources
 * lists the player's own requests with the gifts in them. GrabIncomingDonations then reports the
 * ids of those gifts as taken. It has to come last: once it succeeds, CheckResources no longer
 * shows them.
 */
namespace Vendral.Clans.Wire;

// Asking the clan for resources and giving them.
public sealed partial class ServerConnection
{
    /// <summary>
    /// Only the player's id is signed; what he asks for goes as plain fields. The answer stands in
    /// "requested", and a no there comes back as a failure with code -1 and no message.
    /// </summary>
    public Task<AsyncResult> RequestResource(string playerId, int resourceType, long resourceId, double value) =>
        Tell(
            "clan-user/request-resource",
            new()
            {
                ["player_id"] = playerId,
                ["resource_type"] = resourceType,
                ["resource_id"] = resourceId,
                ["value"] = value,
            },
            ByPlayer(playerId),
            "requested"
        );

    /// <param name="part">Which of his gifts to this request it is, from 1: one that has arrived is not taken again.</param>
    public Task<AsyncResult<ResourceTransition>> SendResource(
        string playerId,
        string requestId,
        int resourceType,
        long resourceId,
        double value,
        int part
    ) =>
        Send(
            "clan-user/give-resource",
            new()
            {
                ["player_id"] = playerId,
                ["resource_type"] = resourceType,
                ["resource_id"] = resourceId,
                ["request_id"] = requestId,
                ["value"] = value,
                ["part"] = part,
            },
            ByPlayer(playerId, requestId),
            answer => ResourceTransition.Read(requestId, answer),
            changes: true
        );

    /// <summary>The player's own requests.</summary>
    public Task<AsyncResult<List<ClanResourceRequest>>> CheckResources(string playerId) =>
        Send(
            "clan-user/check-resource",
            new() { ["player_id"] = playerId },
            ByPlayer(playerId),
            answer => answer.Get("requests").ListOf(request => new ClanResourceRequest(request)) ?? []
        );

    /// <summary>From now on <see cref="CheckResources"/> leaves these gifts out.</summary>
    public Task<AsyncResult> GrabIncomingDonations(string playerId, IEnumerable<string> donationIds) =>
        Tell(
            "clan-user/grab-resources",
            new() { ["player_id"] = playerId, ["donations"] = JsonLists.ToArray(donationIds) },
            ByPlayer(playerId),
            "grabbed"
        );
}
