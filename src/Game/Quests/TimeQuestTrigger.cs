/*
 * Runs a quest for as long as the period that a QuestSelection gives it. Starting asks the period
 * for its bounds, updateTotalTime events move the end, and saves carry both bounds. After an event
 * or a load has changed them, startTime and EndTime are handed back through period.Span.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Ends a quest with its period.</summary>
public sealed class TimeQuestTrigger(string id, QuestSelection period) : QuestsTrigger(id)
{
    public const string EndKey = "end_time";

    readonly LazyInject<ITimeManager> time = new();
    long startTime;

    /// <summary>The last second, in play time; 0 before the quest begins.</summary>
    public long EndTime { get; private set; }
    /// <summary>
    /// The end itself still belongs to the quest: with an EndTime of 100 it is over from 101 on.
    /// </summary>
    public bool IsOver => IsStarted && time.Value.TotalTime > EndTime;

    protected override bool TryStartTrigger()
    {
        (startTime, EndTime) = period.Open(time.Value.TotalTime);
        return true;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        (startTime, EndTime) = (0, 0);
    }

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        // A pair of 60 seconds moves an end of 1000 to 940, and Span gets the moved end.
        if (eventKey == EventKeys.updateTotalTime)
            foreach (var arg in args)
                if (arg is (EventArgsKey key, long seconds) && key == EventArgsKeys.UpdateTotalTime.value)
                    period.Span = (startTime, EndTime -= seconds);
        return false;
    }

    public override void CreateSave(JsonObject data) =>
        (data[EndKey], data["start_time"], data["is_start"]) = ($"{EndTime}", $"{startTime}", IsStarted);

    public override void LoadSave(JsonNode data)
    {
        (EndTime, startTime, IsStarted) = (data.Long(EndKey), data.Long("start_time"), data.Bool("is_start"));
        EndTime = period.Within(EndTime, time.Value.TotalTime);
        // Span comes last, so that it gets the end that Within answers rather than the saved one.
        period.Span = (startTime, EndTime);
    }
}
