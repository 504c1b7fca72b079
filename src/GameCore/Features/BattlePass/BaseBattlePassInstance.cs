using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Store;

namespace Vendral.GameCore.Features.BattlePass;

/// <summary>Points, stages, rewards and purchases, which both kinds of pass have alike.</summary>
/// <param name="playTime">In seconds.</param>
public abstract class BaseBattlePassInstance<TState>(
    BattlePassDataConfig config,
    Func<long> playTime,
    AlertsFeature alerts
) : IBattlePassInstance
    where TState : BaseBattlePassInstanceState, new()
{
    IGameAdapter? gameAdapter;
    IAnalyticsAdapter? analytics;

    public event Block? OnDataChanged;

    public int Id => config.Id;
    public string EventNameKey => config.EventNameKey;
    public string EventDescKey => config.EventDescKey;
    public IBattlePassMainViewConfig? MainViewConfig { get; set; }
    public int Level => State.CurrentLevel;
    public int Points => State.CurrentPoints;
    public int StageCount => config.StagesList.Count;
    public int? CurrentCompletionPoints => GetLevelCompletionPoints(Level);
    public bool IsComplete => Level > StageCount;
    public bool Purchased => State.PassPurchased;
    public abstract bool IsBattlePassStarted { get; }
    public bool WasEverStarted => State.EstimatedEndTimestamp > 0;
    public bool TakesPoints => !IsComplete && GetSecondsToEnd() > 0;

    /// <summary>The game has connected.</summary>
    public bool Initialized => gameAdapter != null;

    protected TState State { get; private set; } = new() { CurrentLevel = 0 };
    protected BattlePassDataConfig Config => config;
    protected IGameAdapter Game => gameAdapter.Needed();
    protected long Now => playTime();
    protected bool IsFinished { get; private set; }
    protected virtual bool IsLastChance => false;

    public long GetSecondsToEnd() => State.EstimatedEndTimestamp - Now;

    public virtual long GetSecondsToFinalEnd() => GetSecondsToEnd();

    public IReadOnlyList<StageConfig> GetStagesList() => config.StagesList;

    public int? GetLevelCompletionPoints(int level) =>
        StageOf(Math.Min(Math.Max(level, 1), StageCount))?.CompletionPoints;

    public PLong? GetSkipPrice() => StageOf(Level)?.SkipPrice;

    public abstract void TriggerBattlePass();

    public void Finish() => IsFinished = true;

    public void SetBattlePassViewed()
    {
        State.BattlePassStartViewed = true;
        Changed();
    }

    public void AddPoints(int points)
    {
        if (!TakesPoints)
            return;
        State.CurrentPoints = Points + points;
        while (CompleteStageByPoints())
            ReportLevelUp(Level - 1, BattlePassLevelUpMethod.Experience);
        if (IsComplete && Points >= CurrentCompletionPoints)
            State.CurrentPoints = 0;
        Changed();
    }

    public void AddLevel()
    {
        if (!TakesPoints)
            return;
        CompleteStage();
        Changed();
    }

    public RewardConfig? GetReward(BattlePassLevelInfo info) =>
        StageOf(info.Level)?.RewardsOf(info.IsPaid) is not { } rewards ? null
        : Game.CanTakeBattlePassReward(Id, info) == BattlePassRewardType.Alternative ? rewards.AlternateReward
        : rewards.BaseReward;

    public bool CheckRewardTaken(BattlePassLevelInfo info) => State.TakenOf(info.IsPaid).Contains(info.Level);

    public bool CheckCanTakeReward(BattlePassLevelInfo info) =>
        info.Level < Level
        && (!info.IsPaid || Purchased)
        && !CheckRewardTaken(info)
        && Game.CanTakeBattlePassReward(Id, info) != BattlePassRewardType.NoneOrTaken;

    public List<BattlePassLevelInfo> GetWaitingRewards() =>
        [.. AllRewards.Where(info => CheckCanTakeReward(info) && GetReward(info) != null)];

    public bool TakeReward(BattlePassLevelInfo info)
    {
        if (!CheckCanTakeReward(info) || GetReward(info) is not { } reward)
            return false;
        State.TakenOf(info.IsPaid).Add(info.Level);
        var stage = StageOf(info.Level).Needed();
        Game.TakeBattlePassReward(Id, new(stage.Id, reward.Type, reward.AdditionalInfo.ToJsonString(), info.IsPaid));
        Changed();
        return true;
    }

    public Task<AsyncResult> TryPurchaseSkipStage() => Skip(GetSkipPrice()?.Value, CompleteStage);

    public async Task<AsyncResult> TryPurchaseBattlePass()
    {
        if (Purchased)
            return AsyncResult.Failure(-1, null);
        var result = await AsyncResult.Of((onSuccess, onFail) => Game.PurchaseBattlePass(Id, onSuccess, onFail));
        if (result.Success)
            MarkPurchased();
        return result;
    }

    public void MarkPurchased(long? secondsLeft = null)
    {
        if (Purchased)
            return;
        State.PassPurchased = true;
        OnPurchased(secondsLeft ?? config.TimeToEnd);
        alerts.AddAlert(new BattlePassPurchasedAlert(this));
        Changed();
        analytics?.PurchaseBattlePass(Id, GetSecondsToEnd(), IsLastChance);
    }

    /// <summary>Once the save is read.</summary>
    public void InjectAdapters(IGameAdapter? gameAdapter, IAnalyticsAdapter? analyticsAdapter)
    {
        (this.gameAdapter, analytics) = (gameAdapter, analyticsAdapter);
        LimitTimes();
    }

    public void Reset()
    {
        State.Reset();
        Changed();
    }

    public void FromJson(JsonNode? node)
    {
        if (node == null)
            return;
        State = SaveJson.Read<TState>(node) ?? new();
        // a damaged number counts as 0, and from there no points lead on
        if (WasEverStarted)
            State.CurrentLevel = Math.Max(1, Level);
    }

    public JsonNode? ToJson() => SaveJson.Write(State);

    protected IEnumerable<BattlePassLevelInfo> AllRewards =>
        from level in Enumerable.Range(1, StageCount)
        from isPaid in new[] { false, true }
        where StageOf(level)?.RewardsOf(isPaid) != null
        select new BattlePassLevelInfo(isPaid, level);

    protected abstract void OnPurchased(long secondsLeft);

    /// <summary>A file that has changed since shortens no pass that runs.</summary>
    protected long Longest => Math.Max(State.Length, config.TimeToEnd);

    /// <inheritdoc cref="Deadline.Within"/>
    protected virtual void LimitTimes() =>
        State.EstimatedEndTimestamp = Deadline.Within(State.EstimatedEndTimestamp, Now, Longest);

    protected void Changed() => OnDataChanged.SafeInvoke();

    protected void Begin(long secondsToEnd, long secondsToFinalEnd)
    {
        IsFinished = false;
        (State.EstimatedEndTimestamp, State.Length) = (Now + secondsToEnd, secondsToEnd);
        Reset();
        analytics?.BattlePassTriggered(Id, secondsToFinalEnd);
    }

    /// <summary>False where the points do not reach, or no stage is left.</summary>
    protected bool CompleteStageByPoints()
    {
        if (StageOf(Level) is not { } stage || Points < stage.CompletionPoints)
            return false;
        (State.CurrentLevel, State.CurrentPoints) = (Level + 1, Points - stage.CompletionPoints);
        return true;
    }

    /// <param name="price">In crystals; null where there is nothing to skip.</param>
    protected async Task<AsyncResult> Skip(long? price, Action advance)
    {
        if (price is not { } crystals)
            return AsyncResult.Failure(-1, null);
        if (Game.IsAsked(crystals) && !(await VNGC.Features.Alerts().ConfirmPurchase(crystals)).Success)
            return AsyncResult.Failure(GameErrorCodes.PurchaseCanceled, null);
        var level = Level;
        using var payment = await CrystalPayment.Prepare(Game, crystals, this);
        if (!payment.IsReserved)
            return payment.Result;
        // the stage may have been completed while the player fetched crystals
        if (Level != level || !payment.Spend(PlaceOfSpendResources.BattlePass))
            return AsyncResult.Failure(-1, null);
        advance();
        ReportLevelUp(level, BattlePassLevelUpMethod.Skip);
        Changed();
        return default;
    }

    StageConfig? StageOf(int level) => config.StagesList.ElementAtOrDefault(level - 1);

    void CompleteStage() => (State.CurrentLevel, State.CurrentPoints) = (Level + 1, 0);

    void ReportLevelUp(int completedLevel, BattlePassLevelUpMethod method) =>
        analytics?.ReportBattlePassUpLevel(completedLevel, Id, config.Type, method);
}
