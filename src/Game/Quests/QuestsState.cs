using System.Text.Json;
using System.Text.Json.Nodes;
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Quests;

/// <summary>All quests, made of the present balance, with what the player has done of them.</summary>
public sealed class QuestsState : BaseState
{
    readonly LazyInject<ITimeManager> time = new();
    readonly LazyInject<GameState> state = new();
    readonly List<QuestsInfo> questsInfos = [];
    readonly Subject<QuestPeriodType> onResetQuests = new();
    QuestsParameters parameters = new();

    public override string Key => "quests_stte";
    public IReadOnlyList<QuestsInfo> QuestsInfos => questsInfos;
    public Dictionary<QuestPeriodType, List<Quest>> QuestsInfosByPeriod { get; } = [];

    /// <summary>When an advertisement may next renew a period's quests.</summary>
    public Dictionary<QuestPeriodType, long> QuestsResetByAdsInfos { get; } = [];

    /// <summary>The player has come far enough for quests.</summary>
    public Live<bool> IsOpenByLocation { get; } = new(false);

    /// <summary>They waited for a number of wins.</summary>
    public bool IsOpenByWins => IsOpenByLocation.Value && parameters.ConditionOpenWins > 0;

    /// <summary>All quests of a period have begun anew.</summary>
    public Observable<QuestPeriodType> OnResetQuests => onResetQuests;

    public override void Init()
    {
        parameters = DI.Need<QuestsConfig>().QuestsParameters ?? new();
        base.Init();
        DI.Add(this, "core");
    }

    /// <summary>Brings the quests up to date with the balance. Comes when the whole state of the game is there.</summary>
    public void InitQuests() => Execute(null, []);

    /// <param name="eventKey">Null when only time has passed.</param>
    public void Execute(EventKey? eventKey, object[] args)
    {
        // a deed after a period's end belongs to the next one
        RenewWhatIsOver();
        Deliver(OpenQuests(), eventKey, args);
        TryOpen();
        RenewWhatIsOver();
    }

    /// <summary>Makes no garbage while all periods run.</summary>
    public void RenewWhatIsOver()
    {
        List<QuestPeriodType>? over = null;
        foreach (var (period, quests) in QuestsInfosByPeriod)
            if (quests.Exists(static q => q.ResetTrigger is { IsOver: true }))
                (over ??= []).Add(period);
        if (over != null)
            Renew(over);
    }

    /// <summary>Ends these periods for all their quests, and only then draws the next ones.</summary>
    public void Renew(IReadOnlyList<QuestPeriodType> periods)
    {
        foreach (var quest in periods.SelectMany(p => QuestsInfosByPeriod[p]))
            quest.ForceReset();
        Deliver(OpenQuests(), null, []);
        foreach (var period in periods.Where(p => QuestsInfosByPeriod[p].Count > 0))
            onResetQuests.OnNext(period);
    }

    public override void ReadSaveData(JsonNode data)
    {
        questsInfos.Clear();
        Create(QuestPeriodType.Daily, parameters.TakeCountDaily, 1);
        Create(QuestPeriodType.Weekly, parameters.TakeCountWeekly, 7);
        Create(QuestPeriodType.Monthly, parameters.TakeCountMonthly, 30);
        Create(QuestPeriodType.OneTime, 0, 0);

        var main = data.Get("main");
        var saved =
            from entry in main.Get("quests") as JsonArray ?? []
            from quest in questsInfos.Find(i => i.Id == entry.Text("id"))?.Quests ?? []
            let progress = entry.Get("quest").Get(quest.Id)
            where progress != null
            select (Quest: quest, Progress: progress);
        // the present periods first: they decide what is left of an earlier one
        foreach (var (quest, progress) in saved.OrderByDescending(s => s.Quest.EndIn(s.Progress)).ToList())
            quest.LoadSave(progress);
        // a save with quests from before the flag was open already
        IsOpenByLocation.Value = main.Get("quests") != null && (!main.Has("is_open_loc") || main.Bool("is_open_loc"));
        QuestsResetByAdsInfos.Clear();
        if (Json.TryParse(main.Text("ads_reset_info"), out var resets))
            foreach (var period in QuestsInfosByPeriod.Keys.Where(period => resets.ContainsKey($"{period}")))
                QuestsResetByAdsInfos[period] = Deadline.Within(
                    resets.Long($"{period}"),
                    time.Value.TotalTime,
                    parameters.AdsTimeReset
                );
    }

    public override void CreateSaveData(JsonObject data)
    {
        var main = new JsonObject
        {
            ["quests"] = new JsonArray([
                .. questsInfos.Select(i => new JsonObject { ["id"] = i.Id, ["quest"] = i.CreateSave() }),
            ]),
            ["is_open_loc"] = IsOpenByLocation.Value,
        };
        if (QuestsResetByAdsInfos.Count > 0)
            main["ads_reset_info"] = JsonSerializer.Serialize(QuestsResetByAdsInfos);
        data["main"] = main;
    }

    public bool IsAvailableResetAds(QuestPeriodType period) =>
        period != QuestPeriodType.OneTime && QuestsResetByAdsInfos.GetValueOrDefault(period, -1) < time.Value.TotalTime;

    public void UpdateTimeResetByAds(QuestPeriodType period) =>
        QuestsResetByAdsInfos[period] = time.Value.TotalTime + parameters.AdsTimeReset;

    public IEnumerable<Quest> AllQuests() => questsInfos.SelectMany(i => i.Quests);

    /// <summary>
    /// Opens the quests for good as soon as the player has come far enough. The battle by which he has counts for none of
    /// them.
    /// </summary>
    void TryOpen()
    {
        if (IsOpenByLocation.Value || !IsDue(state.Value.ActivitiesState.Storyline))
            return;
        IsOpenByLocation.Value = true;
        Deliver(AllQuests(), null, []);
    }

    /// <summary>Achievements wait for no wins: they count from the first battle on.</summary>
    IEnumerable<Quest> OpenQuests() =>
        IsOpenByLocation.Value ? AllQuests()
        : IsThere(state.Value.ActivitiesState.Storyline) ? QuestsInfosByPeriod[QuestPeriodType.OneTime]
        : [];

    bool IsDue(StorylineState storyline) =>
        IsThere(storyline) && storyline.GetPassedLevelsCount() >= parameters.ConditionOpenWins;

    bool IsThere(StorylineState storyline) => storyline.GetNextLocation() >= parameters.ConditionOpenLocation;

    static void Deliver(IEnumerable<Quest> quests, EventKey? eventKey, object[] args)
    {
        // all first say whether they can be drawn
        foreach (var quest in quests.Where(q => q.TryStartQuest()).ToList())
            try
            {
                quest.OnExecute(eventKey, args);
            }
            catch (Exception e)
            {
                DebugUtils.Exception(new InvalidOperationException($"The quest {quest.Id} failed.", e));
            }
    }

    /// <param name="days">0 for ever.</param>
    void Create(QuestPeriodType type, double count, int days)
    {
        var isDaily = type == QuestPeriodType.Daily;
        var quests = QuestsInfosByPeriod[type] = [];
        var period =
            days == 0
                ? null
                : new QuestSelection(
                    quests,
                    (int)Math.Round(count),
                    isDaily,
                    parameters.DrawsOthers,
                    days * DateUtils.SecondsInDay
                );
        foreach (var info in QuestsFactory.Create(type, DI.Need<QuestsConfig>().Of(type), period, Skip))
        {
            questsInfos.Add(info);
            quests.AddRange(info.Quests);
        }

        static void Skip(string id, string why) =>
            DebugUtils.Error(nameof(QuestsState), $"The quest {id} is left out: {why}");
    }
}

/// <summary>The quests of one entry of the balance.</summary>
public sealed class QuestsInfo(QuestPeriodType period, QuestData data, IReadOnlyList<Quest> quests)
{
    public string Id => $"{period}_{data.Id}";
    public IReadOnlyList<Quest> Quests => quests;

    /// <summary>Only quests that the player has.</summary>
    public JsonObject CreateSave() =>
        new(quests.Where(q => q.Task.IsStarted).Select(q => KeyValuePair.Create(q.Id, (JsonNode?)q.CreateSave())));
}
