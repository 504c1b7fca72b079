using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Stickers;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Battles;

/// <summary>
/// The clan battle in which the player takes part, or the next one. It keeps the standings in step with the server and
/// hands out the rewards. Each is marked as taken in the frame in which it is paid, so one save has both or neither.
/// </summary>
public sealed class BattleEvent : ClanEvent
{
    /// <summary>Seconds for which the standings are fresh.</summary>
    const long ValidTime = 120;

    /// <summary>By so many seconds the game's clock may be ahead of the server's.</summary>
    const long Lead = 10;

    readonly ClanCore core;
    long battleId;
    long lastSynchronizationTime;
    long lastTakenRewardBattleId;
    long lastTakenTopRewardId;

    /// <summary>The last one that was told.</summary>
    long lastTopPositionInAnalytics;
    bool isSynchronizing;
    bool needNotify;

    public BattleEvent(ClanCore core)
    {
        this.core = core;
        core.OnMainInfo += info =>
            UpdateBattleData(core.State.User?.BattleId ?? -1, info?.NextBattleTime ?? -1, info?.HaveBattle ?? false);
    }

    /// <summary>Also after a failure, and after the answer to <see cref="TakeTopReward"/>.</summary>
    public event Block? OnSynchronizeFinished;

    public override EventType EventType => EventType.Battle;
    public override bool HasPrize =>
        core.Configuration.ClanEvents.IsEventSupported(EventType) && State == CardState.EndBattle;
    public override string SaveKey => "bttlEvnt";

    public Battle? Battle { get; private set; }

    /// <summary>Of the clans in the battle, the leading one first.</summary>
    public IReadOnlyList<BattleClanData> Standings => Battle?.ClansData ?? [];

    /// <summary>In unix seconds; -1 for none.</summary>
    public long NextBattleTime { get; private set; } = -1;

    /// <summary>The player takes part in one that runs.</summary>
    public bool HaveBattle { get; private set; }

    /// <summary>The members of the player's clan who have won in the battle, the best first.</summary>
    public IReadOnlyList<ClanUser> LeaderTop { get; private set; } = [];

    /// <summary>The last attempt got its answers.</summary>
    public bool IsSynchronizeSuccess { get; private set; } = true;
    public bool IsTopRewardTakeOnProcess { get; private set; }

    public override bool EventInProccess =>
        Battle?.IsOnProcess(Now) == true
        || Now > Battle?.EndDate && HasReward
        || NextBattleTime >= 0 && (NextBattleTime <= Now ? !HaveBattle : NextBattleTime - Now <= Params.TimeToAlert);

    /// <summary>By the clock and by what was last loaded.</summary>
    public CardState State =>
        HaveBattle && Battle?.IsOnProcess(Now) == true ? CardState.InBattle
        : NextBattleTime < Now ? (HaveBattle ? CardState.Close : CardState.WaitBattle)
        : Battle is { FinalBattleDataWasLoaded: false } ? CardState.EndingBattle
        : HasReward ? CardState.EndBattle
        : CardState.CountDown;

    /// <summary>The player's share of what his clan's place wins; null once it is taken.</summary>
    public JsonArray? ClanPrize =>
        Battle != null && !IsBattleRewardTaken(Battle.Id)
            ? Params.ClanPrizes.ElementAtOrDefault(Battle.PlaceOf(core.State.Clan?.Id) - 1)
            : null;

    /// <summary>What his own place among the members wins; null once it is taken, or where there is none.</summary>
    public JsonArray? OwnPrize =>
        CanTakeTopReward() ? Params.PersonalPrizes.ElementAtOrDefault(TakeRewardPosition() - 1) : null;

    /// <summary>In unix seconds, and late enough that the server is surely past them, too.</summary>
    public static long Now => TimeModule.ActualTime - Lead;

    ClanBattleParams Params => core.Params.Events.Battle;

    /// <summary>The final standings may lack the player's clan, which then has won nothing.</summary>
    bool HasReward =>
        Battle is { } battle
        && (battle.PlaceOf(core.State.Clan?.Id) > 0 && !IsBattleRewardTaken(battle.Id) || CanTakeTopReward());

    /// <summary>The player's place among the members of his clan, from 1; 0 for none.</summary>
    public int TakeRewardPosition() => LeaderTop.ToList().FindIndex(core.State.IsCurrentUser) + 1;

    public bool CanTakeTopReward() =>
        Battle is { } battle
        && !IsTaken(lastTakenTopRewardId, battle.Id)
        && TakeRewardPosition() is var place
        && place >= 1
        && place <= Params.NumberOfPersonalPrizes;

    /// <summary>Loads the standings. While that runs a further call does nothing.</summary>
    /// <param name="force">Also when they are still fresh.</param>
    public async Task SynchronizeBattle(bool force)
    {
        if (isSynchronizing || !force && Now < lastSynchronizationTime + ValidTime)
            return;
        isSynchronizing = true;
        AsyncResult result;
        long asked;
        do
        {
            asked = battleId;
            if (Battle != null && Battle.Id != asked)
                StopEvent();
            result = await Load(asked);
        } while (asked != battleId);
        (isSynchronizing, IsSynchronizeSuccess) = (false, result.Success);
        if (result.Success && needNotify)
        {
            needNotify = false;
            InvokeEventStateChanged();
        }
        TellPlace();
        OnSynchronizeFinished.SafeInvoke();
    }

    /// <summary>What the clan's place has won. Only for <see cref="CardState.EndBattle"/>, when the place is final.</summary>
    /// <returns>False where there is nothing to take.</returns>
    public bool TakeBattleReward()
    {
        if (Battle is not { } battle || IsBattleRewardTaken(battle.Id) || core.State.Clan is not { } clan)
            return false;
        if (battle.PlaceOf(clan.Id) is not (> 0 and var place))
            return false;
        core.Game.GiveClanBattleReward(place);
        lastTakenRewardBattleId = battle.Id;
        Report(PlayerBadgeIds.EventsEnter);
        if (place == 1 && Params.GetAdditionalString("winners_sticker", "") is { Length: > 0 } sticker)
            core.State.StickersStorage?.AddStickerToPlayer(sticker, showNewStickerAlert: true);
        SynchronizeBattle(force: true).Forget();
        return true;
    }

    /// <summary>
    /// What the player's own place has won. The server may refuse it, which settles it, too; after any other failure he can
    /// try again. A server that has said yes says so again to a game that ended before it heard.
    /// </summary>
    public Task<AsyncResult> TakeTopReward() => core.Wishes.Ask(nameof(TakeTopReward), GrabTopReward);

    async Task<AsyncResult> GrabTopReward()
    {
        if (IsTopRewardTakeOnProcess || Battle is not { } battle || !CanTakeTopReward())
            return AsyncResult.Failure(-1, "There is nothing to take.");
        var place = TakeRewardPosition();
        IsTopRewardTakeOnProcess = true;
        var answer = await core.Connection.GrabBattleReward(core.Game.PlayerId, battle.Id);
        IsTopRewardTakeOnProcess = false;
        if (answer.Success)
        {
            if (answer.Result.IsSuccess)
                core.Game.GiveClanTopReward(place);
            lastTakenTopRewardId = battle.Id;
            if (answer.Result.IsSuccess && place == 1)
                Report(PlayerBadgeIds.EventsTop1);
            core.Saves.Save(SavePriority.Important);
        }
        else
            DebugUtils.Log(nameof(BattleEvent), $"TakeTopReward: {answer.ErrorCode}; {answer.ErrorMessage}");
        OnSynchronizeFinished.SafeInvoke();
        return answer.Result?.IsSuccess == false ? AsyncResult.Failure(-1, "The server refuses it.") : answer.Outcome;
    }

    public override void StopEvent()
    {
        Battle = null;
        base.StopEvent();
    }

    public override JsonNode ToJson() =>
        new JsonObject
        {
            ["rwrd_id"] = new PLong(lastTakenRewardBattleId).ToString(),
            ["rwrd_top_key"] = new PLong(lastTakenTopRewardId).ToString(),
            ["lst_top_anltcs_key"] = new PLong(lastTopPositionInAnalytics).ToString(),
        };

    public override void FromJson(JsonNode? data)
    {
        if (data == null)
            return;
        lastTakenRewardBattleId = data.Get("rwrd_id").GetPLongOrDefault();
        lastTakenTopRewardId = data.Get("rwrd_top_key").GetPLongOrDefault();
        lastTopPositionInAnalytics = data.Get("lst_top_anltcs_key").GetPLongOrDefault();
    }

    protected override void ExecuteEvent() => SynchronizeBattle(force: false).Forget();

    /// <summary>The player's final place goes to the statistics, once.</summary>
    void TellPlace()
    {
        var place = TakeRewardPosition();
        if (Battle is not { FinalBattleDataWasLoaded: true } || place <= lastTopPositionInAnalytics)
            return;
        lastTopPositionInAnalytics = place;
        core.Analytics.OnBattleEnded(place);
    }

    bool IsBattleRewardTaken(long id) => IsTaken(lastTakenRewardBattleId, id);

    /// <summary>
    /// One beyond the present battle was taken while the clock was wrong, and counts for nothing. Without a battle there is
    /// nothing to take.
    /// </summary>
    bool IsTaken(long last, long id) => id <= 0 || last >= id && last <= Math.Max(id, battleId);

    void Report(string badge) => core.State.PlayerBadgesStorage?.UpdateBadgeProgress(badge);

    void UpdateBattleData(long id, long nextBattleTime, bool haveBattle)
    {
        var isKnown = (id, nextBattleTime, haveBattle) == (battleId, NextBattleTime, HaveBattle) && Battle?.Id == id;
        if (isKnown && State != CardState.EndingBattle)
            return;
        (battleId, NextBattleTime, HaveBattle) = (id, nextBattleTime, haveBattle);
        SynchronizeBattle(force: true).Forget();
    }

    /// <summary>What is answered for a battle that is no longer the player's is dropped.</summary>
    async Task<AsyncResult> Load(long id)
    {
        Battle? battle = null;
        var asked = Now;
        if (id > 0 || NextBattleTime > 0)
        {
            var info = await core.Connection.GetBattleInfo(id, Battle);
            if (!info.Success)
                return info.Outcome;
            battle = info.Result;
        }
        if (id != battleId)
            return default;
        needNotify |= battle != Battle;
        (Battle, lastSynchronizationTime) = (battle, Now);
        if (asked >= battle?.EndDate)
            battle.FinalBattleDataWasLoaded = true;
        if (id < 0)
        {
            LeaderTop = [];
            return default;
        }
        var top = await core.Connection.GetBattleTopUsers(id);
        if (!top.Success || id != battleId)
            return top.Outcome;
        LeaderTop = [.. ClanUser.SortByBattleScore(top.Result)];
        // without them the rows only lack some names
        await core.ProfileCache.LoadPlayersAsync(LeaderTop.Select(user => user.Id));
        return default;
    }
}

/// <summary>What there is to tell of the clan battle.</summary>
public enum CardState
{
    Undefined,

    /// <summary>Until the next one.</summary>
    CountDown,

    /// <summary>It should have started, but the server has not yet said so.</summary>
    WaitBattle,
    InBattle,

    /// <summary>It is over, and its last standings are not loaded yet.</summary>
    EndingBattle,

    /// <summary>There are rewards to take.</summary>
    EndBattle,

    /// <summary>The next one has started, and the player is still counted to the last.</summary>
    Close,
}
