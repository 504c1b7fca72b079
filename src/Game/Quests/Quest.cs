using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// One task in phases, each with a reward. The player has it while it is available and was drawn, and begins it anew
/// when its period is over.
/// </summary>
public sealed class Quest
{
    const string TakeRewardKey = "takeReward";

    readonly LazyInject<Granter> granter = new();
    readonly LazyInject<RewardsManager> rewardsManager = new();
    readonly LazyInject<QuestsConfig> config = new();
    readonly GetRewardQuestEventModule events = new();
    readonly Subject<Quest> onFailPhase = new();
    readonly Subject<Quest> onTakeReward = new();
    readonly Subject<Quest> onResetQuest = new();
    readonly Subject<Quest> onUpdateProgress = new();
    readonly List<BaseReward?> rewards;
    readonly QuestSelection? period;
    readonly string entryId;

    /// <summary>The last phase whose reward was taken.</summary>
    int takeReward = -1;

    /// <param name="entryId">The entry of the balance to which it belongs.</param>
    /// <param name="rewards">One for each phase, null where its kind is unknown. What is left goes with the last one.</param>
    /// <param name="period">Null for a quest that everybody has for ever.</param>
    public Quest(
        string entryId,
        ProgressQuestsTrigger task,
        IEnumerable<BaseReward?> rewards,
        QuestSelection? period = null
    )
    {
        (this.entryId, Task, this.period) = (entryId, task, period);
        this.rewards = [.. rewards];
        if (period == null)
            return;
        TaskAvailableTrigger = new($"{task.Id}_T_available_1", Id, period);
        ResetTrigger = new($"{entryId}_reset_1", period);
    }

    public string Id => $"{entryId}_{ProgressKey}";
    public ProgressQuestsTrigger Task { get; }
    public IReadOnlyList<CheckLocationDailyQuestTrigger> MainAvailableTriggers { get; init; } = [];
    public SelectionQuestTrigger? TaskAvailableTrigger { get; }
    public TimeQuestTrigger? ResetTrigger { get; }

    /// <summary>Something more comes with every reward.</summary>
    public bool WithAdditionalReward { get; init; }

    /// <summary>What that is; null while it would give the player nothing.</summary>
    public BaseReward? AdditionalReward =>
        WithAdditionalReward
        && rewards.Count > 0
        && config.Value.QuestsParameters?.dailyAdditionalReward is { } reward
        && rewardsManager.Value.CheckCanTakeReward(reward)
            ? reward
            : null;

    /// <summary>The last phase that was done; its reward may have been taken.</summary>
    public Live<(bool Done, int Level)> GetLastPhase { get; } = new((false, -1));

    /// <summary>The task has to be done again from the first phase.</summary>
    public Observable<Quest> OnFailPhase => onFailPhase;
    public Observable<Quest> OnTakeReward => onTakeReward;

    /// <summary>Its period is over.</summary>
    public Observable<Quest> OnResetQuest => onResetQuest;
    public Observable<Quest> OnUpdateProgress => onUpdateProgress;

    /// <summary>It may be drawn.</summary>
    public bool IsAvailable => (Task.IsStarted || Task.IsWithinReach) && MainAvailableTriggers.All(t => t.IsStarted);

    /// <summary>The player has it, and something is left to do or to take.</summary>
    public bool IsActiveQuest => Task.IsStarted && !IsAllTaken;
    public bool IsAllTaken => takeReward >= Task.MaxPhase;
    public bool IsAvailableTakeRewards => GetLastPhase.Value is (true, var level) && takeReward < level;

    /// <summary>Play time; 0 for a quest without an end.</summary>
    public long GetEndTime() => ResetTrigger?.EndTime ?? 0;

    public bool TryStartQuest() => MainAvailableTriggers.All(t => t.TryStart());

    /// <param name="eventKey">Null when only time has passed.</param>
    public void OnExecute(EventKey? eventKey, object[] args)
    {
        if (IsAvailable && TaskAvailableTrigger?.TryStart() != false && Task.TryStart())
            Advance(eventKey, args);
        if (!Task.IsStarted || ResetTrigger == null)
            return;
        ResetTrigger.TryStart();
        if (eventKey != null)
            ResetTrigger.OnEvent(eventKey, args);
    }

    /// <summary>Grants the reward of the phase that was done and goes on to the next one.</summary>
    public bool TryTakeRewards(out IReadOnlyList<BaseReward> applyRewards)
    {
        applyRewards = [];
        if (!IsAvailableTakeRewards)
            return false;
        var phase = GetLastPhase.Value.Level;
        // before anybody hears of it: the quest may begin anew on that
        takeReward = rewards.Count > 0 ? phase : Task.MaxPhase;
        applyRewards = GetRewards(phase);
        Task.TryNextPhaseTask();
        granter.Value.Grant(RewardCause.Quest, [AdditionalReward, .. applyRewards]);
        onTakeReward.OnNext(this);
        events.OnEvent();
        return true;
    }

    /// <summary>What a phase gives; the last one gives all that is left.</summary>
    public IReadOnlyList<BaseReward> GetRewards(int phase)
    {
        var left = rewards.Skip(Math.Min(phase, rewards.Count - 1));
        return [.. (phase < Task.MaxPhase ? left.Take(1) : left).OfType<BaseReward>()];
    }

    /// <summary>Begins anew, and so does its period.</summary>
    public void ForceReset()
    {
        ResetByAds();
        period?.Close();
        onResetQuest.OnNext(this);
    }

    /// <summary>Begins anew within the same period.</summary>
    public void ResetByAds()
    {
        GetLastPhase.Value = (false, -1);
        takeReward = -1;
        foreach (var trigger in Containers.SelectMany(c => c.Triggers))
            trigger.ForceReset();
    }

    public JsonObject CreateSave()
    {
        var data = new JsonObject();
        foreach (var (container, triggers) in Containers)
        {
            var saved = new JsonObject();
            foreach (var trigger in triggers)
                trigger.CreateSave((JsonObject)(saved[trigger.Id] = new JsonObject()));
            data[container] = saved;
        }
        data[RewardKey] = new JsonObject { [TakeRewardKey] = takeReward };
        return data;
    }

    /// <summary>The last second of the period for which it was saved; 0 for a quest without an end.</summary>
    public long EndIn(JsonNode data) =>
        ResetTrigger == null ? 0 : data.Get(ResetKey).Get(ResetTrigger.Id).Long(TimeQuestTrigger.EndKey);

    /// <summary>
    /// What is left of an earlier period does not count: the balance lacked the quest when that ended.
    /// </summary>
    public void LoadSave(JsonNode data)
    {
        if (EndIn(data) < period?.Span.Start)
            return;
        foreach (var (container, triggers) in Containers)
        foreach (var trigger in triggers)
            if (data.Get(container).Get(trigger.Id) is { } saved)
                trigger.LoadSave(saved);
        takeReward = data.Get(RewardKey).Int(TakeRewardKey, -1);
        if (Task.Level <= Task.MaxPhase)
            return;
        // the balance has lost the phase that the player had reached
        Task.LoadSave(new JsonObject());
        takeReward = -1;
    }

    string ProgressKey => $"{Task.Id}_progress";
    string RewardKey => $"{Id}_rewCont";
    string ResetKey => $"{entryId}_reset";

    /// <summary>The triggers by the names under which the save has them.</summary>
    IEnumerable<(string Name, IEnumerable<QuestsTrigger> Triggers)> Containers =>
        [
            ($"{entryId}_M_available", MainAvailableTriggers),
            ($"{Task.Id}_T_available", TaskAvailableTrigger is { } selection ? [selection] : []),
            (ProgressKey, [Task]),
            (ResetKey, ResetTrigger is { } timer ? [timer] : []),
        ];

    void Advance(EventKey? eventKey, object[] args)
    {
        if (eventKey != null && Task.OnEvent(eventKey, args))
            onUpdateProgress.OnNext(this);
        // time alone fails nothing: the launch that comes next may still forgive it
        if (eventKey != null && Task.IsFailed)
        {
            Task.ForceReset();
            // only what has started is saved, and with it the rewards that were taken
            Task.TryStart();
            onFailPhase.OnNext(this);
        }
        else if (Task.IsSuccess)
        {
            GetLastPhase.Value = (true, Task.Level);
            // done before: after a failure, or when the balance got further phases
            if (!IsAvailableTakeRewards)
                Task.TryNextPhaseTask();
        }
    }
}
