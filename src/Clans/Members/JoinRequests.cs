using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Members;

/// <summary>Those who ask to join, for a moderator to answer. An answered one stays in the list.</summary>
public sealed class JoinRequestsList : ClanInfoTab
{
    readonly Node cellsRoot = null!;
    readonly Node cellTemplate = null!;
    readonly Node emptyText = null!;

    public override InfoType Type => InfoType.Requests;
    public override string TitleKey => "CLANS_TAB_REQUESTS";

    static ClanCore Core => ClanCore.Current;

    public override bool IsOffered(Clan clan) =>
        Core.State.IsUserClan(clan)
        && Core.State.Role.IsModerator()
        && (clan.JoinRequests > 0 || cellsRoot.Children.Count > 0);

    public override int CountWaiting(Clan clan) => clan.JoinRequests;

    public override Task<AsyncResult> Load(Clan clan) => LoadPlayers();

    public async Task<AsyncResult> LoadPlayers()
    {
        var incoming = await Core.GetIncomingPlayers();
        if (incoming.Result is not { } users)
            return Fail("OnClanUsersLoadingFailed", incoming.Outcome);
        var profiles = await Core.ProfileCache.LoadPlayersAsync(users);
        if (!profiles.Success)
            return Fail("OnProfilesLoadFailed", profiles);
        if (Gone)
            return default;
        emptyText.Active = users.Count == 0;
        cellsRoot.Fill(
            users.Index(),
            cellTemplate,
            (cell, request) => cell.Need<JoinRequestCell>().Inject(request.Item, request.Index + 1, Pages, Decided)
        );
        return default;
    }

    /// <summary>Those whom another moderator has answered leave the list.</summary>
    void Decided()
    {
        emptyText.Active = cellsRoot.Children.Count == 0;
        Refresh();
    }

    static AsyncResult Fail(string what, AsyncResult failure)
    {
        Logger.Log(nameof(JoinRequestsList), $"{what}: {failure.ErrorCode}; {failure.ErrorMessage}");
        return failure;
    }
}

/// <summary>The requests on a sheet of their own.</summary>
public sealed class ClanJoinRequestsFragment : ClanFragment
{
    readonly JoinRequestsList requests = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.ClanJoinRequests;

    protected override void Started()
    {
        base.Started();
        requests.Inject(FragmentsSystem, refresh: () => { });
        Run(requests.LoadPlayers, () => { });
    }
}
