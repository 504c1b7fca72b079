using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>Every target that the skill ever saw, and those that it has not yet worked on.</summary>
public struct NewTargets : IReset<NewTargets>
{
    List<Entity>? entities;
    List<Entity>? newEntities;

    public readonly bool Any() => newEntities is { Count: > 0 };

    public void SetTargets(IEnumerable<Entity> values)
    {
        entities ??= Array.Empty<Entity>().ToListPool();
        newEntities ??= Array.Empty<Entity>().ToListPool();
        foreach (var entity in values)
        {
            if (entities.Contains(entity))
                continue;
            entities.Add(entity);
            newEntities.Add(entity);
        }
    }

    /// <summary>Hands the new ones to the actions of the skill.</summary>
    public readonly void AttachBuffer(Entity skill)
    {
        skill.Get<NewTargetsBuffer>().Init(newEntities ?? []);
        newEntities?.Clear();
    }

    static void IReset<NewTargets>.Reset(ref NewTargets targets)
    {
        targets.entities.ReleaseListPool();
        targets.newEntities.ReleaseListPool();
    }
}

/// <summary>New targets on which the skill's actions work.</summary>
public struct NewTargetsBuffer : IReset<NewTargetsBuffer>
{
    List<Entity>? entities;

    public readonly IReadOnlyList<Entity> Entities => entities ?? (IReadOnlyList<Entity>)[];

    public void Init(IEnumerable<Entity> entities)
    {
        this.entities.ReleaseListPool();
        this.entities = entities.ToListPool();
    }

    static void IReset<NewTargetsBuffer>.Reset(ref NewTargetsBuffer buffer) => buffer.entities.ReleaseListPool();
}
