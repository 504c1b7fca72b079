using System.Text.Json.Nodes;

namespace Vendral.Game.State;

/// <summary>Which offers the player has seen, what they save him, and how far the triggers of others have come.</summary>
public sealed class OffersState : BaseState
{
    const string Viewed = "viewed_offers";
    const string Prices = "old_prices";
    const string Triggers = "triggers";
    const string Id = "trigger_id";
    const string Value = "trigger_value";

    readonly List<string> offersViewed = [];
    readonly OrderedDictionary<string, JsonNode?> loaded = [];
    readonly OrderedDictionary<string, BaseSubState> triggers = [];

    public override string Key => "offers_state";
    public IReadOnlyList<string> OffersViewed => offersViewed;

    /// <summary>
    /// What the goods of each running offer cost one by one when it began, in dollars. It stays, whatever the player owns
    /// by now.
    /// </summary>
    public Dictionary<string, double> OldPrices { get; } = [];

    public void SetOfferViewed(string offerId)
    {
        if (!offersViewed.Contains(offerId))
            offersViewed.Add(offerId);
    }

    public void RemoveOfferFromViewed(string offerId) => offersViewed.Remove(offerId);

    /// <summary>From now on the trigger is saved. One that was saved before reads its record.</summary>
    public void InitTriggerSaveData(BaseSubState subState)
    {
        triggers[subState.Key] = subState;
        if (loaded.TryGetValue(subState.Key, out var value))
            ReadSubState(value ?? new JsonObject(), subState);
    }

    public override void ReadSaveData(JsonNode data)
    {
        offersViewed.Clear();
        offersViewed.AddRange((data.Get(Viewed) as JsonArray ?? []).Select(o => o.Scalar() ?? ""));
        loaded.Clear();
        OldPrices.Clear();
        foreach (var (id, price) in data.Get(Prices) as JsonObject ?? [])
            OldPrices[id] = price.AsDouble() ?? 0;
        foreach (var trigger in data.Get(Triggers) as JsonArray ?? [])
            loaded.TryAdd(trigger.Text(Id), trigger.Get(Value)?.DeepClone());
    }

    /// <summary>Triggers register late; until then their records are written back as they were.</summary>
    public override void CreateSaveData(JsonObject data)
    {
        data[Viewed] = new JsonArray([.. offersViewed.Select(o => JsonValue.Create(o))]);
        data[Prices] = new JsonObject(OldPrices.Select(o => KeyValuePair.Create(o.Key, (JsonNode?)o.Value)));
        var values = new JsonArray();
        foreach (var (id, value) in loaded)
            if (!triggers.ContainsKey(id))
                values.Add(new JsonObject { [Id] = id, [Value] = value?.DeepClone() });
        foreach (var (id, trigger) in triggers)
        {
            var value = new JsonObject();
            SaveSubState(value, trigger);
            values.Add(new JsonObject { [Id] = id, [Value] = value });
        }
        data[Triggers] = values;
    }
}

/// <summary>How often something happened that an offer waits for.</summary>
public sealed class CounterTriggerState(string saveKey) : BaseSubState
{
    const string Count = "counter";

    public override string Key => saveKey;
    public int Counter { get; set; }

    public override void ReadSaveData(JsonNode data) => Counter = data.Int(Count);

    public override void CreateSaveData(JsonObject data) => data[Count] = Counter;
}
