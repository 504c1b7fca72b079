/*
 * Carries the wishes of skills over to the unit, its movement and its view, in five steps whose
 * order matters. First the tags StartMoveTag and StopMoveTag are chosen, then they are turned into
 * IdleTag or MovingTag, then moving units get speed and goal, and last the place is read back into
 * Position. Thus a unit is sent only once it bears MovingTag. Stunned units are left out of each
 * step, and keep the tags they had.
 */
using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Lets units walk where the first of their skills wants them, and stand when none wants anything. Where the view went
/// is where the unit is.
/// </summary>
sealed class UnitMoveSystem : ISystem
{
    [With(typeof(Skills), typeof(UnitController), typeof(RenderedTag)), Without(typeof(StunnedTag), typeof(DeadTag))]
    readonly Filter skillsFilter = null!;

    [With(typeof(UnitController), typeof(MovingTag), typeof(StopMoveTag))]
    [Without(typeof(IdleTag), typeof(StunnedTag), typeof(DeadTag), typeof(MoveDisabledTag))]
    readonly Filter startIdleFilter = null!;

    [With(typeof(UnitController), typeof(IdleTag), typeof(StartMoveTag))]
    [Without(typeof(MovingTag), typeof(StunnedTag), typeof(DeadTag), typeof(MoveDisabledTag))]
    readonly Filter startMoveFilter = null!;

    [With(typeof(SkillMovePosition), typeof(MovementSpeed), typeof(UnitController), typeof(MovingTag))]
    [Without(typeof(StunnedTag))]
    readonly Filter createMovePositionFilter = null!;

    [With(typeof(UnitController), typeof(Position)), Without(typeof(StunnedTag))]
    readonly Filter updatePositionFilter = null!;

    public void Run()
    {
        foreach (var unit in skillsFilter)
            SelectTargetSkillMove(unit);
        foreach (var unit in startIdleFilter)
            Stop(unit);
        foreach (var unit in startMoveFilter)
        {
            unit.Get<UnitController>().Move?.SetMoveState(true);
            unit.Tag<MovingTag>();
            unit.Remove<IdleTag>();
        }
        foreach (var unit in createMovePositionFilter)
            Send(unit);
        // Movement has the first word on the place, then the node of the view. With neither,
        // Position keeps its old value.
        foreach (var unit in updatePositionFilter.Each<UnitController, Position>())
            if ((unit.One.Move?.Position ?? unit.One.View?.Node.World) is { } place)
                unit.Two = place;
    }

    /// <summary>
    /// The order of the list is the rank of the skills: the first with StartMoveTag decides, and
    /// the rest are not asked.
    /// </summary>
    static void SelectTargetSkillMove(Entity unit)
    {
        foreach (var skill in unit.Get<Skills>())
        {
            if (!skill.Has<StartMoveTag>())
                continue;
            if (skill.Try<SkillMovePosition>(out var goal))
                unit.Set(goal);
            // A unit that walks already needs only the new goal; the tag is for one that has yet
            // to set out.
            if (!unit.Has<MovingTag>())
            {
                unit.Tag<StartMoveTag>();
                unit.Remove<StopMoveTag>();
            }
            return;
        }
        if (!unit.Has<IdleTag>())
        {
            unit.Remove<StartMoveTag>();
            unit.Tag<StopMoveTag>();
        }
    }

    /// <summary>
    /// The tags change even if the unit has no Move, or it would stay in the filter and be stopped
    /// again in every run.
    /// </summary>
    static void Stop(Entity unit)
    {
        if (unit.Get<UnitController>().Move is { } move)
        {
            move.SetSpeed(0);
            move.SetTargetPosition(null);
            move.SetMoveState(false);
        }
        unit.Tag<IdleTag>();
        unit.Remove<MovingTag>();
    }

    /// <summary>
    /// Called in each run while the unit moves, so a changed speed or goal takes effect on the way.
    /// </summary>
    static void Send(Entity unit)
    {
        var goal = unit.Get<SkillMovePosition>();
        var controller = unit.Get<UnitController>();
        controller.Move?.SetSpeed(unit.Get<MovementSpeed>());
        controller.Move?.SetTargetPosition(goal.TargetPosition);
        controller.View?.SetTarget(goal.Target);
    }
}
