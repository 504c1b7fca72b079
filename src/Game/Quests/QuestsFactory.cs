using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Makes quests of the entries of the balance, one for each task.</summary>
static class QuestsFactory
{
    /// <param name="period">Null for quests that everybody has for ever.</param>
    public static IEnumerable<Quest> CreateQuests(QuestData entry, QuestSelection? period, bool withAdditionalReward)
    {
        foreach (var data in entry.AvailableTriggers.Tasks)
        {
            if (data is not { TriggerValue.Length: > 0, Rewards.Count: > 0 } || CreateTask(data) is not { } task)
            {
                DebugUtils.Error(
                    nameof(QuestsFactory),
                    $"The quest {data.Id} is none: it needs a kind, counts and rewards."
                );
                continue;
            }
            yield return new(entry.Id, task, data.Rewards, period)
            {
                WithAdditionalReward = withAdditionalReward,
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

    static ProgressQuestsTrigger? CreateTask(TriggerData data)
    {
        return data.TriggerType switch
        {
            QuestTriggerType.BattleLimit => Events("START_BATTLE_DESC", EventKeys.startBattle),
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
