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
public sealed class KillQuestTrigger(TriggerData data, string text, bool onlyBosses, bool isLimited, string controlKey)
    : BattleQuestTrigger(data, text, isLimited, controlKey)
{
    const string LocationIndexKey = "loc_idx";

    readonly LazyInject<GameState> state = new();
    readonly LazyInject<BattleManager> battleManager = new();
    int? locationIndex;

    protected override bool TryStartTrigger()
    {
        locationIndex ??= state.Value.ActivitiesState.Storyline.GetNextLocation();
        return true;
    }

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

/// <summary>Money of one kind that battles earn or the mine gives.</summary>
public sealed class TakeCurrencyQuestTrigger(
    TriggerData data,
    string text,
    CurrencyType currencyType,
    bool isLimited,
    bool fromBattles,
    bool fromMine
) : BattleQuestTrigger(data, text, isLimited, "take_control")
{
    readonly LazyInject<ICommonConditionManager> conditions = new();

    public override bool IsWithinReach => fromBattles || conditions.OrNull?.IsOpen(Attraction.Mine) != false;

    protected override double Count(double count, EventKey eventKey, object[] args)
    {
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
