/*
 * Keeps the opened properties in order and runs the look actions that the config attaches to them.
 * LoadSaveData has to come first, as it brings the config; UpdateOrderOpens then adds keys and
 * applies their actions to the shared castle. The save holds two lists, the order numbers and the
 * looks of the actions.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Data;

namespace Vendral.Game.Meta.Upgrades;

/// <summary>In which order the player opened the castle's properties, and what their opening does to its look.</summary>
public sealed class OpenActionState(MetaPlayerState castle)
{
    readonly OrderedDictionary<UnitPropertyKey, int> ordererOpensProp = [];
    /// <summary>
    /// Empty until LoadSaveData replaces it.
    /// </summary>
    UnitPropertiesConfig propertiesConfig = new();

    public IReadOnlyList<UnitPropertyKey> GetOrderOpens => ordererOpensProp.Keys;

    /// <summary>What is open already keeps its number, but acts again: the last one decides the look.</summary>
    public void UpdateOrderOpens(IEnumerable<UnitPropertyKey> keys)
    {
        var next = ordererOpensProp.Count;
        // Copied first because the keys may be a lazy sequence over this very dictionary, as
        // MetaUpgradeManager's are, and adding while it is enumerated would fail.
        foreach (var key in keys.ToList())
        {
            ordererOpensProp.TryAdd(key, ++next);
            ExecuteAction(key);
        }
    }

    public void ExecuteAction(UnitPropertyKey key) => ActionsOf(key)?.Execute(castle);

    public JsonObject CreateSaveData() =>
        new()
        {
            [SaveKeys.OpenActions] = new JsonArray([
                .. ordererOpensProp.Select(o => Item(o.Key, SaveKeys.Index, o.Value)),
            ]),
            [SaveKeys.ActionItems] = new JsonArray([
                .. from key in ordererOpensProp.Keys
                let actions = ActionsOf(key)?.CreateSaveData()
                where actions != null
                select Item(key, SaveKeys.Array, actions),
            ]),
        };

    /// <summary>Properties that authors have removed since are left out.</summary>
    public void LoadSaveData(JsonNode? save, UnitPropertiesConfig config)
    {
        propertiesConfig = config;
        // The actions belong to the config and outlive a load, so looks from the former save are
        // cleared before its keys are.
        foreach (var key in ordererOpensProp.Keys)
            ActionsOf(key)?.LoadSave(null);
        ordererOpensProp.Clear();
        var known = config.UnitProperties.Select(p => p.Id).ToHashSet();
        // Sorting by number restores the order of opening; if a key occurs twice, the entry with
        // the lower number stays.
        foreach (var item in (save.Get(SaveKeys.OpenActions) as JsonArray ?? []).OrderBy(i => i.Int(SaveKeys.Index)))
            if (known.Contains(item.Text(SaveKeys.Key)))
                ordererOpensProp.TryAdd(item.Text(SaveKeys.Key), item.Int(SaveKeys.Index));
        // Comes after the order list, because looks are accepted only for keys that it has opened.
        foreach (var item in save.Get(SaveKeys.ActionItems) as JsonArray ?? [])
            if (ordererOpensProp.ContainsKey(item.Text(SaveKeys.Key)))
                ActionsOf(item.Text(SaveKeys.Key))?.LoadSave(item.Get(SaveKeys.Array));
    }

    OpenActionEntityData? ActionsOf(UnitPropertyKey key) => propertiesConfig.GetProperty(key)?.OpenActions;

    static JsonObject Item(UnitPropertyKey key, string name, JsonNode value) =>
        new() { [SaveKeys.Key] = (string?)key, [name] = value };
}
