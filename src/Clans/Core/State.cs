using System.Text.Json.Nodes;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Core;

/// <summary>What is known of the player's life in his clan between requests. The <see cref="ClanCore"/> writes it.</summary>
public sealed class State(PlayerCore playerCore)
{
    ClanUserAnswer membership = new(UserStatus.InClan);

    /// <summary>Also when it is the same clan again.</summary>
    public event Block<Clan?>? OnClanChanged;

    /// <summary>He has another clan now, or none any more.</summary>
    public event Block? OnOtherClan;
    public event Block? OnNewMessagesCountChanged;
    public event Block? OnGlobalChatNewMessagesCountChanged;
    public event Block? OnJoinRequestsCountChanged;

    /// <summary>He did something of which the chat will tell.</summary>
    public event Block? OnUserPerformImportantAction;
    public event Block<JsonNode?>? OnEventsUpdated;

    public bool Registered => playerCore.Registered;

    /// <summary>The server has been asked once. Until then nothing of the membership counts.</summary>
    public bool Initialized { get; internal set; }

    /// <summary>False again when an answer did not fit what is known: screens then validate before they go on.</summary>
    public bool Validated { get; internal set; }
    public bool ClansIntroduced { get; internal set; }

    /// <summary>His choice, which each new clan is told.</summary>
    public PushType PushesStatus { get; internal set; }

    public UserStatus UserStatus => membership.Status;
    public ClanUser? User => membership.User;
    public Clan? Clan { get; private set; }

    /// <summary>Of the clan that he had last; he himself where he disbanded it.</summary>
    public string? KickerId => membership.KickerId;
    public string? ClanTitle => membership.ClanTitle;
    public Icon? ClanIcon => membership.ClanIcon;

    /// <summary>Also while he only asks to join.</summary>
    public bool IsUserInClan => UserStatus == UserStatus.InClan && User != null && Clan != null;

    /// <summary><see cref="ClanRole.None"/> without a clan, too.</summary>
    public ClanRole Role => IsUserInClan ? User.Needed().Role : ClanRole.None;

    /// <summary>0 for those who cannot answer them.</summary>
    public int JoinRequestsCount => Role.IsModerator() ? Clan.Needed().JoinRequests : 0;

    /// <summary>The newest items that he has seen.</summary>
    public long LastFeedItemId { get; internal set; }
    public long GlobalChatLastFeedItemId { get; internal set; }

    public long UnreadedMessageCount
    {
        get;
        internal set => Change(ref field, value, OnNewMessagesCountChanged);
    }

    public long GlobalChatUnreadedMessageCount
    {
        get;
        internal set => Change(ref field, value, OnGlobalChatNewMessagesCountChanged);
    }

    /// <summary>Messages that the player has sent to his clans.</summary>
    public int ClanChatMessagesCount { get; internal set; }

    /// <inheritdoc cref="PlayerMainInfo.Events"/>
    public JsonNode? Events
    {
        get;
        internal set
        {
            field = value;
            OnEventsUpdated.SafeInvoke(value);
        }
    }

    public ClanModules ClanModules { get; } = new();
    public Claims Claims { get; } = new();

    public bool IsUserClan(Clan? clan) => IsUserClan(clan?.Id);

    public bool IsUserClan(string? clanId) => Clan != null && Clan.Id == clanId;

    public bool IsCurrentUser(ClanUser? user) => User != null && User.Id == user?.Id;

    public void UserPerformImportantAction() => OnUserPerformImportantAction.SafeInvoke();

    public JsonObject ToJson()
    {
        var json = new JsonObject
        {
            ["rgstrd"] = Registered,
            ["clnsIntrdcd"] = ClansIntroduced,
            ["pshs_enbld"] = (int)PushesStatus,
            ["cln_cht_mssgs_cnt"] = ClanChatMessagesCount,
            ["lst_msg_id"] = GlobalChatLastFeedItemId,
            ["lst_msg_count"] = GlobalChatUnreadedMessageCount,
        };
        Claims.ToJson(json);
        ClanModules.ToJson(json);
        return json;
    }

    public void FromJson(JsonNode? data)
    {
        if (data is not JsonObject)
            return;
        playerCore.SynchronizeRegistration(data.Bool("rgstrd"));
        ClansIntroduced = data.Bool("clnsIntrdcd");
        PushesStatus = (PushType)data.Int("pshs_enbld");
        ClanChatMessagesCount = data.Int("cln_cht_mssgs_cnt");
        GlobalChatLastFeedItemId = data.Long("lst_msg_id");
        GlobalChatUnreadedMessageCount = data.Long("lst_msg_count");
        Claims.FromJson(data);
        ClanModules.FromJson(data);
    }

    internal void SetMembership(ClanUserAnswer answer, Clan? clan)
    {
        var isOther = Clan?.Id != clan?.Id;
        Clan?.OnJoinRequestsCountChanged -= TellOfJoinRequests;
        (membership, Clan) = (answer, clan);
        Clan?.OnJoinRequestsCountChanged += TellOfJoinRequests;
        TellOfJoinRequests();
        OnClanChanged.SafeInvoke(clan);
        if (isOther)
            OnOtherClan.SafeInvoke();
    }

    void TellOfJoinRequests()
    {
        if (Role.IsModerator())
            OnJoinRequestsCountChanged.SafeInvoke();
    }

    static void Change(ref long count, long value, Block? onChanged)
    {
        if (count == value)
            return;
        count = value;
        onChanged.SafeInvoke();
    }
}
