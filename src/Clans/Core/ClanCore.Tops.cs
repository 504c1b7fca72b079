using Vendral.Clans.Wire;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Core;

// Looking at other clans and players.
public sealed partial class ClanCore
{
    /// <summary>Loads a clan and the profiles of its members; it does without those where they fail.</summary>
    /// <param name="onlyClanMembers">Not the profiles of those who ask to join.</param>
    public async Task<AsyncResult<Clan>> GetClanAndValidateProfiles(Clan clan, bool onlyClanMembers)
    {
        var loaded = await Connection.GetClan(clan);
        if (!loaded.Success)
            return loaded;
        ClanCache.ValidateClan(clan);
        if (await ProfileCache.LoadPlayersForClanAsync(clan, onlyClanMembers) is { Success: false } failure)
            Logger.Log(LogTag, $"ValidateClanUsers: {failure.ErrorCode}; {failure.ErrorMessage}");
        return loaded;
    }

    /// <summary>A page whose clans are loaded whole. One that cannot be loaded is left out.</summary>
    /// <inheritdoc cref="Wire.ServerConnection.GetTimeTop"/>
    public async Task<AsyncResult<TimeTopResponse>> GetTimeTop(int page, string timeType, string? country)
    {
        var answer = await Connection.GetTimeTop(State.Clan?.Id, timeType, country, page);
        if (answer.Result is not { } top)
            return answer;
        var loads = await Task.WhenAll(
            top.Items.Append(top.UserClan).OfType<Clan>().Distinct().Select(Connection.GetClan)
        );
        if (loads.Length > 0 && !loads.Any(load => load.Success))
            return Failed<TimeTopResponse>(loads[0].Outcome);
        var whole = loads.Select(load => load.Result).ToHashSet();
        return new(
            new TimeTopResponse(top.Items.FindAll(whole.Contains), whole.Contains(top.UserClan) ? top.UserClan : null)
        );
    }

    /// <summary>A page whose players have their profiles.</summary>
    /// <inheritdoc cref="GameCore.Features.GameServer.ServerConnection.GetUsersTop"/>
    public async Task<AsyncResult<UserTopResponse>> GetUsersTop(int page, string timeType, string? country)
    {
        var answer = await features
            .Need<GameServerFeature>()
            .Connection.GetUsersTop(PlayerId, Game.PlayerKey, page, timeType, country);
        if (answer.Result is not { } top)
            return answer;
        var rows = top.PlayersList.Append(top.LocalUserInfo).OfType<UserTopInfo>().ToList();
        if (await ProfileCache.LoadPlayersAsync(rows.Select(row => row.PlayerId)) is { Success: false } failure)
            return Failed<UserTopResponse>(failure);
        rows.ForEach(row => row.SetProfile(ProfileCache.GetCachedPlayer(row.PlayerId)));
        return answer;
    }

    public Task<AsyncResult<TopResponse>> GetRecommendedClans() =>
        Connection.GetRecommendedClans(
            PlayerId,
            State.Clan?.Id,
            ValidateHelper.ValidateCountry(Game.Country),
            Game.Score
        );

    public async Task<AsyncResult<List<Clan>>> SearchClan(ClanSearch search, int page)
    {
        var found = await Connection.SearchClan(search, Game.Score, page);
        if (!found.Success)
            Logger.Log(LogTag, $"OnSearchLoadFailed: {found.ErrorCode}; {found.ErrorMessage}");
        return found;
    }
}

public static class PlayerCacheExtensions
{
    /// <param name="onlyClanMembers">Not those who ask to join.</param>
    public static Task<AsyncResult> LoadPlayersForClanAsync(
        this PlayerProfileCache cache,
        Clan clan,
        bool onlyClanMembers
    ) => cache.LoadPlayersAsync(clan.Users.Where(user => !onlyClanMembers || user.Role.IsClanMember()));

    public static Task<AsyncResult> LoadPlayersAsync(this PlayerProfileCache cache, IEnumerable<ClanUser> users) =>
        cache.LoadPlayersAsync(users.Select(user => user.Id));
}
