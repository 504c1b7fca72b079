using System.Text.Json.Nodes;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Bonuses;

/// <summary>A condition that is asked until it holds, and then remembers that until the bonus ends.</summary>
public abstract class LastingBonusConditionTask(
    ConditionBonusComponent component,
    string saveKey = PerkSaveKeys.IsComplete
) : ConditionBonusTask(component), ISaveComponent
{
    public bool IsCompleteSave { get; private set; }

    public sealed override bool Check(Entity invoker, Entity skill, World world) =>
        IsCompleteSave = IsCompleteSave || IsMet(invoker);

    public override void Cancel(Entity invoker, Entity skill, World world) => IsCompleteSave = false;

    public JsonObject CreateSaveData() => new() { [saveKey] = IsCompleteSave };

    public void LoadSaveData(JsonNode? node) => IsCompleteSave = node.Bool(saveKey);

    protected abstract bool IsMet(Entity bonus);
}

public sealed class AdsViewConditionBonusTaskComponent : ConditionBonusComponent
{
    public override AdsViewConditionBonusTask Create(OverridesContainer? overrides) => new(this);
}

public sealed class AdsViewConditionBonusTask(ConditionBonusComponent component) : LastingBonusConditionTask(component)
{
    protected override bool IsMet(Entity bonus)
    {
        if (!bonus.Has<AdsEventSuccessOneFrameTag>())
            return false;
        // no wallet changes that would ask for it
        DI.Need<GameState>().MetaState.ForceSave();
        return true;
    }
}

public sealed class PayCurrencyBonusConditionComponent : ConditionBonusComponent
{
    public float Value { get; init; }
    public CurrencyType CurrencyType { get; init; }

    public override PurchaseBonusConditionTask Create(OverridesContainer? overrides) =>
        new(this, new(overrides.GetValue(this, CurrencyType), overrides.GetValue(this, Value)));
}

public sealed class PurchaseBonusConditionTask(ConditionBonusComponent component, Price price)
    : LastingBonusConditionTask(component)
{
    readonly LazyInject<Purchases> purchases = new();

    public Price Price => price;

    /// <summary>Nobody can pay any more for what has ended.</summary>
    public override void Cancel(Entity invoker, Entity skill, World world)
    {
        base.Cancel(invoker, skill, world);
        invoker.Remove<BonusPay>();
    }

    protected override bool IsMet(Entity bonus)
    {
        var isAsked = bonus.Has<TryBonusPayTag>();
        bonus.Remove<TryBonusPayTag>();
        if (isAsked && purchases.Value.TryPay(price, AnalyticsKeys.VornTallis))
        {
            bonus.Remove<BonusPay>();
            return true;
        }
        bonus.Set(new BonusPay(price));
        return false;
    }
}

/// <summary>A property of the castle is open.</summary>
public sealed class UnitPropertyBonusConditionComponent : ConditionBonusComponent
{
    public UnitPropertyKey PropertyKey { get; init; } = new();

    public override UnitPropertyBonusConditionTask Create(OverridesContainer? overrides) =>
        new(this, overrides.GetValue(this, PropertyKey));
}

public sealed class UnitPropertyBonusConditionTask(ConditionBonusComponent component, UnitPropertyKey checkKey)
    : LastingBonusConditionTask(component, PerkSaveKeys.Complete)
{
    readonly LazyInject<MetaUpgradeManager> upgrades = new();

    /// <summary>What is open stays so.</summary>
    public override void Cancel(Entity invoker, Entity skill, World world) { }

    protected override bool IsMet(Entity bonus) => upgrades.Value.IsAvailableUnitPropertyInCategory(checkKey);
}

/// <summary>The player fights in a location, or would in his next battle.</summary>
public sealed class LocationBonusConditionComponent : ConditionBonusComponent
{
    public string LocationId { get; init; } = "";

    public override LocationBonusConditionTask Create(OverridesContainer? overrides) =>
        new(this, overrides.GetValue(this, LocationId));
}

public sealed class LocationBonusConditionTask : ConditionBonusTask
{
    readonly LazyInject<GameState> state = new();
    readonly WantedLocation location;

    public LocationBonusConditionTask(ConditionBonusComponent component, string locationId)
        : base(component) => location = new(this, locationId);

    public string LocationId => location.Id;

    /// <summary>It is being asked, whatever it answers.</summary>
    public bool IsRunning { get; private set; }

    public override bool Check(Entity invoker, Entity skill, World world)
    {
        IsRunning = true;
        var game = state.Value;
        return location.Is(
            (game.BattleState.BattleInfo?.Location ?? game.ActivitiesState.Storyline.CurrentLocation).Data.Id
        );
    }

    public override void Cancel(Entity invoker, Entity skill, World world) => IsRunning = false;
}

/// <summary>Holds for some time from when it is first asked.</summary>
public sealed class TimerBonusConditionComponent : ConditionBonusComponent
{
    /// <summary>Seconds.</summary>
    public float Time { get; init; }
    public int StartPercent { get; init; }

    public override TimerBonusConditionTask Create(OverridesContainer? overrides) =>
        new(this, new((long)overrides.GetValue(this, Time), overrides.GetValue(this, StartPercent)));
}

public sealed class TimerBonusConditionTask(ConditionBonusComponent component, PerkTimer timer)
    : ConditionBonusTask(component),
        ISaveComponent
{
    public long TimeOriginal => timer.Time;
    public long TimeLeft => timer.TimeLeft;
    public float Percent => timer.Percent;

    public override bool Check(Entity invoker, Entity skill, World world)
    {
        timer.Start();
        invoker.Tag<BonusProcessTag>(TimeLeft > 0);
        return TimeLeft > 0;
    }

    public override void Cancel(Entity invoker, Entity skill, World world) => timer.Clear();

    public JsonObject CreateSaveData()
    {
        var save = timer.CreateSaveData();
        save[PerkSaveKeys.IsComplete] = TimeLeft > 0;
        return save;
    }

    public void LoadSaveData(JsonNode? node) => timer.LoadSaveData(node);
}
