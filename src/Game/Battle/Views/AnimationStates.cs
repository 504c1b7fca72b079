using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

sealed class InitState(SkeletonViewController view) : BaseState(view, FSMState.Init)
{
    public override void Start() => View.InitSkeleton();
}

sealed class SetSkinState(SkeletonViewController view) : BaseState(view, FSMState.SetSkin)
{
    public override void Start() => View.SetSkin();
}

/// <summary>Goes on and on, and changes to the other one as the unit starts or stops walking.</summary>
abstract class LoopState(SkeletonViewController view, FSMState state, AnimationType other, bool isMoving)
    : BaseState(view, state, isLoop: true)
{
    /// <summary>Squared, like the speed that it is compared with.</summary>
    const float SpeedThreshold = 0.08f;

    public override void MainUpdate()
    {
        View.UpdateDirection();
        base.MainUpdate();
        var entity = View.Entity;
        if (
            entity.Try<UnitController>(out var unit)
            && unit.Move is { } move
            && move.Velocity.LengthSquared() >= SpeedThreshold != isMoving
            && !entity.Has<DeadTag>()
            && !entity.Has<StunnedTag>()
            && !View.CheckCurrentAnimation(other, true)
        )
            View.PlayAnimation(other, 1, -1, false, false, false);
    }
}

sealed class IdleAnimationState(SkeletonViewController view)
    : LoopState(view, FSMState.Idle, AnimationType.Run, isMoving: false);

sealed class RunAnimationState(SkeletonViewController view)
    : LoopState(view, FSMState.Run, AnimationType.Idle, isMoving: true);

/// <summary>Cannot be cut short, unless it is told to. Meanwhile the figure does not turn.</summary>
abstract class ActionState(SkeletonViewController view, FSMState state) : BaseState(view, state)
{
    bool isComplete;

    public override bool IsCompleteState => isComplete;

    public override void Start()
    {
        base.Start();
        isComplete = !IsPlay;
    }

    public override void ResetAnimation()
    {
        // its moments will not come any more
        if (!isComplete)
            View.CancelAnimation(AnimationType);
        isComplete = true;
    }

    public override void AnimationComplete() => isComplete = true;
}

sealed class AttackAnimationState(SkeletonViewController view) : ActionState(view, FSMState.Attack);

sealed class SkillAnimationState(SkeletonViewController view) : ActionState(view, FSMState.Skill);
