/*
 * Keeps a running count for a quest and compares it with the target of the present phase. OnEvent
 * hands the count to the subclass's Count and stores what comes back; success, progress and texts
 * are worked out from it on demand. EventCountQuestTrigger adds 1 for each event of one kind,
 * while BattleQuestTrigger leaves Count to its subclasses and keeps a second count, of ended
 * battles, by which a task may fail. Both counts are state that ForceReset, CreateSave and
 * LoadSave must cover, each passing on to its base.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Counts up to a number.</summary>
/// <param name="controlKey">The name of the count in the save.</param>
public abstract class CountQuestTrigger(TriggerData data, string controlKey = "control") : ProgressQuestsTrigger(data)
{
    double control;

    public override bool IsSuccess => control >= Target;
    /// <summary>
    /// Not capped: 12 of 10 gives 1.2. A target of 0 or less counts as done, which also avoids the
    /// division.
    /// </summary>
    public override float GetProgress => Target > 0 ? (float)(control / Target) : 1;
    public override string GetProgressText
    {
        get
        {
            // Math.Clamp throws when its upper bound lies below the lower, so a negative target is
            // raised to 0 first. A count of 12 of 10 shows as 10/10.
            var target = Math.Max(0, Target);
            return $"{Format(Math.Clamp(control, 0, target))}/{Format(target)}";
        }
    }

    /// <summary>The number of the present phase.</summary>
    protected abstract double Target { get; }
    protected override string[] DescriptionValues => [Format(Target)];

    /// <summary>What is too much counts for the next phase.</summary>
    protected virtual bool CarriesSurplus => true;

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        var before = control;
        control = Count(control, eventKey, args);
        // True only where this event raised the count, so a subclass's Count must give back the
        // old count for events that are not its own.
        return control > before;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        control = 0;
    }

    public override void CreateSave(JsonObject data)
    {
        data[controlKey] = control;
        base.CreateSave(data);
    }

    public override void LoadSave(JsonNode data)
    {
        control = data.Double(controlKey);
        base.LoadSave(data);
    }

    /// <summary>
    /// Target must still be that of the phase that ends. With 12 of 10 the next phase starts at 2,
    /// or at 0 where the surplus is dropped.
    /// </summary>
    protected override void EndPhase() => control = CarriesSurplus ? control - Target : 0;

    /// <summary>The count after an event.</summary>
    protected abstract double Count(double count, EventKey eventKey, object[] args);

    protected virtual string Format(double value) => Number(value);
}

/// <summary>So many events of one kind, whatever they tell.</summary>
public abstract class EventCountQuestTrigger(TriggerData data, EventKey counted, string controlKey = "control")
    : CountQuestTrigger(data, controlKey)
{
    readonly List<int> counts = data.ConvertArrayTo<int>().Needed();

    protected override double Target => counts[Phase];

    /// <summary>Of all phases.</summary>
    protected int Total => counts.Sum();

    protected override double Count(double count, EventKey eventKey, object[] args) =>
        eventKey == counted ? count + 1 : count;
}

[QuestKind(QuestTriggerType.BattleLimit, "START_BATTLE_DESC")]
public sealed class StartBattleCountQuestTrigger(TriggerData data) : EventCountQuestTrigger(data, EventKeys.startBattle)
{
    protected override bool CarriesSurplus => false;
}

[QuestKind(QuestTriggerType.AdsView, "ADS_VIEW_DESC")]
public sealed class AdsViewQuestTrigger(TriggerData data)
    : EventCountQuestTrigger(data, EventKeys.viewAds, "take_control")
{
    readonly LazyInject<ShoppingManager> shopping = new();

    /// <summary>A patron has no advertisements to watch.</summary>
    public override bool IsWithinReach => shopping.OrNull is not { IsHaveSubscription: true };
}

[QuestKind(QuestTriggerType.UpgradeAnyMetaProperty, "UPGRADE_ANY_META_PROP_DESC")]
public sealed class UpgradeAnyMetaPropQuestTrigger(TriggerData data)
    : EventCountQuestTrigger(data, EventKeys.upgradeMetaProperty)
{
    readonly LazyInject<GameState> state = new();

    /// <summary>Enough levels are left for all phases.</summary>
    public override bool IsWithinReach =>
        state.Value.MetaState.PropertiesInfo.Properties.Values.Sum(property => property.LevelsLeft) >= Total;
}

[QuestKind(QuestTriggerType.LabAnyUpgrade, "LAB_ANY_UPGRADE_QUEST")]
public sealed class LabAnyUpgradeQuestTrigger(TriggerData data)
    : EventCountQuestTrigger(data, EventKeys.labUpgradeProperty);

/// <summary>Counts what battles bring, where the task says so within a number of battles.</summary>
/// <param name="isLimited">The phases say in how many battles.</param>
public abstract class BattleQuestTrigger(TriggerData data, bool isLimited, string controlKey)
    : CountQuestTrigger(data, controlKey)
{
    const string ControlBattleKey = "battle_control";

    /// <summary>
    /// Without a limit each phase gets infinitely many battles. No count exceeds that, so IsFailed
    /// stays false without a check of its own.
    /// </summary>
    readonly List<(double Count, double Battles)> phases = isLimited
        ? data.ConvertArrayTo<double, double>().Needed()
        : data.ConvertArrayTo<double>().Needed().ConvertAll(c => (c, double.PositiveInfinity));
    double controlBattle;

    /// <summary>
    /// With a limit of 3, the fourth ended battle makes 4 &gt; 3 and fails the task unless the
    /// target is met. BattlesLeft agrees with this: it starts at 4 and has come down to 0 by then.
    /// </summary>
    public override bool IsFailed => controlBattle > phases[Phase].Battles && !IsSuccess;
    protected override double Target => phases[Phase].Count;
    protected override string[] DescriptionValues =>
        isLimited ? [.. base.DescriptionValues, Number(BattlesLeft)] : base.DescriptionValues;

    /// <summary>With the present one. What is done has no hurry any more and names them all.</summary>
    double BattlesLeft => phases[Phase].Battles + 1 - (IsSuccess ? 0 : controlBattle);

    public override bool OnEvent(EventKey eventKey, object[] args)
    {
        if (eventKey == EventKeys.endBattle)
            controlBattle++;
        return base.OnEvent(eventKey, args);
    }

    public override void ForceReset()
    {
        base.ForceReset();
        controlBattle = 0;
    }

    public override void CreateSave(JsonObject data)
    {
        // Without a limit the number decides nothing, so it stays out of the save.
        if (isLimited)
            data[ControlBattleKey] = controlBattle;
        base.CreateSave(data);
    }

    public override void LoadSave(JsonNode data)
    {
        // Read before the base goes on, so that both counts are in place when the loading reaches
        // ProgressQuestsTrigger.
        controlBattle = data.Double(ControlBattleKey);
        base.LoadSave(data);
    }
}
