using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Clans.Versus;

// A fight is open on the server from its start until it has heard the result, and a start while one is open costs nothing.
// The save keeps what was begun and what has yet to be told, so a lost answer or a killed game costs no star, and no energy
// twice.
public sealed partial class VersusEvent
{
    readonly LazyInject<IRouter> router = new();
    Task<AsyncResult>? settling;

    /// <summary>From the server's yes until the player is back on the map.</summary>
    public bool BattleStarted { get; private set; }

    /// <summary>For which he fights now; 0 for none.</summary>
    public int PointInBattle => State.Fight is { Win: null } fight ? fight.PointId : 0;

    /// <summary>The energy is there, or was taken for a fight that never began.</summary>
    public bool HasEnergy => State.EnergyState.CurrentEnergy > 0 || State.IsFightPaid;

    /// <summary>Seconds for which a point that was won is still left alone; 0 for none.</summary>
    public long GetRestOf(int pointId) =>
        Math.Max(
            0,
            TimeModule.TimeTill(
                State.VersusEventInfo.BattleDelayTimerList.GetValueOrDefault(pointId),
                config?.BattleDelayTimer ?? 0
            )
        );

    /// <summary>How often the energy can be bought in one event.</summary>
    public int EnergyRestoreCount => config?.TimeEnergyRestorePrices.Count ?? 0;

    /// <summary>Leads into a battle, for which the server takes one energy.</summary>
    public async Task<AsyncResult> StartBattle(int pointId, bool canDecreaseEnergy = true)
    {
        if (!IsVersusEnabled || Data is not { } data)
            return disabled;
        if (await router.Value.HoldFor(OpenFight(canDecreaseEnergy)) is { Success: false } refusal)
        {
            // who is refused sees why when the standings have come anew
            if (refusal.ErrorCode != ClanErrorCodes.NotAllowed)
                ClanTexts.Warn("CLANS_NOTIF_ERROR_NETWORK_CONNECTION");
            return refusal;
        }
        (BattleStarted, State.Fight, State.IsFightPaid) = (true, new(pointId, data.EndTime), false);
        var battle = await GameModule.TryStartBattle(pointId, generatedEventState.Needed());
        if (!battle.Success)
            CancelBattle();
        return battle;
    }

    /// <summary>It could not begin.</summary>
    public void CancelBattle() => (BattleStarted, State.Fight, State.IsFightPaid) = (false, null, true);

    /// <summary>Whoever calls saves the battle's result in the same frame.</summary>
    /// <param name="score">What he did to the boss; negative for none.</param>
    public void SendBattleFinished(int pointId, bool win, int score)
    {
        State.Fight = null;
        // what comes after the end counts no more
        if (!IsVersusEnabled || Data is not { } data || !EventInProccess)
            return;
        State.Fight = new(pointId, data.EndTime, win, score);
        if (win)
            State.VersusEventInfo.BattleDelayTimerList[pointId] =
                TimeModule.ActualTime + config.Needed().BattleDelayTimer;
        Settle().Forget();
    }

    /// <summary>The player has left the battle behind.</summary>
    public async Task<AsyncResult> ConfirmBattleEnd()
    {
        BattleStarted = false;
        var info = await GetMainInfo();
        if (info.Success)
            GameModule.BattleEndConfirmSuccess(info.Result);
        return info.Outcome;
    }

    /// <param name="index">Counts the purchases of one event from 0; those beyond the last price cost as much as that.</param>
    public double GetEnergyResetPriceById(int index) =>
        config.Needed().TimeEnergyRestorePrices[Math.Min(index, EnergyRestoreCount - 1)];

    /// <summary>Counts the purchases of this event; where the server has not told them, none is next.</summary>
    public int NextEnergyPurchase =>
        State.EnergyState.BuysLeft < 0 ? -1 : EnergyRestoreCount - State.EnergyState.BuysLeft;

    /// <summary>Crystals for a full bar of energy.</summary>
    public async Task<AsyncResult> BuyFullEnergy()
    {
        if (!IsVersusEnabled)
            return disabled;
        var bought = await core.Pay(
            this,
            GetEnergyResetPriceById(NextEnergyPurchase),
            PlaceOfSpendResources.VersusEvent,
            async () =>
            {
                var answer = await core.Connection.VersusEventBuyEnergy(PlayerId);
                Take(answer.Result);
                return answer.Outcome;
            },
            () => core.Saves.Save(SavePriority.Important),
            preferConfirmation: false,
            proof: () => StandingAt(State.EnergyState.BuysLeft - 1)
        );
        if (bought.Success)
            InvokeEventStateChanged();
        return bought;
    }

    /// <summary>Tells a purchase of this event from all others.</summary>
    string StandingAt(int buysLeft) => $"{State.VersusEventInfo.EndDate}: {buysLeft}";

    async Task<AsyncResult> OpenFight(bool canDecreaseEnergy)
    {
        // the server has one open fight for a player, so the last one must be told before
        if (await Settle() is { Success: false } unsettled)
            return unsettled;
        var wasPaid = State.IsFightPaid;
        State.IsFightPaid = true;
        if (await core.Saves.ForceSaveAsync() is { Success: false } unsaved)
        {
            State.IsFightPaid = wasPaid;
            return unsaved;
        }
        var start = await core.Connection.VersusEventBattleStart(PlayerId, canDecreaseEnergy);
        State.IsFightPaid = start.ErrorCode != ClanErrorCodes.NotAllowed;
        return start.Outcome;
    }

    /// <summary>Succeeds when the server knows the last result. All who ask meanwhile wait for the same try.</summary>
    Task<AsyncResult> Settle() => settling is { IsCompleted: false } ? settling : settling = Report();

    async Task<AsyncResult> Report()
    {
        if (State.Fight is not { Win: { } win } fight)
            return default;
        if (fight.EndDate > TimeModule.ActualTime)
        {
            // the server must not know of a battle that the save could forget
            if (await core.Saves.ForceSaveAsync() is { Success: false } unsaved)
                return unsaved;
            var answer = await core.Connection.VersusEventBattleFinish(PlayerId, win, fight.PointId, fight.Score);
            // it refuses who has no open fight: it had heard this result, and only its answer was lost
            if (!answer.Success && answer.ErrorCode != ClanErrorCodes.NotAllowed)
            {
                DebugUtils.LogMsg(this, $"BattleWin FAIL {answer.ErrorCode} {answer.ErrorMessage}");
                return answer.Outcome;
            }
            Take(answer.Result);
            core.Validate().Forget();
            State.VersusEventInfo.LastAttackedPointStatus = (fight.PointId, win);
            State.VersusEventInfo.NeedToShowStars = win;
        }
        State.Fight = null;
        core.Saves.Save(SavePriority.Important);
        InvokeEventStateChanged();
        return default;
    }
}
