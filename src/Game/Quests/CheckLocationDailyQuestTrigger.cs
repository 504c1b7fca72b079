using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// Ties a daily quest to a location. Of the locations that have quests, the last one that the player has reached takes
/// the place of those before it.
/// </summary>
public sealed class CheckLocationDailyQuestTrigger(TriggerData data) : QuestsTrigger(data.Id)
{
    readonly LazyInject<GameState> state = new();
    readonly int locationIndex = data.ConvertArrayTo<int>() is [var first, ..]
        ? first
        : throw new FormatException("Its gate names no location.");

    protected override bool TryStartTrigger()
    {
        var next = state.Value.ActivitiesState.Storyline.GetNextLocation();
        return state
            .Value.QuestsState.QuestsInfosByPeriod[QuestPeriodType.Daily]
            .SelectMany(q => q.MainAvailableTriggers)
            .All(t => t.locationIndex > next || t.locationIndex <= locationIndex);
    }

    public override void CreateSave(JsonObject data) => data["sSrt"] = IsStarted;

    public override void LoadSave(JsonNode data) => IsStarted = data.Bool("sSrt");
}
