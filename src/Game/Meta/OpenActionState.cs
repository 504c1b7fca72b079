/*
 * Numbers properties when they are first reported open, and saves each key with its number so that
 * loading can rebuild the order.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.Meta;

/// <summary>In which order the player opened the castle's properties.</summary>
public sealed class OpenActionState
{
    const string List = "open_actions";
    const string Index = "index";

    readonly OrderedDictionary<UnitPropertyKey, int> order = [];

    public IReadOnlyList<UnitPropertyKey> GetOrderOpens => order.Keys;

    /// <summary>What is open already keeps its number.</summary>
    public void UpdateOrderOpens(IEnumerable<UnitPropertyKey> keys)
    {
        var next = order.Count;
        // The copy allows a lazy sequence over this same order, since adding during its
        // enumeration would throw. Numbers move on past known keys too: with A and B held, the
        // list A, B, C gives C the number 5.
        foreach (var key in keys.ToList())
            order.TryAdd(key, ++next);
    }

    public JsonObject CreateSaveData() =>
        new()
        {
            [List] = new JsonArray([
                .. order.Select(o => new JsonObject { [SaveKeys.Key] = (string?)o.Key, [Index] = o.Value }),
            ]),
            ["action_items"] = new JsonArray(),
        };

    /// <summary>Properties that authors have removed since are left out.</summary>
    public void LoadSaveData(JsonNode? save, UnitPropertiesConfig config)
    {
        var known = config.UnitProperties.Select(p => p.Id).ToHashSet();
        // Sorted first, because the dictionary lists keys as they were added. Anything but an
        // array counts as an empty list.
        foreach (var item in (save.Get(List) as JsonArray ?? []).OrderBy(i => i.Int(Index)))
            if (known.Contains(item.Text(SaveKeys.Key)))
                order.TryAdd(item.Text(SaveKeys.Key), item.Int(Index));
    }
}
