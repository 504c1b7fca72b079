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
abstract class LoopedState(SkeletonViewController view, FSMState state, AnimationType other, bool isMoving)
    : BaseState(view, state, isLoop: true)
{
    public override void MainUpdate()
    {
        View.UpdateDirection();
        base.MainUpdate();
        var entity = View.Entity;
        if (
            IsWalking != isMoving
            && !entity.Has<DeadTag>()
            && !entity.Has<StunnedTag>()
            && !View.CheckCurrentAnimation(other, true)
        )
            View.PlayAnimation(other);
    }
}

sealed class IdleAnimationState(SkeletonViewController view)
    : LoopedState(view, FSMState.Idle, AnimationType.Run, isMoving: false);

sealed class RunAnimationState(SkeletonViewController view)
    : LoopedState(view, FSMState.Run, AnimationType.Idle, isMoving: true);

/// <summary>
/// Cannot be cut short before its moments have come, unless it is told to. Meanwhile the figure does not turn. Who walks
/// on after his blow does not slide along in the pose of it.
/// </summary>
abstract class OneShotState(SkeletonViewController view, FSMState state) : BaseState(view, state)
{
    bool isComplete;
    bool isDone;

    public override bool IsCompleteState => isComplete;

    public override void Start()
    {
        base.Start();
        (isComplete, isDone) = (!IsPlay, false);
    }

    public override void MainUpdate()
    {
        base.MainUpdate();
        isComplete |=
            isDone && IsWalking && !(View.Entity.Try<EventTaskListener>(out var waits) && waits.IsWaitEvent());
    }

    public override void ResetAnimation()
    {
        // its moments will not come any more
        if (!isComplete)
            View.CancelAnimation(AnimationType);
        isComplete = true;
    }

    public override void AnimationEvent() => isDone = true;

    public override void AnimationComplete() => isComplete = true;
}

sealed class AttackAnimationState(SkeletonViewController view) : OneShotState(view, FSMState.Attack);

sealed class SkillAnimationState(SkeletonViewController view) : OneShotState(view, FSMState.Skill);
