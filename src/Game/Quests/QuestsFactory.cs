using Vendral.Game.Data;

namespace Vendral.Game.Quests;

/// <summary>Makes quests of the entries of the balance, one for each task.</summary>
static class QuestsFactory
{
    /// <param name="period">Null for quests that everybody has for ever.</param>
    /// <param name="skip">Is told the id of each entry or task that is none, and why.</param>
    public static List<QuestsInfo> Create(
        QuestPeriodType type,
        List<QuestData>? entries,
        QuestSelection? period,
        Action<string, string> skip
    )
    {
        return Each(
            entries,
            entry => entry.Id,
            entry => new QuestsInfo(
                type,
                entry,
                Each(entry.AvailableTriggers.Tasks, task => task.Id, task => CreateQuest(type, entry, task, period))
            )
        );

        List<TMade> Each<T, TMade>(List<T>? all, Func<T, string> idOf, Func<T, TMade> make)
        {
            var (made, ids) = (new List<TMade>(), new HashSet<string>());
            foreach (var data in (all ?? []).OfType<T>())
                try
                {
                    // the save knows a quest by its id
                    made.Add(ids.Add(idOf(data)) ? make(data) : throw new FormatException("Its id stands twice."));
                }
                catch (Exception e)
                {
                    skip(idOf(data), e.Message);
                }
            return made;
        }
    }

    static Quest CreateQuest(QuestPeriodType type, QuestData entry, TriggerData data, QuestSelection? period)
    {
        if (data.TriggerValue is not { Length: > 0 })
            throw new FormatException("It has no count.");
        var task =
            QuestKindAttribute.Create(data)
            ?? throw new FormatException($"There is no task of the kind {data.TriggerType}.");
        return new(entry.Id, task, data.GetRewards() ?? [], period)
        {
            WithAdditionalReward = type == QuestPeriodType.Daily,
            MainAvailableTriggers =
            [
                .. entry
                    .AvailableTriggers.Triggers.Where(t =>
                        t.MainTriggerType == MainAvailableTriggerType.CheckLocationDailyQuest
                    )
                    .Select(t => new CheckLocationDailyQuestTrigger(t)),
            ],
        };
    }
}
