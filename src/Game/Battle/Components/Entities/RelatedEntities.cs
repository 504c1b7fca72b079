namespace Vendral.Game.Battle.Components;

/// <summary>What is destroyed with the entity: its skills, its timers and all else made for it.</summary>
public struct RelatedEntities
{
    EntityList list;

    public readonly IReadOnlyList<Entity> Entities => list.Entities;

    public void Add(Entity entity) => list.Add(entity);

    public readonly void Remove(Entity entity) => list.Remove(entity);
}

/// <summary>The projectiles that a projectile made. It stays as long as one of them flies.</summary>
public struct RelatedProjectiles
{
    EntityList list;

    public readonly IReadOnlyList<Entity> Entities => list.Entities;

    public void Add(Entity entity) => list.Add(entity);

    public readonly void Remove(Entity entity) => list.Remove(entity);
}

struct EntityList
{
    List<Entity>? entities;

    public readonly IReadOnlyList<Entity> Entities => entities ?? (IReadOnlyList<Entity>)[];

    public void Add(Entity entity)
    {
        entities ??= [];
        if (!entities.Contains(entity))
            entities.Add(entity);
    }

    /// <summary>Takes out those that are gone, too.</summary>
    public readonly void Remove(Entity entity) => entities?.RemoveAll(e => e == entity || !e.Exists);
}
