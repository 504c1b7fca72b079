using System.Text.Json.Nodes;

namespace Vendral.Clans.Wire;

/// <summary>A member of a clan, or somebody who asks to become one. Views may hold it: later answers write into it.</summary>
public sealed class ClanUser
{
    public const string IdKey = "player_id";

    public ClanUser(JsonNode? data) => FromJson(data);

    public string Id { get; private set; } = "";
    public string ClanId { get; private set; } = "";
    public ClanRole Role { get; private set; }

    /// <summary>In unix seconds, as all dates.</summary>
    public long OnlineDate { get; private set; }
    public long JoinDate { get; private set; }
    public double Score { get; private set; }
    public ulong DonationCount { get; private set; }
    public long DonationsGiven { get; private set; }
    public long DonationsRequested { get; private set; }
    public PushType PushesStatus { get; set; }

    /// <summary>-1 when he is in no clan battle.</summary>
    public long BattleId { get; private set; }
    public double BattleStartScore { get; private set; }
    public double BattleScore { get; private set; }

    /// <summary>The best first, and equal ones always in the same order.</summary>
    public static IEnumerable<ClanUser> SortByBattleScore(IEnumerable<ClanUser> users) =>
        users
            .OrderByDescending(user => Math.Round(user.BattleScore, 3))
            .ThenBy(user => user.Id, StringComparer.Ordinal);

    /// <summary>What the data lack stays as it was, but for the clan battle.</summary>
    public void FromJson(JsonNode? data)
    {
        if (data == null)
            return;
        Id = data.Text(IdKey, Id);
        ClanId = data.Text("clan_id", ClanId);
        Role = (ClanRole)Math.Clamp(data.Int("role", (int)Role), (int)ClanRole.None, (int)ClanRole.Administrator);
        OnlineDate = data.Long("last_online_date", OnlineDate);
        JoinDate = data.Long("date_clan_join", JoinDate);
        Score = data.Double("score", Score);
        DonationCount = data.ULong("donation_count", DonationCount);
        DonationsGiven = data.Long("donations_given", DonationsGiven);
        DonationsRequested = data.Long("donations_requested", DonationsRequested);
        PushesStatus = (PushType)data.Int("accept_pushes", (int)PushesStatus);
        BattleId = data.Long("battle_id", -1);
        BattleStartScore = data.Double("battle_start_score");
        BattleScore = data.Double("battle_score");
    }

    public void Promote() => Role = Role.Promote();

    public void Demote() => Role = Role.Demote();
}

public enum ClanRole
{
    /// <summary>Asks to join.</summary>
    None,
    Member,
    Moderator,
    Administrator,
}

public static class ClanRoleUtils
{
    public static bool IsClanMember(this ClanRole role) => role > ClanRole.None;

    /// <summary>An administrator is one, too.</summary>
    public static bool IsModerator(this ClanRole role) => role > ClanRole.Member;

    public static bool IsAdministrator(this ClanRole role) => role == ClanRole.Administrator;

    /// <summary>Nobody is promoted to administrator.</summary>
    public static ClanRole Promote(this ClanRole role) => role == ClanRole.None ? ClanRole.Member : ClanRole.Moderator;

    /// <summary>Nobody is demoted out of the clan.</summary>
    public static ClanRole Demote(this ClanRole role) => role.IsAdministrator() ? ClanRole.Moderator : ClanRole.Member;
}

/// <summary>Of which messages in the clan a member wants to be told.</summary>
public enum PushType
{
    Disabled,
    Enabled,
    OnlyAnswers,
}
