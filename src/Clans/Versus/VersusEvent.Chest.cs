using System.Globalization;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Versus;

// The chest at the event's end, by the place of the player's clan.
public sealed partial class VersusEvent
{
    const string ChestClaim = "versus";

    /// <summary>The player has seen the chest, or there is none.</summary>
    Block? chestSettled;

    /// <summary>Also where the server has marked it taken, but its answer never came.</summary>
    public bool IsRewardDue =>
        Data is { BattleFinished: true } data
        && (data.RewardStatus == EventRewardStatus.RewardAvailable || ClaimOf(data.EndTime) != null);

    /// <summary>Pays the chest at once; whoever asks only has to show it.</summary>
    public async Task<AsyncResult<IVersusEventChest>> GetReward()
    {
        if (!IsVersusEnabled || !IsRewardDue || Data is not { } data)
            return AsyncResult<IVersusEventChest>.Failure(-1, disabled.ErrorMessage);
        return await Claim(
            ClaimOf(data.EndTime) ?? new ChestNote(data.EndTime, GetCurrentPlaceByClan(), IsTopPlayer(data))
        );
    }

    /// <summary>
    /// Takes the chest and opens it before the player, once for all who ask meanwhile. Until he has seen it, no badge comes in
    /// between.
    /// </summary>
    /// <param name="onEnd">He has seen it, or there is none.</param>
    public Task<AsyncResult> TakeReward(Block? onEnd = null)
    {
        chestSettled += onEnd;
        return core.Wishes.Ask(nameof(TakeReward), Take);
    }

    async Task<AsyncResult> Take()
    {
        var (alerts, blocker) = (VNGC.Features.Alerts(), new object());
        alerts.AddBlocker(blocker, AlertKinds.Badge);
        var reward = await GetReward();
        if (reward.Success)
            alerts.AddAlert(new VersusEventChestAlert(reward.Result.ClanPlace, reward.Result, Release));
        else
        {
            if (reward.ErrorCode == Claims.AlreadyPaid)
                // "Take" is still there only because the standings did not come
                GetMainInfo().Forget();
            else
                ClanTexts.Warn("CLANS_VERSUS_NO_CHEST", reward.Outcome);
            Release();
        }
        return reward.Outcome;

        void Release()
        {
            alerts.RemoveBlocker(blocker);
            (var settled, chestSettled) = (chestSettled, null);
            settled.SafeInvoke();
        }
    }

    ChestNote? ClaimOf(long endTime) =>
        core.State.Claims.Open(ChestClaim).Select(ChestNote.Read).FirstOrDefault(note => note?.EndTime == endTime);

    /// <summary>Those that the last game did not live to see answered.</summary>
    void RepeatClaims()
    {
        foreach (var note in core.State.Claims.Open(ChestClaim).Select(ChestNote.Read).OfType<ChestNote>())
            Claim(note).Forget();
    }

    async Task<AsyncResult<IVersusEventChest>> Claim(ChestNote note)
    {
        var answer = await core.State.Claims.Claim(
            note.ToClaim(),
            core.Saves,
            () => Grab(note),
            claimed =>
            {
                if (claimed.IsHis)
                    Pay(note);
                return claimed.IsHis;
            }
        );
        if (!answer.Success)
        {
            DebugUtils.LogMsg(this, $"GetReward c {answer.ErrorCode} m {answer.ErrorMessage}");
            return AsyncResult<IVersusEventChest>.Failure(answer.ErrorCodeOrDefault, answer.ErrorMessage);
        }
        GetMainInfo().Forget();
        return new(GameModule.GetChestByPlace(note.Place));
    }

    /// <summary>A server that has gone on to the next event, or knows him no more as a member, cannot say no to this one.</summary>
    async Task<AsyncResult<Verdict>> Grab(ChestNote note)
    {
        var info = await core.Connection.GetVersusEventInfo(PlayerId);
        if (!info.Success && info.ErrorCode != ClanErrorCodes.NotAllowed)
            return new(info.ErrorCodeOrDefault, info.ErrorMessage);
        if (info.Result?.EndTime != note.EndTime)
            return new(new Verdict(IsHis: true));
        var grabbed = await core.Connection.VersusEventGrabReward(PlayerId);
        return grabbed.Success ? new(new Verdict(IsHis: true))
            : grabbed is { ErrorCode: -1, ErrorMessage: null } ? new(new Verdict(IsHis: false))
            : new(grabbed.ErrorCodeOrDefault, grabbed.ErrorMessage);
    }

    void Pay(ChestNote note)
    {
        GameModule.ApplyReward(GameModule.GetChestByPlace(note.Place).Rewards);
        core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.EventsEnter);
        if (note.IsTop)
            core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.EventsTop1);
    }

    /// <summary>Who shares the best place is first, too.</summary>
    bool IsTopPlayer(VersusEventData data) =>
        data.UserTotalPoints.Values.All(stars => stars <= data.UserTotalPoints.GetValueOrDefault(PlayerId));

    sealed record Verdict(bool IsHis);

    /// <summary>All that is needed to pay a chest whose event the server has forgotten.</summary>
    sealed record ChestNote(long EndTime, int Place, bool IsTop)
    {
        public static ChestNote? Read(ClaimNote claim) =>
            claim.Id.Split(' ') is [var end, var place, var top]
            && long.TryParse(end, CultureInfo.InvariantCulture, out var endTime)
            && int.TryParse(place, CultureInfo.InvariantCulture, out var number)
                ? new(endTime, number, top == "1")
                : null;

        public ClaimNote ToClaim() =>
            new(ChestClaim, FormattableString.Invariant($"{EndTime} {Place} {(IsTop ? 1 : 0)}"));
    }
}
