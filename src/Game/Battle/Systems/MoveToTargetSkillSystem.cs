using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Finds out for each skill that wants its owner somewhere whether the target is in reach, and else where to walk. All
/// is measured between cells of the ground, so units do not fidget over a hand's breadth.
/// </summary>
sealed class MoveToTargetSkillSystem : ISystem
{
    /// <summary>So much farther than its reach counts as reached.</summary>
    const float DistanceError = 0.5f;

    [With(typeof(TargetMoveData), typeof(InvokerMoveData), typeof(Invoker), typeof(Skill))]
    readonly Filter skillsFilter = null!;

    public void Run()
    {
        var ground = skillsFilter.Count > 0 ? Grid.Current : null;
        foreach (var skill in skillsFilter)
        {
            var invoker = skill.Get<Invoker>().Entity;
            if (!invoker.Has<StunnedTag>() && !invoker.IsDead() && !invoker.Has<MainPlayerCastleTag>())
                Decide(skill, invoker, ground.Needed());
        }
    }

    static void Decide(Entity skill, Entity invoker, Grid ground)
    {
        ref var mover = ref skill.Get<InvokerMoveData>();
        ref var target = ref skill.Get<TargetMoveData>();
        var here = ground.Near(mover.Position);
        var (goal, isInRange) = target.Entity == invoker ? (here, true) : Approach(here, mover, target, ground);
        ref var last = ref skill.Get<LastApproach>();
        // a walker that is on its way is not sent there again
        var isNew = last.Cell != goal.Index || last.Speed != mover.Speed || mover.Velocity == default;
        last = new(goal.Index, mover.Speed);
        if (isInRange)
        {
            skill.Tag<InRangeTag>();
            Walk(skill, false);
            return;
        }
        skill.Remove<InRangeTag>();
        var isThere = here == goal || (target.MovePosition is { } place && here == ground.Near(place));
        var sleeps = invoker.Has<SleepingTag>();
        if (isNew && !sleeps)
            skill.Set(new SkillMovePosition(target.Entity, target.MovePosition ?? goal.Centre));
        Walk(skill, !isThere && !sleeps);
    }

    /// <summary>The cell from which the target is exactly in reach, or where the mover is when it is already.</summary>
    static (Cell Cell, bool IsInRange) Approach(
        Cell here,
        in InvokerMoveData mover,
        in TargetMoveData target,
        Grid ground
    )
    {
        var there = ground.Near(target.TargetPosition).Centre;
        var distance = Vector2.Distance(here.Centre, there);
        if (mover.Range >= distance - DistanceError)
            return (here, true);
        return (ground.Near(here.Centre + (there - here.Centre) * (1 - mover.Range / distance)), false);
    }

    static void Walk(Entity skill, bool isMove)
    {
        if (isMove)
        {
            skill.Remove<StopMoveTag>();
            skill.Tag<StartMoveTag>();
        }
        else
        {
            skill.Remove<StartMoveTag>();
            skill.Tag<StopMoveTag>();
        }
    }

    /// <summary>Where the skill last wanted its owner.</summary>
    readonly record struct LastApproach(int Cell, float Speed) : IReset<LastApproach>
    {
        static void IReset<LastApproach>.Reset(ref LastApproach approach) => approach = new(-1, 0);
    }
}
