using Vendral.Game.Battle.Components;

namespace Vendral.Game.Battle.Views;

/// <summary>What a view does as long as its figure is in one state. It plays the animation of that state.</summary>
public abstract class BaseState(SkeletonViewController view, FSMState fsmState, bool isLoop = false)
{
    /// <summary>Squared, like the speed that it is compared with.</summary>
    const float SpeedThreshold = 0.08f;

    /// <summary>Negative: the animation's own.</summary>
    float timeScale = -1;

    public FSMState FsmState => fsmState;
    public AnimationType AnimationType { get; } = fsmState.ConvertToAnimation();
    public bool IsLoop => isLoop;

    /// <summary>The figure may go on to another state.</summary>
    public virtual bool IsCompleteState => true;

    protected SkeletonViewController View => view;

    protected bool IsWalking =>
        view.Entity.Try<UnitController>(out var unit) && unit.Move?.Velocity.LengthSquared() >= SpeedThreshold;

    /// <summary>It plays, until the state is left.</summary>
    protected bool IsPlay { get; private set; }

    public virtual void Start()
    {
        view.UpdateDirection();
        IsPlay = view.TryPlay(AnimationType, isLoop, timeScale);
    }

    public virtual void Stop()
    {
        IsPlay = false;
        timeScale = -1;
    }

    /// <summary>Lets the state be left before its end.</summary>
    public virtual void ResetAnimation() { }

    public void UpdateTimeScale(float scale)
    {
        if (scale >= 0)
            timeScale = scale;
    }

    /// <summary>One frame.</summary>
    public virtual void MainUpdate()
    {
        // who is pushed holds still
        if (IsPlay && !view.Entity.Has<Pushed>())
            view.Skeleton.Update(Loop.Scaled.Delta);
    }

    /// <summary>One of its moments has come.</summary>
    public virtual void AnimationEvent() { }

    /// <summary>An animation of this state has come to its end.</summary>
    public virtual void AnimationComplete() { }

    /// <summary>The view is given back.</summary>
    public virtual void OnDisable() => Stop();
}
