using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Core;

// Founding, joining and leaving a clan, and the roles in it.
public sealed partial class ClanCore
{
    /// <summary>Who has a clan of his own has founded it.</summary>
    const string Founder = "founder";

    /// <summary>Counts how often the player has joined or left.</summary>
    int memberships;

    /// <summary>Also when he only asks to join.</summary>
    public event Block? OnJoinClan;

    public Task<AsyncResult> CreateClanRequest(ClanEdit edit) => Wishes.Ask(nameof(Create), () => Create(edit));

    async Task<AsyncResult> Create(ClanEdit edit)
    {
        if (State.UserStatus == UserStatus.InClan)
            return refused;
        try
        {
            if (await PayAndCreate(edit) is { Success: false } failure)
                return Doubt(failure);
        }
        finally
        {
            // whatever was asked before may know nothing of his clan
            memberships++;
        }
        return await Enter();
    }

    async Task<AsyncResult> PayAndCreate(ClanEdit edit)
    {
        AsyncResult<Clan> created = default;
        var paid = await Pay(
            PlaceOfSpendResources.CreateClan,
            Params.CreateClanCost,
            PlaceOfSpendResources.CreateClan,
            async () =>
                (created = await Connection.CreateClan(edit, Game.GenerateAdditionalDataForCreateClan())).Outcome,
            () => Saves.Save(SavePriority.Important),
            proof: () => Founder
        );
        if (paid.Success)
            Analytics.OnClanCreated(created.Result.Needed());
        return paid;
    }

    public Task<AsyncResult> UpdateClanRequest(ClanEdit edit) => Wishes.Ask(edit, () => Update(edit));

    async Task<AsyncResult> Update(ClanEdit edit)
    {
        if (ClanWhere(ClanRole.Moderator) is not { } clan)
            return refused;
        // an earlier try got through without its answer, and is paid like any debt
        if (LookOf(clan) == ServerConnection.LookOf(edit))
            return default;
        var paid = await Pay(
            clan,
            Params.UpdateClanCost,
            PlaceOfSpendResources.UpdateClan,
            async () => (await Connection.UpdateClan(edit, clan)).Outcome,
            () => Saves.Save(SavePriority.Important),
            proof: () => InThisHour(ServerConnection.LookOf(edit))
        );
        if (!paid.Success)
            return await Clear(paid);
        Analytics.OnClanUpdated(clan);
        UpdateScore(UpdateImportance.Force).Forget();
        return default;
    }

    string LookOf(Clan clan) => ServerConnection.LookOf(new(PlayerId, clan));

    /// <summary>Proves a purchase that any moderator can make: what is found so in a later hour may be another one's, who paid.</summary>
    internal static string InThisHour(string standing) =>
        $"{standing}: {TimeModule.ActualTime / DateUtils.SecondsInHour}";

    /// <summary>Or asks to, where the clan is not public.</summary>
    public Task<AsyncResult> JoinClan(Clan clan) => Wishes.Ask((nameof(JoinClan), clan.Id), () => Join(clan));

    async Task<AsyncResult> Join(Clan clan)
    {
        if (State.UserStatus == UserStatus.InClan)
            return refused;
        if (
            await Connection.JoinToClan(PlayerId, clan.Id, Game.Score, Game.GenerateAdditionalScoreData()) is
            { Success: false } failure
        )
            return Doubt(failure);
        Analytics.OnJoinToClan(clan);
        var entered = await Enter();
        if (entered.Success)
            OnJoinClan.SafeInvoke();
        return entered;
    }

    /// <summary>A clan ends when its administrator leaves. Also takes back a request to join.</summary>
    public Task<AsyncResult> LeaveClan() => Exit(ClanRole.None, clan => Connection.LeaveClan(PlayerId, clan.Id));

    public Task<AsyncResult> DeleteClan() =>
        Exit(ClanRole.Administrator, clan => Connection.DeleteClan(clan.Id, PlayerId));

    public async Task<AsyncResult> SwitchPushes(PushType pushStatus)
    {
        if (!State.IsUserInClan)
            return refused;
        var result = await Connection.SwitchPushes(PlayerId, pushStatus);
        if (!result.Success)
            return result;
        State.User?.PushesStatus = pushStatus;
        State.PushesStatus = pushStatus;
        return default;
    }

    public async Task<AsyncResult<List<ClanUser>>> GetIncomingPlayers() =>
        ClanWhere(ClanRole.Moderator) is { } clan
            ? await Connection.GetIncomingPlayers(PlayerId, clan)
            : Failed<List<ClanUser>>(refused);

    /// <summary>Also accepts who asks to join.</summary>
    public Task<AsyncResult> PromotePlayer(string playerId) =>
        Moderate(Connection.PromoteUser, playerId, clan => clan.GetUser(playerId)?.Promote());

    public Task<AsyncResult> DemotePlayer(string playerId) =>
        Moderate(Connection.DemoteUser, playerId, clan => clan.GetUser(playerId)?.Demote());

    /// <summary>Also declines who asks to join.</summary>
    public Task<AsyncResult> KickFromClan(string playerId) =>
        Moderate(Connection.KickFromClan, playerId, clan => clan.RemoveUser(playerId));

    /// <summary>The player's clan, if he has at least this role in it.</summary>
    public Clan? ClanWhere(ClanRole least) => State.IsUserInClan && State.Role >= least ? State.Clan : null;

    async Task<AsyncResult> Enter()
    {
        memberships++;
        (State.Validated, lastUpdateTime) = (false, null);
        return await Validate();
    }

    Task<AsyncResult> Exit(ClanRole least, Func<Clan, Task<AsyncResult>> request) =>
        Wishes.Ask(nameof(Exit), async () => ClanWhere(least) is { } clan ? await Exit(clan, request(clan)) : refused);

    async Task<AsyncResult> Exit(Clan clan, Task<AsyncResult> request)
    {
        var isDisbanded = State.Role.IsAdministrator();
        if (await request is { Success: false } failure)
            return Doubt(failure);
        memberships++;
        clan.Invalidate();
        if (isDisbanded)
            Analytics.OnDisbandClan(clan);
        else
            Analytics.OnLeaveClan(clan);
        State.SetMembership(
            isDisbanded
                ? new(UserStatus.ClanDisbanded)
                {
                    KickerId = PlayerId,
                    ClanTitle = clan.Title,
                    ClanIcon = clan.Icon,
                }
                : new(UserStatus.Left) { ClanTitle = clan.Title },
            null
        );
        Apply(null);
        return default;
    }

    Task<AsyncResult> Moderate(
        Func<string, string, string, Task<AsyncResult>> command,
        string playerId,
        Action<Clan> change
    ) => Wishes.Ask((command, playerId), () => Moderate(playerId, command, change));

    async Task<AsyncResult> Moderate(
        string playerId,
        Func<string, string, string, Task<AsyncResult>> command,
        Action<Clan> change
    )
    {
        if (ClanWhere(ClanRole.Moderator) is not { } clan)
            return refused;
        if (await command(playerId, PlayerId, clan.Id) is { Success: false } failure)
            return await Clear(failure);
        change(clan);
        clan.RecountMembers();
        State.UserPerformImportantAction();
        return default;
    }

    /// <summary>A change without an answer may have been made: so how things stand is asked before anybody is told.</summary>
    internal async Task<AsyncResult> Clear(AsyncResult failure)
    {
        if (failure.IsUnanswered)
            await Validate();
        return failure;
    }

    /// <summary>The server may have done it although its answer got lost.</summary>
    AsyncResult Doubt(AsyncResult failure)
    {
        State.Validated = false;
        return failure;
    }
}
