using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Lets the quests know of all that happens, and the screens of what became of the quests. Found in "core".</summary>
public sealed class QuestsManager
{
    readonly LazyInject<AnalyticsManager> analytics = new();
    readonly LazyInject<BattleManager> battle = new();
    readonly QuestsState state = DI.Need<QuestsState>();
    readonly Subject<QuestPeriodType> onResetAdsQuests = new();
    readonly HashSet<Quest> furthered = [];

    /// <summary>The battle whose win has opened the quests is not over: enemies still fall, and none of them counts.</summary>
    bool isOpeningBattle;

    public QuestsManager()
    {
        DI.Add(this, "core");
        DI.Add<ITakeBattleCurrencyListener>(new TakeBattleCurrencyEventModule(), "core");
        // those from before were reported then
        Merge(q => q.GetLastPhase.Skip(1).Where(p => p.Done).Select(_ => q))
            .Subscribe(q => analytics.OrNull?.ReportQuestComplete(q.Quest.Id));
        // achievements go on before the player knows of quests, and days without a battle
        OnUpdateProgress
            .Where(q => state.IsOpenByLocation.Value && q.Quest.Task is not StartGameDayQuestTrigger)
            .Subscribe(q => furthered.Add(q.Quest));
        // so that no badge promises a reward whose period is over
        DI.Need<ITimeManager>().OnTick.Subscribe(_ => state.RenewWhatIsOver());
        DebugUtils.Log(nameof(QuestsManager), "Initialized");
        new StartAppEventModule().OnEvent();
    }

    /// <summary>Each phase that is done, those from before at once.</summary>
    public Observable<(QuestPeriodType Period, Quest Quest)> OnCompletePhase =>
        Merge(q => q.GetLastPhase.Where(p => p.Done).Select(_ => q));
    public Observable<(QuestPeriodType Period, Quest Quest)> OnFailPhase => Merge(q => q.OnFailPhase);
    public Observable<(QuestPeriodType Period, Quest Quest)> OnTakeReward => Merge(q => q.OnTakeReward);
    public Observable<(QuestPeriodType Period, Quest Quest)> OnUpdateProgress => Merge(q => q.OnUpdateProgress);

    /// <summary>What has come further since the last battle began, which stays after a defeat. A rehearsal brings nothing on.</summary>
    public IReadOnlyCollection<Quest> Furthered => furthered;

    /// <inheritdoc cref="QuestsState.OnResetQuests"/>
    public Observable<QuestPeriodType> OnResetQuests => state.OnResetQuests;
    public Observable<QuestPeriodType> OnResetAdsQuests => onResetAdsQuests;

    /// <summary>After every event, whether or not a quest counts it.</summary>
    public event Action<EventKey?, object[]>? Executed;

    /// <summary>A reward may have become due, or be gone.</summary>
    public Observable<Unit> OnRewardsChanged =>
        Observable.Merge(
            Observable.Merge(OnCompletePhase, OnFailPhase, OnTakeReward).AsUnitObservable(),
            OnResetQuests.Merge(OnResetAdsQuests).AsUnitObservable()
        );

    /// <param name="eventKey">Null when only time has passed: periods may be over.</param>
    public void ExecuteQuests(EventKey? eventKey, params object[] args)
    {
        if (eventKey == EventKeys.startBattle)
        {
            furthered.Clear();
            isOpeningBattle = false;
        }
        if (eventKey is { IsOfBattles: true } && (isOpeningBattle || battle.OrNull is { IsRehearsal: true }))
            return;
        var wasOpen = state.IsOpenByLocation.Value;
        state.Execute(eventKey, args);
        isOpeningBattle |= !wasOpen && state.IsOpenByWins && eventKey == EventKeys.endBattle;
        Executed?.Invoke(eventKey, args);
    }

    public bool IsAvailableResetAds(QuestPeriodType period) => state.IsAvailableResetAds(period);

    /// <summary>Gives the player other quests of a period, for an advertisement that he has watched.</summary>
    public void ResetQuestsByAds(QuestPeriodType period)
    {
        foreach (var quest in state.QuestsInfosByPeriod[period])
            quest.ResetByAds();
        state.UpdateTimeResetByAds(period);
        ExecuteQuests(null);
        state.ForceSave();
        onResetAdsQuests.OnNext(period);
    }

    /// <summary>For developers.</summary>
    public void ForceResetAllQuests()
    {
        state.QuestsResetByAdsInfos.Clear();
        state.Renew([.. state.QuestsInfosByPeriod.Keys]);
    }

    Observable<(QuestPeriodType Period, Quest Quest)> Merge(Func<Quest, Observable<Quest>> signal) =>
        Observable.Merge(
            state.QuestsInfosByPeriod.SelectMany(p => p.Value.Select(q => signal(q).Select(quest => (p.Key, quest))))
        );
}
