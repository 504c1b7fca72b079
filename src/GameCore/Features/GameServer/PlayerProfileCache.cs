using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The profiles of all players that were asked for. One whom the server does not know is a success with an empty profile.</summary>
public sealed class PlayerProfileCache(IGameAdapter game, ServerConnection connection)
{
    readonly Dictionary<string, PlayerProfile> cachedProfiles = [];

    public IPlayerProfile LocalPlayer { get; } = new LocalPlayerProfile(game);

    /// <summary>As it is now, perhaps still empty; nothing is sent.</summary>
    public IPlayerProfile GetCachedPlayer(string playerId) => GetPlayerProfile(playerId) ?? LocalPlayer;

    public async Task<AsyncResult<IPlayerProfile>> GetPlayerAsync(string? playerId)
    {
        if (string.IsNullOrEmpty(playerId))
            return AsyncResult<IPlayerProfile>.Failure(-1, "Incorrect PlayerId");
        return GetPlayerProfile(playerId) is { } profile && !profile.IsValid(TimeModule.ActualTime)
            ? await Fetch(profile)
            : new(GetCachedPlayer(playerId));
    }

    /// <summary>Asks in one request for all of them who are not fresh.</summary>
    public async Task<AsyncResult> LoadPlayersAsync(IEnumerable<string> playerIds)
    {
        var now = TimeModule.ActualTime;
        var answer = await connection.GetPlayersByIds(
            playerIds.Where(id => GetPlayerProfile(id)?.IsValid(now) == false)
        );
        foreach (var player in answer.Result ?? [])
            GetPlayerProfile(player.Id)?.Apply(player, TimeModule.ActualTime);
        return new(answer.ErrorCode, answer.ErrorMessage);
    }

    /// <summary>The local player as the others see him.</summary>
    public Task<AsyncResult<IPlayerProfile>> GetCurrentServerPlayerAsync() => Fetch(new(LocalPlayer.Id));

    async Task<AsyncResult<IPlayerProfile>> Fetch(PlayerProfile profile)
    {
        var answer = await connection.GetPlayerById(profile.Id);
        profile.Apply(answer.Result, TimeModule.ActualTime);
        return answer.Success ? new(profile) : new(answer.ErrorCodeOrDefault, answer.ErrorMessage);
    }

    /// <summary>Null for the local player.</summary>
    PlayerProfile? GetPlayerProfile(string playerId)
    {
        if (playerId == LocalPlayer.Id)
            return null;
        return cachedProfiles.TryGetValue(playerId, out var known) ? known : cachedProfiles[playerId] = new(playerId);
    }
}
