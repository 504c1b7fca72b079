using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

// When a projectile strikes, and when it is to go. They ask about the projectile, the invoker, and its own skill.

/// <summary>Its skill does damage, or heals, in this frame.</summary>
public sealed class HitCheckCondition : ConditionComponent<HitCheckTask>
{
    protected override HitCheckTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class HitCheckTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) => skill.Has<CreateChangeHealth>();
}

/// <summary>Its flight is over.</summary>
public sealed class ProjectileHasReachedCondition : ConditionComponent<ProjectileHasReachedTask>
{
    protected override ProjectileHasReachedTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ProjectileHasReachedTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) =>
        skill.Get<Targets>().GetTarget().Exists
        && invoker.Try<ProjectileController>(out var projectile)
        && projectile.Move.Reached;
}

/// <summary>It has come as near to its target as its skill reaches.</summary>
public sealed class ProjectileInRangeCondition : ConditionComponent<ProjectileInRangeTask>
{
    protected override ProjectileInRangeTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class ProjectileInRangeTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) =>
        skill.Get<Targets>().GetTarget() is { Exists: true } target
        && PositionUtils.InRange(invoker.Get<Position>(), target.Get<Position>(), skill.Get<Range>());
}

/// <summary>It made others, and all of them are gone.</summary>
public sealed class RelatedProjectilesDestroyCondition : ConditionComponent<RelatedProjectilesDestroyConditionTask>
{
    protected override RelatedProjectilesDestroyConditionTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class RelatedProjectilesDestroyConditionTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world)
    {
        if (!invoker.Try<RelatedProjectiles>(out var related))
            return false;
        var haveAlive = false;
        for (var i = 0; i < related.Entities.Count; i++)
        {
            if (!related.Entities[i].Exists || related.Entities[i].IsDead())
                continue;
            haveAlive = true;
            DebugUtils.LogMsg(this, $"haveAlive {related.Entities[i]}");
        }
        return !haveAlive;
    }
}

/// <summary>Never: it goes with its battle or its owner.</summary>
public sealed class DontDestroyCondition : ConditionComponent<DontDestroyTask>
{
    protected override DontDestroyTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class DontDestroyTask : ConditionTask
{
    public override bool Check(Entity invoker, Entity skill, World world) => false;
}
