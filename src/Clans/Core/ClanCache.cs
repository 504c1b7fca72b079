using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Clans.Core;

/// <summary>One object for each clan that was asked for by its id.</summary>
public sealed class ClanCache(ServerConnection connection)
{
    readonly Dictionary<string, Clan> clans = [];

    /// <summary>As it is now, perhaps with nothing but its id.</summary>
    public Clan GetClan(string clanId) =>
        clans.TryGetValue(clanId, out var known) ? known : clans[clanId] = new(clanId);

    /// <param name="force">Also when it is still fresh.</param>
    public async Task<AsyncResult<Clan>> LoadClanAsync(string? clanId, bool force = false)
    {
        if (string.IsNullOrEmpty(clanId))
            return AsyncResult<Clan>.Failure(-1, "Incorrect ClanId");
        var clan = GetClan(clanId);
        if (!force && clan.IsValid(TimeModule.ActualTime))
            return new(clan);
        var loaded = await connection.GetClan(clan);
        if (loaded.Success)
            ValidateClan(clan);
        return loaded;
    }

    public static void ValidateClan(Clan clan) => clan.Apply(TimeModule.ActualTime);
}
