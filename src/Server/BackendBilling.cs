using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Vouches before a store that a player may have a subscription at a lower price.</summary>
sealed class BackendBilling : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["backend/billing/offersignature"] = SignOffers };

    /// <summary>A signature under the key of each offer, good for this user alone.</summary>
    static JsonObject SignOffers(Query query)
    {
        query.CheckKeyTextFirst(query["udid"]);
        var signatures = new JsonObject();
        foreach (var (key, offer) in query.Map("offers"))
            signatures[key] = query.Sign(new JsonArray(query["user_name"], key, offer).ToJsonString());
        return new() { ["offers"] = signatures };
    }
}
