/*
 * Asks for ranked, recommended and searched clans. These commands are unsigned, so Send has no ids
 * to check and refuses none of them for an empty value; GetTimeTop checks its type itself.
 * Optional fields that are null are left out of the request. The answers are parsed by
 * TimeTopResponse, TopResponse or ReadClans.
 */
using static Vendral.GameCore.Core.ServerCommand;

namespace Vendral.Clans.Wire;

// The best clans, and the search for one.
public sealed partial class ServerConnection
{
    /// <param name="timeType">"all_time", "weekly" or "daily".</param>
    /// <param name="country">None for the whole world.</param>
    /// <param name="page">From 1; -1 asks only for the place of the player's clan.</param>
    public Task<AsyncResult<TimeTopResponse>> GetTimeTop(
        string? playerClanId,
        string timeType,
        string? country,
        int page
    ) =>
        timeType.Length == 0
            ? Refuse<TimeTopResponse>(NoRequiredData)
            : Send(
                "top/get-top",
                new()
                {
                    ["type"] = timeType,
                    ["page"] = page,
                    ["clan_id"] = playerClanId ?? "",
                    ["country"] = IfAny(country),
                },
                Unsigned,
                answer => TimeTopResponse.Read(answer, IfAny(playerClanId))
            );

    /// <summary>
    /// The score goes as text, and a null country is not sent at all, whereas SearchClan sends an
    /// empty one.
    /// </summary>
    public Task<AsyncResult<TopResponse>> GetRecommendedClans(
        string playerId,
        string? playerClanId,
        string? country,
        double score
    ) =>
        Send(
            "clan/search-recommend",
            new()
            {
                ["country"] = country,
                ["curuser_id"] = playerId,
                ["score"] = TextOf(score),
                ["clan_id"] = IfAny(playerClanId),
            },
            Unsigned,
            TopResponse.Build
        );

    /// <summary>
    /// The score is sent only if the search is for clans that the player can join: with CanJoin
    /// false the field is null and so left out, and the server gets no score to filter by.
    /// </summary>
    public Task<AsyncResult<List<Clan>>> SearchClan(ClanSearch search, double score, int page) =>
        Send(
            "clan/search",
            new()
            {
                ["search"] = search.Search ?? "",
                ["country"] = search.Country ?? "",
                ["public"] = search.PublicOnly ? "1" : "0",
                ["score"] = search.CanJoin ? TextOf(score) : null,
                ["page"] = page,
            },
            Unsigned,
            ReadClans
        );
}
