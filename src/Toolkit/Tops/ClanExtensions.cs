/*
 * Shortcuts for asking about a clan, its modules and its members. A member's place follows from
 * the order of the user list: two users ahead give 3, and an empty list gives -1.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Wire;

namespace Vendral.Toolkit.Tops;

public static class ClanExtensions
{
    /// <summary>
    /// Sends the game's own player id along with the one asked for.
    /// </summary>
    public static Task<AsyncResult<ClanUserAnswer>> GetClanUser(this ClanCore core, string playerId) =>
        core.Connection.GetClanUser(playerId, core.Game.PlayerId);

    public static bool IsModuleActive<T>(this ClanModules modules)
        where T : ClanModule => modules.Get<T>() != null;

    /// <summary>From 1; -1 for a stranger.</summary>
    public static int GetUserPlace(this Clan clan, string playerId) =>
        clan.Users.TakeWhile(user => user.Id != playerId).Count() is var before && before < clan.Users.Count
            ? before + 1
            : -1;
}
