/*
 * Counts kills and earned money towards quest targets. The two abstract triggers only turn an
 * event into a new count; the count itself, its target, battle limit and phases are kept by
 * BattleQuestTrigger and CountQuestTrigger, whose OnEvent calls Count. The sealed classes choose
 * the rules through constructor arguments alone. What is matched in the event arguments has to
 * agree in key, order, number and type with the tuples that the event modules send.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>
/// Enemies felled. Only battles count at the location to which the player had come when he got the task, or beyond.
/// </summary>
public abstract class KillQuestTrigger(
    TriggerData data,
    bool onlyBosses = false,
    bool isLimited = false,
    string controlKey = "kill_control"
) : BattleQuestTrigger(data, isLimited, controlKey)
{
    const string LocationIndexKey = "loc_idx";

    readonly LazyInject<GameState> state = new();
    readonly LazyInject<BattleManager> battleManager = new();
    /// <summary>
    /// Null until TryStartTrigger or LoadSave sets it, and again after ForceReset. While it is null
    /// no kill counts, since a comparison with null is false.
    /// </summary>
    int? locationIndex;

    protected override bool TryStartTrigger()
    {
        // Only an empty value is filled, so a task that starts again keeps its old location
        // instead of moving on with the player.
        locationIndex ??= state.Value.ActivitiesState.Storyline.GetNextLocation();
        return true;
    }

    /// <summary>
    /// With locationIndex 4 and onlyBosses, a kill that tells (isBoss, true) in a battle at
    /// location 4 or 5 adds 1; the same at location 3, or with false, leaves the count as it was.
    /// </summary>
    protected override double Count(double count, EventKey eventKey, object[] args) =>
        eventKey == EventKeys.killEnemy
        && battleManager.OrNull is { IsBattle: true }
        && state.Value.BattleState.BattleInfo?.CurrentLocation >= locationIndex
        && (!onlyBosses || args.Any(a => a is (EventArgsKey key, true) && key == EventArgsKeys.KillEnemy.isBoss))
            ? count + 1
            : count;

    public override void ForceReset()
    {
        base.ForceReset();
        locationIndex = null;
    }

    public override void CreateSave(JsonObject data)
    {
        base.CreateSave(data);
        data[LocationIndexKey] = locationIndex;
    }

    public override void LoadSave(JsonNode data)
    {
        base.LoadSave(data);
        locationIndex = data.Int(LocationIndexKey);
    }
}

/// <summary>
/// Keeps its count under "control" in the save, where the other kill triggers use "kill_control";
/// under a changed name the progress in existing saves would not be found.
/// </summary>
[QuestKind(QuestTriggerType.KillAnyEnemy, "KILL_ANY_ENEMY_DESC")]
public sealed class KillAnyEnemyQuestTrigger(TriggerData data) : KillQuestTrigger(data, controlKey: "control");

[QuestKind(QuestTriggerType.KillAnyEnemyBattleLimit, "KILL_ANY_ENEMY_BATTLE_LIMIT_DESC")]
public sealed class KillAnyEnemyBattleLimitQuestTrigger(TriggerData data) : KillQuestTrigger(data, isLimited: true);

[QuestKind(QuestTriggerType.KillBossEnemy, "KILL_BOSS_DESC")]
public sealed class KillBossEnemyQuestTrigger(TriggerData data) : KillQuestTrigger(data, onlyBosses: true);

[QuestKind(QuestTriggerType.KillBossEnemyBattleLimit, "KILL_BOSS_IN_BATTLE_LIMIT_DESC")]
public sealed class KillBossEnemyBattleLimitQuestTrigger(TriggerData data)
    : KillQuestTrigger(data, onlyBosses: true, isLimited: true);

/// <summary>Money of one kind that battles earn or the mine gives.</summary>
public abstract class TakeCurrencyQuestTrigger(
    TriggerData data,
    CurrencyType currencyType,
    bool isLimited = false,
    bool fromBattles = true,
    bool fromMine = false
) : BattleQuestTrigger(data, isLimited, "take_control")
{
    readonly LazyInject<ICommonConditionManager> conditions = new();

    /// <summary>
    /// For the mine alone, only a definite false from the conditions rules the task out; while
    /// there is no condition manager it passes as reachable.
    /// </summary>
    public override bool IsWithinReach => fromBattles || conditions.OrNull?.IsOpen(Attraction.Mine) != false;

    protected override double Count(double count, EventKey eventKey, object[] args)
    {
        // The event's own key is not looked at: the argument key tells battle from mine. The
        // amount must be a boxed double, as an int would not match. Amounts of 2.5 and 4 of the
        // wanted currency in one call add 6.5.
        foreach (var arg in args)
            if (arg is (EventArgsKey key, CurrencyType type, double amount) && type == currencyType && Counts(key))
                count += amount;
        return count;
    }

    protected override string Format(double value) => AmountUtils.ToPrettyString(value);

    bool Counts(EventArgsKey key) =>
        fromBattles && key == EventArgsKeys.TakeBattleCurrency.currencyValue
        || fromMine && key == EventArgsKeys.TakeCurrencyMine.currencyValue;
}

[QuestKind(QuestTriggerType.TakeSoft, "TAKE_GOLD_DESC")]
public sealed class TakeSoftQuestTrigger(TriggerData data) : TakeCurrencyQuestTrigger(data, CurrencyType.Soft);

[QuestKind(QuestTriggerType.TakeSoftInBattleLimit, "TAKE_GOLD_IN_BATTLE_LIMIT_DESC")]
public sealed class TakeSoftInBattleLimitQuestTrigger(TriggerData data)
    : TakeCurrencyQuestTrigger(data, CurrencyType.Soft, isLimited: true);

[QuestKind(QuestTriggerType.TakeMetal, "TAKE_METAL_DESC")]
public sealed class TakeMetalQuestTrigger(TriggerData data) : TakeCurrencyQuestTrigger(data, CurrencyType.Battle);

[QuestKind(QuestTriggerType.TakeMetalInBattleLimit, "TAKE_METAL_IN_BATTLE_LIMIT_DESC")]
public sealed class TakeMetalInBattleLimitQuestTrigger(TriggerData data)
    : TakeCurrencyQuestTrigger(data, CurrencyType.Battle, isLimited: true);

[QuestKind(QuestTriggerType.TakeSoftInMine, "TAKE_SOFT_IN_MINE")]
public sealed class TakeSoftInMineQuestTrigger(TriggerData data)
    : TakeCurrencyQuestTrigger(data, CurrencyType.Soft, fromBattles: false, fromMine: true);

[QuestKind(QuestTriggerType.TakeSoftAnySource, "TAKE_SOFT_ANY_SOURCE_IN_MINE")]
public sealed class TakeSoftAnySourceQuestTrigger(TriggerData data)
    : TakeCurrencyQuestTrigger(data, CurrencyType.Soft, fromMine: true);
