using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

/// <summary>A page of clans.</summary>
/// <param name="UserClan">That of the player, whether it is on the page or not.</param>
public record TopResponse(List<Clan> Items, Clan? UserClan)
{
    public static TopResponse? Build(JsonNode answer)
    {
        if (answer.Get("clans").ListOf(data => new Clan(data)) is not { } clans)
            return null;
        var own = answer.Get("user_clan") is JsonObject data ? new Clan(data) : null;
        return answer.Get("country_top") is JsonArray countries
            ? new WorldTopResponse(
                clans,
                own,
                [
                    .. countries
                        .Select(c => new CountryTopEntry(c.Text("country"), c.Double("total")))
                        .OrderByDescending(c => c.Total),
                ]
            )
            : new TopResponse(clans, own);
    }
}

/// <param name="Countries">The best first.</param>
public sealed record WorldTopResponse(List<Clan> Items, Clan? UserClan, List<CountryTopEntry> Countries)
    : TopResponse(Items, UserClan);

/// <param name="Name">The country's code.</param>
public sealed record CountryTopEntry(string Name, double Total);

/// <summary>As it comes from the server, its clans know only their id, place and score.</summary>
public sealed record TimeTopResponse(List<Clan> Items, Clan? UserClan) : TopResponse(Items, UserClan)
{
    public static TimeTopResponse? Read(JsonNode answer, string? playerClanId) =>
        answer.Get("top").ListOf(Clan.FromTopJson) is { } clans
            ? new(
                clans,
                playerClanId == null
                    ? null
                    : clans.Find(c => c.Id == playerClanId) ?? new(playerClanId, answer.Long("place"))
            )
            : null;
}
