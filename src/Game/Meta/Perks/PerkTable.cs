using System.Text.Json.Nodes;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Meta.Perks;

/// <summary>One lab or bonus of the player.</summary>
public interface IPerk
{
    string Id { get; }

    void SetupEntity(Entity entity);

    JsonObject CreateSaveData();
}

/// <summary>All of one kind, in the authors' order: their list in the save, and their entities.</summary>
public sealed class PerkTable<T>
    where T : class, IPerk
{
    readonly OrderedDictionary<string, T> props = [];
    readonly List<Entity> entities = [];
    JsonArray? saved;

    public IReadOnlyList<Entity> Entities => entities;

    /// <summary>Comes before <see cref="Add"/>.</summary>
    public void LoadSaveData(JsonNode? save) => saved = save as JsonArray;

    /// <param name="create">Is given what was saved of it.</param>
    public T Add(string id, Func<JsonNode?, T> create) =>
        props[id] = create(saved?.LastOrDefault(item => item.Text(SaveKeys.Key) == id).Get(SaveKeys.Array));

    public T? Get(string id) => props.GetValueOrDefault(id);

    /// <summary>In place of those that it made before.</summary>
    public void CreateEntities(World world)
    {
        foreach (var entity in entities.Where(entity => entity.Exists))
            entity.Tag<Destroy>();
        entities.Clear();
        foreach (var perk in props.Values)
        {
            entities.Add(world.CreateEntity(EntityType.Const));
            perk.SetupEntity(entities[^1]);
        }
    }

    /// <summary>With what was saved of those that the present content lacks.</summary>
    /// <param name="writeKey">How the save has its id.</param>
    public JsonArray CreateSaveData(Func<T, JsonNode> writeKey) =>
        [
            .. props.Values.Select(perk => new JsonObject
            {
                [SaveKeys.Key] = writeKey(perk),
                [SaveKeys.Array] = perk.CreateSaveData(),
            }),
            .. (saved ?? [])
                .Where(item => !props.ContainsKey(item.Text(SaveKeys.Key)))
                .Select(item => item?.DeepClone()),
        ];
}
