using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

// Nothing goes in the middle of a frame: whoever wants an entity gone marks it, and these do the rest at the end.

/// <summary>Marks projectiles and skills whose time has come.</summary>
sealed class DestroyConditionSystem : ISystem
{
    [With(typeof(DestroyCondition), typeof(Skills)), Without(typeof(Destroy))]
    readonly Filter skillsFilter = null!;

    [With(typeof(DestroyCondition), typeof(Invoker), typeof(Skill)), Without(typeof(Destroy))]
    readonly Filter skillFilter = null!;
    readonly World world = null!;

    public void Run()
    {
        foreach (var owner in skillsFilter)
            SkillSteps.Run(owner, owner.Get<Skills>().BaseSkill, world, CheckOwner, owner);
        skillFilter.EachSkill(world, CheckSkill);
    }

    static void CheckOwner(Entity invoker, Entity skill, World world) => Check(invoker, invoker, skill, world);

    static void CheckSkill(Entity invoker, Entity skill, World world) => Check(skill, invoker, skill, world);

    static void Check(Entity carrier, Entity invoker, Entity skill, World world)
    {
        if (carrier.Get<DestroyCondition>().StartProcess(invoker, skill, world))
            carrier.Tag<Destroy>();
    }
}

/// <summary>Marks all that belongs to a marked entity.</summary>
sealed class RelatedEntitiesSystem : ISystem
{
    [With(typeof(RelatedEntities), typeof(Destroy))]
    readonly Filter filter = null!;

    public void Run()
    {
        foreach (var entity in filter)
            Mark(entity.Get<RelatedEntities>().Entities);
    }

    static void Mark(IReadOnlyList<Entity> entities)
    {
        for (var i = 0; i < entities.Count; i++)
        {
            if (!entities[i].Exists)
                continue;
            if (entities[i].Try<RelatedEntities>(out var related))
                Mark(related.Entities);
            entities[i].Tag<Destroy>();
        }
    }
}

sealed class DestroySystem : ISystem
{
    [With(typeof(Destroy))]
    readonly Filter destroyFilter = null!;

    public void Run()
    {
        foreach (var entity in destroyFilter)
            entity.Destroy();
    }
}
