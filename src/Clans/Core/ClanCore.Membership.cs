using Vendral.Clans.Wire;

namespace Vendral.Clans.Core;

// Founding, joining and leaving a clan, and the roles in it.
public sealed partial class ClanCore
{
    /// <summary>
    /// The one purchase that cannot be tried again when its answer is lost, since the player has a clan then. So it is noted
    /// before it is sent, and paid as soon as the server tells of that clan.
    /// </summary>
    static readonly ClaimNote founding = new("founding", "");

    /// <summary>Counts how often the player has joined or left.</summary>
    int memberships;
    bool isFounding;

    /// <summary>Also when he only asks to join.</summary>
    public event Block? OnJoinClan;

    public async Task<AsyncResult> CreateClanRequest(ClanEdit edit)
    {
        if (State.UserStatus == UserStatus.InClan)
            return refused;
        if (isFounding)
            return AsyncResult.Failure(CrystalPayment.AlreadyPaying, "A clan is being founded.");
        isFounding = true;
        try
        {
            if (await PayAndCreate(edit) is { Success: false } failure)
                return Doubt(failure);
        }
        finally
        {
            isFounding = false;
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
                await State.Claims.Note(founding, Saves) is { Success: false } unsaved
                    ? unsaved
                    : (created = await Connection.CreateClan(edit, Game.GenerateAdditionalDataForCreateClan())).Outcome,
            () => State.Claims.Drop(founding, Saves)
        );
        if (paid.Success)
            Analytics.OnClanCreated(created.Result.Needed());
        return paid;
    }

    public async Task<AsyncResult> UpdateClanRequest(ClanEdit edit)
    {
        if (ClanWhere(ClanRole.Moderator) is not { } clan)
            return refused;
        var paid = await Pay(
            clan,
            Params.UpdateClanCost,
            PlaceOfSpendResources.UpdateClan,
            async () => (await Connection.UpdateClan(edit, clan)).Outcome
        );
        if (!paid.Success)
            return paid;
        Analytics.OnClanUpdated(clan);
        UpdateScore(UpdateImportance.Force).Forget();
        return default;
    }

    /// <summary>Or asks to, where the clan is not public.</summary>
    public async Task<AsyncResult> JoinClan(Clan clan)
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
    public async Task<AsyncResult> LeaveClan() =>
        ClanWhere(ClanRole.None) is { } clan ? await Exit(clan, Connection.LeaveClan(PlayerId, clan.Id)) : refused;

    public async Task<AsyncResult> DeleteClan() =>
        ClanWhere(ClanRole.Administrator) is { } clan
            ? await Exit(clan, Connection.DeleteClan(clan.Id, PlayerId))
            : refused;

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

    /// <summary>In silence. Who has spent his crystals since pays at a later look at his clan.</summary>
    async Task SettleFounding()
    {
        if (isFounding || !State.Claims.IsOpen(founding))
            return;
        if (!State.Role.IsAdministrator())
            State.Claims.Drop(founding, Saves);
        else if (Game.CanSpendHardCurrency(Params.CreateClanCost))
            await Pay(
                PlaceOfSpendResources.CreateClan,
                Params.CreateClanCost,
                PlaceOfSpendResources.CreateClan,
                deliver: () => State.Claims.Drop(founding, Saves),
                preferConfirmation: false
            );
    }

    async Task<AsyncResult> Enter()
    {
        memberships++;
        (State.Validated, lastUpdateTime) = (false, null);
        var result = await Validate();
        if (State.User is { } user && user.PushesStatus != State.PushesStatus)
            SwitchPushes(State.PushesStatus).Forget();
        return result;
    }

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

    async Task<AsyncResult> Moderate(
        Func<string, string, string, Task<AsyncResult>> command,
        string playerId,
        Action<Clan> change
    )
    {
        if (ClanWhere(ClanRole.Moderator) is not { } clan)
            return refused;
        if (await command(playerId, PlayerId, clan.Id) is { Success: false } failure)
            return failure;
        change(clan);
        clan.RecountMembers();
        State.UserPerformImportantAction();
        return default;
    }

    /// <summary>The server may have done it although its answer got lost.</summary>
    AsyncResult Doubt(AsyncResult failure)
    {
        State.Validated = false;
        return failure;
    }
}
