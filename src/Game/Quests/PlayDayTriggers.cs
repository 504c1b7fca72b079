using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// Days since the player started the game with this task. A day is one of play time, in which the time away counts, too.
/// </summary>
[QuestKind(QuestTriggerType.LoginIntoGameDay, "LOGIN_INTO_GAME_DAY")]
public class StartGameDayQuestTrigger(TriggerData data) : ProgressQuestsTrigger(data)
{
    const string StartTimeKey = "start_time";

    readonly LazyInject<ITimeManager> time = new();
    readonly List<int> days = data.ConvertArrayTo<int>().Needed();

    /// <summary>0 until the game is started with it; till then the days count from the very first launch.</summary>
    long startTime;

    public override bool IsSuccess => FullDays >= MaxDays;
    public override float GetProgress => MaxDays > 0 ? (float)FullDays / MaxDays : 1;
    public override string GetProgressText => $"{Math.Min(FullDays, MaxDays)}/{MaxDays}";
    protected override string[] DescriptionValues => [$"{MaxDays}"];
    protected long Now => time.Value.TotalTime;
    long FullDays => (Now - startTime) / DateUtils.SecondsInDay;
    int MaxDays => days[Phase];

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        // days that a task from the middle of a game has counted already stay
        if (eventKey == EventKeys.startApp && startTime == 0 && FullDays == 0)
            // the very first launch is in second 0, which would leave it unset
            startTime = Now > 0 ? Now : -1;
        if (eventKey == EventKeys.updateTotalTime)
            foreach (var arg in args)
                if (arg is (EventArgsKey key, long seconds) && key == EventArgsKeys.UpdateTotalTime.value)
                    startTime -= seconds;
        return IsSuccess;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        startTime = Now;
    }

    public override void CreateSave(JsonObject data)
    {
        data[StartTimeKey] = startTime;
        base.CreateSave(data);
    }

    public override void LoadSave(JsonNode data)
    {
        startTime = data.Long(StartTimeKey);
        base.LoadSave(data);
    }

    protected override void EndPhase() => startTime = Now;
}

/// <summary>The same, but the game must not run for more than a day without being started again.</summary>
[QuestKind(QuestTriggerType.LoginIntoGameEveryDay, "LOGIN_INTO_GAME_EVERY_DAY")]
public sealed class StartGameEveryDayQuestTrigger(TriggerData data) : StartGameDayQuestTrigger(data)
{
    const string LastLoginKey = "last_login";

    long lastLogin;

    public override bool IsSuccess => !IsFailed && base.IsSuccess;
    public override bool IsFailed => lastLogin > 0 && Now - lastLogin > DateUtils.SecondsInDay;

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        if (eventKey == EventKeys.startApp || lastLogin == 0)
            lastLogin = Now;
        return base.OnEvent(eventKey, args);
    }

    public override void ForceReset()
    {
        base.ForceReset();
        lastLogin = 0;
    }

    public override void CreateSave(JsonObject data)
    {
        base.CreateSave(data);
        data[LastLoginKey] = lastLogin;
    }

    public override void LoadSave(JsonNode data)
    {
        base.LoadSave(data);
        lastLogin = data.Long(LastLoginKey);
    }
}
