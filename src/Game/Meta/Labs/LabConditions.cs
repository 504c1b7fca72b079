/*
 * Holds the conditions a lab can wait for: a paid fee, a battle at a location, or an open property
 * of the castle. Each component carries the configured values, and its Create applies the
 * overrides and makes the task. The task is asked through Check, which passes the invoker to IsMet
 * as the lab and keeps a positive answer for the save. IsMet may also change the entity, as the
 * fee does with its tags.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Labs;

/// <summary>A condition that is asked until it holds, and then remembers that it did.</summary>
public abstract class LastingLabConditionTask(string id, string saveKey = PerkSaveKeys.IsComplete)
    : ConditionLabTask(id),
        ISaveComponent
{
    public bool IsCompleteSave { get; private set; }

    /// <summary>
    /// Once the answer is true, IsMet is not called again. The fee relies on this, since its IsMet
    /// takes the payment and would otherwise charge again at the next tap.
    /// </summary>
    public sealed override bool Check(Entity invoker, Entity skill, World world) =>
        IsCompleteSave = IsCompleteSave || IsMet(invoker);

    public virtual JsonObject CreateSaveData() => new() { [saveKey] = IsCompleteSave };

    public virtual void LoadSaveData(JsonNode? node) => IsCompleteSave = node.Bool(saveKey);

    protected abstract bool IsMet(Entity lab);
}

/// <summary>The fee of a level.</summary>
public sealed class PayCurrencyLabConditionComponent : ConditionLabComponent
{
    public float Value { get; init; }
    public CurrencyType CurrencyType { get; init; }

    public override PurchaseLabConditionTask Create(OverridesContainer? overrides) =>
        new(Id, new(overrides.GetValue(this, CurrencyType), overrides.GetValue(this, Value)));
}

public sealed class PurchaseLabConditionTask(string id, Price price) : LastingLabConditionTask(id)
{
    readonly LazyInject<Purchases> purchases = new();

    public Price Price => price;

    protected override bool IsMet(Entity lab)
    {
        var isAsked = lab.Has<TryLabPayTag>();
        // the timer behind it must not take the same tap for its own
        lab.Remove<TryLabPayTag>();
        // One tag alone does not block: with the common places taken but a subscriber's place
        // still open to the player, he can pay.
        var isLocked = lab.Has<LabLockedLearnTag>() && lab.Has<LabLockedLearnSubTag>();
        if (isAsked && !isLocked && purchases.Value.TryPay(price, AnalyticsKeys.VornTallis))
        {
            lab.Remove<LabPay>();
            return true;
        }
        // Set again at each check that ends without payment, so the offer also stays after TryPay
        // has failed.
        lab.Set(new LabPay(price));
        return false;
    }
}

/// <summary>A battle in a location or a later one.</summary>
public sealed class LocationWaveLabConditionComponent : ConditionLabComponent
{
    public string LocationId { get; init; } = "";

    /// <summary>With none it is enough that the battle has begun.</summary>
    public BattleResult BattleResult { get; init; }

    public override LocationWaveLabConditionTask Create(OverridesContainer? overrides) =>
        new(Id, overrides.GetValue(this, LocationId), overrides.GetValue(this, BattleResult));
}

public sealed class LocationWaveLabConditionTask : LastingLabConditionTask
{
    readonly LazyInject<GameState> state = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly WantedLocation location;
    readonly BattleResult battleResult;

    /// <summary>
    /// Written out because WantedLocation needs this, which a field initializer cannot use.
    /// </summary>
    public LocationWaveLabConditionTask(string id, string locationId, BattleResult battleResult)
        : base(id) => (location, this.battleResult) = (new(this, locationId), battleResult);

    /// <summary>
    /// With None a running battle is enough and its result is not looked at. With any other value
    /// the battle's current result has to equal it, whether or not the battle still runs.
    /// </summary>
    protected override bool IsMet(Entity lab) =>
        state.Value.BattleState.BattleInfo is { } battle
        && location.IsReachedAt(battle.Location.Data.Id)
        && (
            battleResult == BattleResult.None
                ? battleManager.OrNull is { IsBattle: true }
                : battle.BattleResult.Value == battleResult
        );
}

/// <summary>A property of the castle is open.</summary>
public sealed class UnitPropertyLabConditionComponent : ConditionLabComponent
{
    public UnitPropertyKey PropertyKey { get; init; } = new();

    public override UnitPropertyLabConditionTask Create(OverridesContainer? overrides) =>
        new(Id, overrides.GetValue(this, PropertyKey));
}

/// <summary>
/// Saves under PerkSaveKeys.Complete instead of the default key. Loading uses the same one, so
/// after a change here the answers already stored would no longer be found.
/// </summary>
public sealed class UnitPropertyLabConditionTask(string id, UnitPropertyKey checkKey)
    : LastingLabConditionTask(id, PerkSaveKeys.Complete)
{
    readonly LazyInject<MetaUpgradeManager> upgrades = new();

    protected override bool IsMet(Entity lab) => upgrades.Value.IsAvailableUnitPropertyInCategory(checkKey);
}
