using System.Text.Json.Nodes;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Wire;

/// <summary>A clan as the server last told of it. Views may hold it: later answers write into it.</summary>
public sealed class Clan
{
    /// <summary>Seconds for which a loaded clan counts as fresh.</summary>
    public const long ValidTime = 120;

    List<ClanUser> users = [];
    long? lastSyncTime;

    public Clan(string id, long timeTopPlace = 0) => (Id, TimeTopPlace) = (id, timeTopPlace);

    public Clan(JsonNode? data) => FromJson(data);

    public event Block? OnUpdated;
    public event Block? OnJoinRequestsCountChanged;

    public string Id { get; private set; } = "";
    public string Title { get; private set; } = "";
    public string Description { get; private set; } = "";
    public string Tag { get; private set; } = "";
    public string Country { get; private set; } = "";
    public Icon Icon { get; private set; } = Icon.CreateDefaultIcon();
    public bool IsDeleted { get; private set; }

    /// <summary>Whoever has the score joins without asking.</summary>
    public bool IsPublic { get; private set; }
    public double JoinRequirement { get; private set; }

    /// <summary>In unix seconds.</summary>
    public long CreateUtcDate { get; private set; }

    /// <summary>Of members, without those who ask to join.</summary>
    public int Amount { get; private set; }
    public int Capacity { get; private set; }
    public double Score { get; private set; }
    public long WorldPlace { get; private set; }
    public long OldPlace { get; private set; }
    public long LocalPlace { get; private set; }

    /// <summary>In the top from which it came.</summary>
    public double TimeTopScore { get; private set; }
    public long TimeTopPlace { get; private set; }

    /// <summary>The best first, with those who ask to join.</summary>
    public IReadOnlyList<ClanUser> Users => users;
    public IReadOnlyList<GamePerk> Perks { get; private set; } = [];
    public IReadOnlyList<ClanBadge> Badges { get; private set; } = [];

    public int JoinRequests
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            OnJoinRequestsCountChanged.SafeInvoke();
        }
    }

    public bool IsRideHigherInTop => WorldPlace != 0 && WorldPlace < OldPlace;

    /// <summary>A row of a top, which knows no more of its clan than this.</summary>
    public static Clan FromTopJson(JsonNode? data) =>
        new(data.Text("clan_id"), data.Long("place")) { TimeTopScore = data.Double("score") };

    /// <summary>What the data lack stays as it was, but for the icon.</summary>
    public void FromJson(JsonNode? data, JsonNode? badgesData = null)
    {
        Id = data.Text("id", Id);
        Title = PlayerValidationHelper.Plain(data.Text("title", Title));
        Description = data.Text("description", Description);
        Amount = data.Int("amount_users", Amount);
        Capacity = data.Int("max_users", Capacity);
        IsPublic = data.Bool("is_public", IsPublic);
        Score = data.Double("score", Score);
        WorldPlace = data.Long("place", WorldPlace);
        OldPlace = data.Long("old_place", OldPlace);
        LocalPlace = data.Long("local_place", LocalPlace);
        CreateUtcDate = data.Long("created", CreateUtcDate);
        JoinRequirement = data.Double("join_requirement", JoinRequirement);
        Country = data.Text("country", Country);
        Tag = data.Text("tag", Tag);
        IsDeleted = data.Bool("is_deleted");
        Icon = Icon.Build(data.Get("icon"));
        if (data.Get("clan_members").ListOf(ReadUser) is { } members)
            SetUsers(members);
        Perks = GamePerk.ReadAll(data) ?? Perks;
        Badges =
            badgesData
                .ListOf(badge => new ClanBadge(badge.Text("badge_id"), badge.Int("level")))
                ?.FindAll(badge => badge.Level != 0)
            ?? Badges;
        OnUpdated.SafeInvoke();
    }

    /// <summary>It was loaded at this time.</summary>
    public void Apply(long currentTime) => lastSyncTime = currentTime;

    public bool IsValid(long currentTime) => currentTime - lastSyncTime is >= 0 and <= ValidTime;

    public void Invalidate() => lastSyncTime = null;

    public void UpdateScore(UpdateScoreAnswer answer) => Score = answer.ScoreUpdated ? answer.ClanScore : Score;

    /// <summary>A player with this score can join it, or ask to.</summary>
    public bool IsOpenTo(double score) => !IsDeleted && Amount < Capacity && JoinRequirement <= score;

    public ClanUser? GetUser(string playerId) => users.Find(user => user.Id == playerId);

    public ClanRole GetUserClanRole(string playerId) => GetUser(playerId)?.Role ?? ClanRole.None;

    /// <summary>In place of an older record of the same player.</summary>
    public void AddClanUser(ClanUser user)
    {
        if (user.ClanId != Id)
            return;
        SetUsers([.. users.Where(other => other.Id != user.Id), user]);
        RecountMembers();
    }

    public void RemoveUser(string playerId)
    {
        if (users.RemoveAll(user => user.Id == playerId) > 0)
            RecountMembers();
    }

    /// <summary>After a role has changed.</summary>
    public void RecountMembers()
    {
        Amount = users.Count(user => user.Role.IsClanMember());
        JoinRequests = users.Count - Amount;
    }

    /// <summary>Into the record that the clan has of that player, or into a new one.</summary>
    internal ClanUser ReadUser(JsonNode? data)
    {
        var known = GetUser(data.Text(ClanUser.IdKey));
        known?.FromJson(data);
        return known ?? new(data);
    }

    void SetUsers(IEnumerable<ClanUser> all)
    {
        users = [.. all.OrderByDescending(user => user.Score)];
        JoinRequests = users.Count(user => !user.Role.IsClanMember());
    }
}

/// <summary>How far a clan has raised one of its perks.</summary>
public sealed record GamePerk(long Id, int Level)
{
    /// <summary>A server may name any number, and the points for all levels are summed up.</summary>
    const int HighestLevel = short.MaxValue;

    /// <summary>Null where the owner's data name none.</summary>
    public static List<GamePerk>? ReadAll(JsonNode? owner) => ReadAll(owner, "perks");

    public static List<GamePerk>? ReadAll(JsonNode? owner, string member) =>
        owner
            .Get(member)
            .ListOf(perk => new GamePerk(perk.Long("perk_id"), Math.Clamp(perk.Int("level"), 0, HighestLevel)));
}

/// <summary>What is chosen for a new clan, or changed of one.</summary>
/// <param name="AdminId">Who sends it.</param>
public sealed record ClanEdit(string AdminId)
{
    public ClanEdit(string adminId, Clan clan)
        : this(adminId)
    {
        (Title, Description, Icon) = (clan.Title, clan.Description, clan.Icon.Clone());
        (Country, JoinRequirement, IsPublic) = (clan.Country, clan.JoinRequirement, clan.IsPublic);
    }

    public string Title { get; init; } = "";
    public string? Description { get; init; }
    public Icon Icon { get; init; } = Icon.CreateDefaultIcon();
    public string? Country { get; init; }
    public double JoinRequirement { get; init; }
    public bool IsPublic { get; init; } = true;
}

/// <param name="Search">Part of a title or tag.</param>
/// <param name="CanJoin">Only clans for which the player's score is enough.</param>
/// <param name="IsCountryProposed">He has not chosen it: where it has none, those of others are as good.</param>
public readonly record struct ClanSearch(
    string? Search,
    string? Country,
    bool PublicOnly,
    bool CanJoin,
    bool IsCountryProposed = false
)
{
    public bool CanSearch => Search?.Length > 2;
}
