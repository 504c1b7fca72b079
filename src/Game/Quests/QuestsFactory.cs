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
        var task = CreateTask(data) ?? throw new FormatException($"There is no task of the kind {data.TriggerType}.");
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

    static ProgressQuestsTrigger? CreateTask(TriggerData data)
    {
        return data.TriggerType switch
        {
            QuestTriggerType.BattleLimit => new EventCountQuestTrigger(
                data,
                "START_BATTLE_DESC",
                EventKeys.startBattle,
                "control"
            )
            {
                CarriesSurplus = false,
            },
            QuestTriggerType.AdsView => Events("ADS_VIEW_DESC", EventKeys.viewAds, "take_control"),
            QuestTriggerType.LabAnyUpgrade => Events("LAB_ANY_UPGRADE_QUEST", EventKeys.labUpgradeProperty),
            QuestTriggerType.UpgradeAnyMetaProperty => Events(
                "UPGRADE_ANY_META_PROP_DESC",
                EventKeys.upgradeMetaProperty
            ),
            QuestTriggerType.KillAnyEnemy => Kills("KILL_ANY_ENEMY_DESC", controlKey: "control"),
            QuestTriggerType.KillAnyEnemyBattleLimit => Kills("KILL_ANY_ENEMY_BATTLE_LIMIT_DESC", isLimited: true),
            QuestTriggerType.KillBossEnemy => Kills("KILL_BOSS_DESC", onlyBosses: true),
            QuestTriggerType.KillBossEnemyBattleLimit => Kills("KILL_BOSS_IN_BATTLE_LIMIT_DESC", true, true),
            QuestTriggerType.TakeSoft => Money("TAKE_GOLD_DESC"),
            QuestTriggerType.TakeSoftInBattleLimit => Money("TAKE_GOLD_IN_BATTLE_LIMIT_DESC", isLimited: true),
            QuestTriggerType.TakeMetal => Money("TAKE_METAL_DESC", CurrencyType.Battle),
            QuestTriggerType.TakeMetalInBattleLimit => Money(
                "TAKE_METAL_IN_BATTLE_LIMIT_DESC",
                CurrencyType.Battle,
                isLimited: true
            ),
            QuestTriggerType.TakeSoftInMine => Money("TAKE_SOFT_IN_MINE", fromBattles: false, fromMine: true),
            QuestTriggerType.TakeSoftAnySource => Money("TAKE_SOFT_ANY_SOURCE_IN_MINE", fromMine: true),
            QuestTriggerType.UpgradeMetaPropToLevel => new UpgradeMetaPropToLevelQuestTrigger(data),
            QuestTriggerType.UpgradeMetaPropInCategory => new UpgradeMetaPropInCategoryQuestTrigger(data),
            QuestTriggerType.UpgradeAnyHeroToLevel => new UpgradeAnyHeroToLevelQuestTrigger(data),
            QuestTriggerType.OpenMetaGroupProperty => new OpenMetaGroupPropertyQuestTrigger(data),
            QuestTriggerType.LoginIntoGameDay => new StartGameDayQuestTrigger(data),
            QuestTriggerType.LoginIntoGameEveryDay => new StartGameEveryDayQuestTrigger(data),
            _ => null,
        };

        EventCountQuestTrigger Events(string text, EventKey counted, string controlKey = "control") =>
            new(data, text, counted, controlKey);

        KillQuestTrigger Kills(
            string text,
            bool onlyBosses = false,
            bool isLimited = false,
            string controlKey = "kill_control"
        ) => new(data, text, onlyBosses, isLimited, controlKey);

        TakeCurrencyQuestTrigger Money(
            string text,
            CurrencyType type = CurrencyType.Soft,
            bool isLimited = false,
            bool fromBattles = true,
            bool fromMine = false
        ) => new(data, text, type, isLimited, fromBattles, fromMine);
    }
}
