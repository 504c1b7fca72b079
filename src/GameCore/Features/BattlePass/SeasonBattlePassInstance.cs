using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>
/// A pass with battles of its own, and with a last chance after its main time: no more points, but buying it then
/// completes every stage.
/// </summary>
public sealed class SeasonBattlePassInstance(BattlePassDataConfig config, Func<long> playTime, AlertsFeature alerts)
    : BaseBattlePassInstance<SeasonBattlePassInstanceState>(config, playTime, alerts)
{
    public override bool IsBattlePassStarted =>
        GetSecondsToFinalEnd() > 0 && !IsFinished && !(IsEndTimeActivated && AllRewards.All(CheckRewardTaken));

    /// <summary>The last chance.</summary>
    public bool IsEndTimeActivated => GetSecondsToEnd() < 1 && GetSecondsToFinalEnd() >= 0;

    /// <summary>The last chance is for who has come some of the way, or has paid for the pass.</summary>
    public bool IsWithoutLastChance => GetSecondsToEnd() < 1 && Level < 2 && !Purchased;
    public bool IsCanStartBattle => GetSecondsToNextAttack() < 1 && IsBattlePassStarted;
    public bool PurchasedInPrimeTime => State.PassPurchasedInPrimeTime;
    public int AttackCounter => State.WinCount;
    public int MaxAttackCounter => Config.WinCountToComplete;
    public PInt HardCurrencyCompletePrice => Config.HardCurrencyCompletePrice;

    protected override bool IsLastChance => IsEndTimeActivated;

    public override long GetSecondsToFinalEnd() => State.RealEndTimestamp - Now;

    public long GetSecondsToNextAttack() => State.AttackTimer - Now;

    public override void TriggerBattlePass() => TriggerBattlePassWithCustomTimeToEnd(Config.TimeToEnd);

    public void TriggerBattlePassWithCustomTimeToEnd(long secondsToEnd)
    {
        if (IsBattlePassStarted)
            return;
        State.RealEndTimestamp = Now + secondsToEnd + Config.EndTime;
        Begin(secondsToEnd, secondsToEnd + Config.EndTime);
    }

    public void TryStartAttack() => Game.StartBattlePassBattle(Id);

    public void AddWinBattle()
    {
        State.AttackTimer = Now + Config.AttackTimer;
        ReplaceWinCountManually(State.WinCount + 1);
    }

    public void ReplaceWinCountManually(int winCount)
    {
        State.WinCount = winCount;
        Changed();
    }

    /// <summary>For a game that keeps the sum of all points itself.</summary>
    public void ReplaceFullPointsCountAndCalculateLevel(int fullPointsCount)
    {
        if (!TakesPoints)
            return;
        (State.CurrentLevel, State.CurrentPoints) = (1, fullPointsCount);
        while (CompleteStageByPoints()) { }
        Changed();
    }

    /// <summary>Completes every stage for crystals; refused where none is left.</summary>
    public Task<AsyncResult> TryPurchaseFullSkip() =>
        Skip(IsComplete ? null : HardCurrencyCompletePrice.Value, CompleteAllStages);

    /// <summary>
    /// A purchase of the last chance is worth the same when the store delivers it after the final end or into the next
    /// season.
    /// </summary>
    protected override void OnPurchased(long secondsLeft)
    {
        State.PassPurchasedInPrimeTime = secondsLeft > 0 && GetSecondsToEnd() > 0;
        if (!PurchasedInPrimeTime)
            CompleteAllStages();
    }

    protected override void LimitTimes()
    {
        base.LimitTimes();
        State.RealEndTimestamp = Deadline.Within(State.RealEndTimestamp, Now, Longest + Config.EndTime);
        State.AttackTimer = Deadline.Within(State.AttackTimer, Now, Config.AttackTimer);
    }

    void CompleteAllStages() =>
        (State.CurrentLevel, State.CurrentPoints) = (StageCount + 1, Config.StagesList[^1].CompletionPoints);
}
