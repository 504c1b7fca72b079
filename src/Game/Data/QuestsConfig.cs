using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>All quests by how often they come back.</summary>
public sealed class QuestsConfig : Config<QuestsConfig>
{
    public QuestsParameters? QuestsParameters { get; set; }
    public List<QuestData>? DailyQuests { get; set; }
    public List<QuestData>? WeeklyQuests { get; set; }
    public List<QuestData>? MonthlyQuests { get; set; }
    public List<QuestData>? AchievementsQuests { get; set; }

    public List<QuestData>? Of(QuestPeriodType period) =>
        period switch
        {
            QuestPeriodType.Daily => DailyQuests,
            QuestPeriodType.Weekly => WeeklyQuests,
            QuestPeriodType.Monthly => MonthlyQuests,
            _ => AchievementsQuests,
        };
}

public sealed class QuestsParameters
{
    /// <summary>How many quests of a period the player gets at once.</summary>
    public double TakeCountDaily { get; set; }
    public double TakeCountWeekly { get; set; }
    public double TakeCountMonthly { get; set; }

    /// <summary>New quests are others than the player has just had, as far as there are any.</summary>
    public bool DrawsOthers { get; set; }

    /// <summary>Seconds until an advertisement may renew a period's quests again.</summary>
    public long AdsTimeReset { get; set; }

    /// <summary>The location from which there are quests.</summary>
    public int ConditionOpenLocation { get; set; }

    /// <summary>Waves of the storyline that have to be won before, too. Only achievements do not wait for them.</summary>
    public int ConditionOpenWins { get; set; }

    /// <summary>Comes with every reward of a daily quest.</summary>
    [JsonPropertyName("daily_additional_reward")]
    public BaseReward? dailyAdditionalReward { get; set; }
}

/// <summary>Quests, one for each task, that are there when their triggers say so.</summary>
public sealed class QuestData
{
    public string Id { get; set; } = "";
    public AvailableTrigger AvailableTriggers { get; set; } = new();
}

public sealed class AvailableTrigger
{
    public List<TriggerData> Triggers { get; set; } = [];
    public List<TriggerData> Tasks { get; set; } = [];
}

/// <summary>What must happen, and what it earns in each phase.</summary>
[JsonConverter(typeof(TriggerDataConverter))]
public sealed class TriggerData
{
    List<BaseReward?>? customReward;

    public string Id { get; private set; } = "";
    public QuestTriggerType TriggerType { get; private set; }
    public MainAvailableTriggerType MainTriggerType { get; private set; }

    /// <summary>An entry for each phase: a number or text, or an array of them.</summary>
    public object?[]? TriggerValue { get; private set; }
    public List<BaseReward?>? Rewards { get; private set; }

    public List<BaseReward?>? GetRewards() => customReward ?? Rewards;

    /// <summary>One phase with these values.</summary>
    public void Init(string id, QuestTriggerType triggerType, double[] triggerValue, List<BaseReward?> rewards)
    {
        Id = id;
        TriggerType = triggerType;
        TriggerValue = [triggerValue];
        customReward = rewards;
    }

    public void Init(
        string id,
        MainAvailableTriggerType mainTriggerType,
        QuestTriggerType triggerType,
        object?[]? triggerValue,
        List<BaseReward?>? baseRewards
    )
    {
        Id = id;
        MainTriggerType = mainTriggerType;
        TriggerType = triggerType;
        TriggerValue = triggerValue;
        Rewards = baseRewards;
    }
}

public enum QuestPeriodType
{
    Daily = 0,
    Weekly = 1,
    Monthly = 2,
    OneTime = 3,
}

public enum MainAvailableTriggerType
{
    None = 0,
    CheckLocationDailyQuest = 1,
}

public enum QuestTriggerType
{
    None = 0,
    BattleLimit = 1,
    KillAnyEnemy = 2,
    KillAnyEnemyBattleLimit = 3,
    TakeSoftInBattleLimit = 4,
    TakeMetalInBattleLimit = 5,
    TakeSoftInMine = 6,
    TakeSoftAnySource = 7,
    AdsView = 8,
    UpgradeAnyMetaProperty = 9,
    UpgradeMetaPropToLevel = 10,
    KillBossEnemyBattleLimit = 11,
    LoginIntoGameDay = 12,
    LoginIntoGameEveryDay = 13,
    OpenMetaGroupProperty = 14,
    UpgradeMetaPropInCategory = 15,
    LabAnyUpgrade = 16,
    UpgradeAnyHeroToLevel = 17,
    KillBossEnemy = 18,
    TakeMetal = 19,
    TakeSoft = 20,

    // only in descriptions built in code

    TimeLimit = 21,
    OneTime = 22,
}

public static class QuestPeriodExtension
{
    public const string DailyKey = "9_Quests/QUEST_DAILY_PERIOD";
    public const string WeeklyKey = "9_Quests/QUEST_WEEK_PERIOD";
    public const string MonthlyKey = "9_Quests/QUEST_MONTHLY_PERIOD";
    public const string OneTimeKey = "9_Quests/QUEST_ONETIME_PERIOD";

    public static string GetLocalizeKey(this QuestPeriodType period) =>
        period switch
        {
            QuestPeriodType.Daily => DailyKey,
            QuestPeriodType.Weekly => WeeklyKey,
            QuestPeriodType.Monthly => MonthlyKey,
            QuestPeriodType.OneTime => OneTimeKey,
            _ => "",
        };
}

sealed class TriggerDataConverter : JsonConverter<TriggerData>
{
    public override TriggerData Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        Stored file;
        try
        {
            file = JsonSerializer.Deserialize<Stored>(ref reader, options)!;
        }
        catch (JsonException e)
        {
            // a new one gets the place in the file, as that of a reward does
            throw new JsonException(e.Message);
        }
        var trigger = new TriggerData();
        trigger.Init(file.Id, file.MainTriggerType, file.QuestType, file.Count?.Select(Plain).ToArray(), file.Rewards);
        return trigger;
    }

    public override void Write(Utf8JsonWriter writer, TriggerData value, JsonSerializerOptions options) =>
        throw new NotSupportedException("Quests are only read.");

    static object? Plain(JsonElement value) =>
        value.ValueKind switch
        {
            JsonValueKind.Array => value.EnumerateArray().Select(Plain).ToArray(),
            JsonValueKind.Number => value.TryGetInt64(out var whole) ? whole : value.GetDouble(),
            JsonValueKind.String => value.GetString(),
            JsonValueKind.True or JsonValueKind.False => value.GetBoolean(),
            _ => null,
        };

    sealed class Stored
    {
        public required string Id { get; set; }
        public QuestTriggerType QuestType { get; set; }
        public MainAvailableTriggerType MainTriggerType { get; set; }
        public JsonElement[]? Count { get; set; }
        public List<BaseReward?>? Rewards { get; set; }
    }
}
