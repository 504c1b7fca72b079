using Vendral.Clans.Wire;

namespace Vendral.Clans.Kit;

/// <summary>What one member may do to another of his clan.</summary>
public readonly record struct MemberRights(bool CanPromote, bool CanDemote, bool CanKick)
{
    /// <summary>None over somebody who is no member. The caller leaves out the player himself.</summary>
    public static MemberRights Of(ClanRole own, ClanRole other) =>
        (own, other) switch
        {
            (_, ClanRole.None) => default,
            (ClanRole.Administrator, ClanRole.Member) => new(CanPromote: true, CanDemote: false, CanKick: true),
            (ClanRole.Administrator, _) => new(CanPromote: false, CanDemote: true, CanKick: true),
            (ClanRole.Moderator, ClanRole.Member) => new(CanPromote: false, CanDemote: false, CanKick: true),
            _ => default,
        };
}
