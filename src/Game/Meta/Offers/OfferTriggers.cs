/*
 * Turns the trigger data of an offer into objects that say whether an event makes them fire. The
 * factory picks one by type: some compare the event with one awaited, others count in a state that
 * the factory hands to the save on creation. The steps of a linear trigger come from the same
 * factory, so those that count have states of their own. Asking a counting trigger changes its
 * state, so an event must be put to it only once.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Features.Offers;

namespace Vendral.Game.Meta.Offers;

public enum OfferTriggerType
{
    BuyPackOfStats = 12,
    LocationPassed = 13,
    WavePassed = 14,
    PropertyLevelUp = 15,
    SlotLevelUp = 16,
    ChestOpen = 17,
    BattleStart = 18,
    Linear = 19,
    BattleCount = 20,
}

/// <summary>Reads the game's triggers, and only those. Each that counts is joined to the save.</summary>
public sealed class OfferTriggerFactory(OffersState offersState) : IOfferTriggerFactory
{
    public int Priority => 1;

    public OfferTrigger? Create(string triggerData)
    {
        var trigger = Read(Json.Parse(triggerData));
        if (trigger is ISaveableTrigger saveable)
            offersState.InitTriggerSaveData(saveable.InitSaveState());
        return trigger;
    }

    OfferTrigger? Read(JsonObject json)
    {
        var type = json.Kind<OfferTriggerType>("type");
        var (location, count, saveId) = (json.Int("location_index"), json.Int("count"), json.Text("save_id"));
        // Null for a type not listed here, and for a linear trigger without an array of steps. A
        // step that reads as null is dropped, so of three steps with one unknown the other two are
        // enough to fire.
        return type switch
        {
            OfferTriggerType.BuyPackOfStats => On(new BuyPackOfStatsTriggerEvent(json.Text("group_id"))),
            OfferTriggerType.LocationPassed => On(new LocationPassedTriggerEvent(location)),
            OfferTriggerType.WavePassed => On(new WavePassedTriggerEvent(location, json.Int("wave_index"))),
            OfferTriggerType.PropertyLevelUp => On(
                new PropertyLevelUpTriggerEvent(
                    UnitPropertyKey.Parse(json.Text("property_id")),
                    json.Int("property_level")
                )
            ),
            OfferTriggerType.SlotLevelUp => On(
                new SlotLevelUpTriggerEvent(json.Int("slot_index"), json.Int("slot_level"))
            ),
            OfferTriggerType.BattleCount => On(new BattleCountTriggerEvent(count)),
            OfferTriggerType.ChestOpen => new CounterOfferTrigger<ChestOpenTriggerEvent>(type, saveId, count),
            OfferTriggerType.BattleStart => new CounterOfferTrigger<BattleStartTriggerEvent>(type, saveId, count),
            OfferTriggerType.Linear when json.Get("inner") is JsonArray => new LinearOfferTrigger(
                saveId,
                [.. json.Elements("inner").Select(step => Create(step.ToJsonString())).OfType<OfferTrigger>()]
            ),
            _ => null,
        };

        ExactOfferTrigger On(OfferTriggerEvent awaited) => new(type, awaited);
    }
}

/// <summary>Waits for one event with just these values: a level that is leapt over does not count.</summary>
public sealed class ExactOfferTrigger(OfferTriggerType type, OfferTriggerEvent awaited) : OfferTrigger((int)type)
{
    /// <summary>
    /// Records compare by runtime type and then by value, so equal numbers in another kind of event
    /// do not match.
    /// </summary>
    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) => awaited == triggerEvent;
}

public interface ISaveableTrigger
{
    BaseSubState InitSaveState();
}

/// <summary>Fires once in a player's life: when so many events of a kind have come.</summary>
public sealed class CounterOfferTrigger<T>(OfferTriggerType type, string saveId, int count)
    : OfferTrigger((int)type),
        ISaveableTrigger
    where T : OfferTriggerEvent
{
    readonly CounterTriggerState state = new(saveId);

    public BaseSubState InitSaveState() => state;

    /// <summary>
    /// Only an event of the right kind reaches the increment. With a count of 3 the third event
    /// fires, and the fourth makes 4, which no longer equals it; a count of 0 is already passed by
    /// the first.
    /// </summary>
    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent) =>
        triggerEvent is T && ++state.Counter == count;
}

/// <summary>Fires once, when its steps have fired one after another. One event may take several steps.</summary>
public sealed class LinearOfferTrigger(string saveId, IReadOnlyList<OfferTrigger> innerTriggers)
    : OfferTrigger((int)OfferTriggerType.Linear),
        ISaveableTrigger
{
    readonly CounterTriggerState state = new(saveId);

    public BaseSubState InitSaveState() => state;

    public override bool TriggersOnEvent(OfferTriggerEvent? triggerEvent)
    {
        // The counter is the index of the waiting step, and later steps do not see the event
        // before their turn. Two equal exact steps in a row are both taken by one event. Past the
        // last step, or with none, the lookup gives null and the loop ends.
        while (innerTriggers.ElementAtOrDefault(state.Counter)?.TriggersOnEvent(triggerEvent) == true)
            if (++state.Counter == innerTriggers.Count)
                return true;
        return false;
    }
}
