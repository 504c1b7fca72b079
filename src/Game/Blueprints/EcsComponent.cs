using Vendral.Game.Battle.Components;

namespace Vendral.Game.Blueprints;

/// <summary>Puts something on an entity.</summary>
[Kind(Suffix = "Component")]
public abstract class EcsComponent : Component
{
    public virtual bool CanCopy => false;

    public abstract void Create(Entity entity, OverridesContainer? overrides);

    public abstract void Del(Entity entity);
}

/// <summary>Puts a component on an entity, in place of a present one. Without more it is the bare component, a tag.</summary>
public abstract class EcsComponent<T> : EcsComponent
    where T : struct
{
    public override bool CanCopy => true;

    public override void Create(Entity entity, OverridesContainer? overrides) =>
        entity.Set(GetComponent(entity, overrides));

    public override void Del(Entity entity) => entity.Remove<T>();

    protected virtual T GetComponent(Entity entity, OverridesContainer? overrides) => default;
}

/// <summary>What an upgrade changes on an entity by a number.</summary>
public interface IComponent
{
    string Id { get; }

    /// <summary>Whether the entity has what is to be changed.</summary>
    bool IsOn(Entity entity);

    void Apply(Entity entity, float value);

    void Remove(Entity entity, float value);
}

/// <summary>Puts a stat on an entity and lets upgrades change it where it is.</summary>
public abstract class EcsComponent<T, TData> : EcsComponent<T>, IComponent
    where T : struct, IChangeableByEffect
{
    public virtual bool IsOn(Entity entity) => entity.Has<T>();

    public virtual void Apply(Entity entity, float value)
    {
        if (entity.Has<T>())
            entity.Get<T>().ApplyEffect(CreateEffectData(value));
    }

    public virtual void Remove(Entity entity, float value)
    {
        if (entity.Has<T>())
            entity.Get<T>().RemoveEffect(CreateEffectData(value));
    }

    protected abstract TData CreateEffectData(float value);
}

/// <summary>An upgrade replaces the stat's base.</summary>
public abstract class ExactComponent<T> : EcsComponent<T, ExactData>
    where T : struct, IChangeableByEffect
{
    protected override ExactData CreateEffectData(float value) => new(value);
}
