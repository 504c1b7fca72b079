using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Keeps a tag on an entity as long as one of those who gave it exists.</summary>
public struct ActiveEffectSources
{
    List<(Type Tag, Entity Source)>? sources;

    public void AddEffectSource<T>(Entity source, Entity target)
        where T : struct
    {
        (sources ??= []).Add((typeof(T), source));
        target.Tag<T>();
    }

    /// <summary>One who gave it twice has to be revoked twice.</summary>
    public readonly void RevokeEffectSource<T>(Entity source, Entity target)
        where T : struct
    {
        if (sources == null)
            return;
        sources.Remove((typeof(T), source));
        if (!sources.Exists(static s => s.Tag == typeof(T) && s.Source.Exists))
            target.Remove<T>();
    }
}

/// <summary>No good effect reaches the entity.</summary>
public struct BuffImmunityTag;

/// <summary>No bad effect reaches it.</summary>
public struct DebuffImmunityTag;

/// <summary>Immune for as long as it lives.</summary>
public abstract class ImmunityComponent<T> : EcsComponent<T>
    where T : struct
{
    protected override T GetComponent(Entity entity, OverridesContainer? overrides)
    {
        entity.Get<ActiveEffectSources>().AddEffectSource<T>(entity, entity);
        return default;
    }
}

public sealed class BuffImmunityComponent : ImmunityComponent<BuffImmunityTag>;

public sealed class DebuffImmunityComponent : ImmunityComponent<DebuffImmunityTag>;
