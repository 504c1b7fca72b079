using System.Text.Json.Nodes;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Ends a quest with its period.</summary>
public sealed class TimeQuestTrigger(string id, QuestSelection period) : QuestsTrigger(id)
{
    readonly LazyInject<ITimeManager> time = new();

    /// <summary>The last second, in play time; 0 before the quest begins.</summary>
    public long EndTime { get; private set; }
    public bool IsOver => IsStarted && time.Value.TotalTime > EndTime;

    protected override bool TryStartTrigger()
    {
        EndTime = period.GetEndTime(time.Value.TotalTime);
        return true;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        EndTime = 0;
    }

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        if (eventKey == EventKeys.updateTotalTime)
            foreach (var arg in args)
                if (arg is (EventArgsKey key, long seconds) && key == EventArgsKeys.UpdateTotalTime.value)
                    period.Load(EndTime -= seconds);
        return false;
    }

    public override void CreateSave(JsonObject data) =>
        (data["end_time"], data["is_start"]) = ($"{EndTime}", IsStarted);

    public override void LoadSave(JsonNode data)
    {
        (EndTime, IsStarted) = (data.Long("end_time"), data.Bool("is_start"));
        period.Load(EndTime);
    }
}
