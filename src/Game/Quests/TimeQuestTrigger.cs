using System.Text.Json.Nodes;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Ends the period of a quest, which began when its task did. Times are seconds that were played.</summary>
public sealed class TimeQuestTrigger(string id, long timeLimit) : QuestsTrigger(id)
{
    readonly LazyInject<ITimeManager> time = new();

    /// <summary>The last second of the period; 0 before it begins.</summary>
    public long EndTime { get; private set; }
    public bool IsOver => IsStarted && time.Value.TotalTime > EndTime;

    protected override bool TryStartTrigger()
    {
        EndTime = time.Value.TotalTime + timeLimit;
        return true;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        EndTime = 0;
    }

    /// <summary>An advertisement gives other quests, but no more time.</summary>
    public override void ResetAds() { }

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        if (eventKey == EventKeys.updateTotalTime)
            foreach (var arg in args)
                if (arg is (EventArgsKey key, long seconds) && key == EventArgsKeys.UpdateTotalTime.value)
                    EndTime -= seconds;
        return false;
    }

    public override void CreateSave(JsonObject data)
    {
        data["end_time"] = $"{EndTime}";
        data["start_time"] = $"{(IsStarted ? EndTime - timeLimit : 0)}";
        data["is_start"] = IsStarted;
    }

    public override void LoadSave(JsonNode data) =>
        (EndTime, IsStarted) = (data.Long("end_time"), data.Bool("is_start"));
}
