namespace Vendral.Game.Battle.Components;

/// <summary>On whose behalf a skill, projectile or effect acts.</summary>
public readonly record struct Invoker(Entity Entity)
{
    public bool IsExist() => Entity.Exists;

    public bool Has<T>()
        where T : struct => Entity.Has<T>();

    /// <summary>A copy; all zeros when the invoker or its component is gone.</summary>
    public T Get<T>()
        where T : struct => Entity.Try<T>(out var component) ? component : default;

    public static implicit operator Entity(Invoker invoker) => invoker.Entity;
}

/// <summary>The skill that made this entity.</summary>
public readonly record struct ParentSkill(Entity Skill);

public static class InvokerExtensions
{
    /// <summary>Gives the entity the side of its invoker.</summary>
    public static void ReplaceSquadTag(this Entity entity, Entity invoker)
    {
        if (invoker.Has<PlayerTag>())
            entity.Tag<PlayerTag>();
        else if (invoker.Has<AITag>())
            entity.Tag<AITag>();
    }

    /// <summary>Who stands behind a projectile of a projectile of a skill.</summary>
    public static Entity GetRootInvoker(this Entity invoker)
    {
        while (invoker.Try<ParentSkill>(out var parent) && parent.Skill.Try<Invoker>(out var owner))
            invoker = owner;
        return invoker;
    }
}
