using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>The figure falls and leaves the field, then its unit goes. Who died of age only fades.</summary>
sealed class DeathAnimationState(SkeletonViewController view) : BaseState(view, FSMState.Death)
{
    readonly DeadBehaviour deadBehaviour = new(view);
    readonly LazyInject<MainConfig> config = new();

    /// <summary>Nothing comes after it.</summary>
    public override bool IsCompleteState => false;

    public override void Start()
    {
        var entity = View.Entity;
        if (!entity.Has<LifeTimeDeadTag>())
            base.Start();
        if (!IsPlay)
            AnimationComplete();
        else if (
            !entity.Has<BossTag>()
            && !entity.Has<NotJumpAfterDeathTag>()
            && !entity.Has<ObstacleData>()
            && !entity.Has<CastleTag>()
        )
            deadBehaviour.Jump(View.GetAnimationDuration(AnimationType.Death));
    }

    /// <summary>The ruins of a castle stand for a while.</summary>
    public override void AnimationComplete() =>
        deadBehaviour.Fade(View.Entity.Has<CastleTag>() ? config.Value.BattleBodyCastleLiveTime / 1000f : 0, Destroy);

    public override void OnDisable()
    {
        base.OnDisable();
        deadBehaviour.Disable();
    }

    void Destroy()
    {
        if (View.Entity.Exists)
            View.Entity.Tag<Destroy>();
    }
}

/// <summary>How the body leaves the field.</summary>
sealed class DeadBehaviour(SkeletonViewController view)
{
    const float FadeTime = 0.4f;

    Tween? jump;
    Tween? fade;

    /// <summary>
    /// The fallen fly back towards their own castle, wherever they looked. Ahead they would vanish behind those who
    /// felled them, or behind the castle that they stormed.
    /// </summary>
    bool FliesRight => view.Entity.Has<AITag>();

    /// <summary>Throws it back, so that it hits the ground and leaps once more.</summary>
    /// <param name="duration">Seconds until it lies still.</param>
    public void Jump(float duration)
    {
        var way = new Vector2(FliesRight ? GetJumpRange() : -GetJumpRange(), 0);
        var power = GetJumpPower();
        var time = Math.Min(Rng.Looks.Range(0.5f, 1f), duration);
        // behind the living, among whom it lands
        view.Figure.Order--;
        var (body, from) = (view.RenderRoot, view.RenderRoot.World);
        jump = new Sequence(body)
            .Then(body.Jump(from + way / 2, power, 0.4f * time).Ease(Ease.Linear))
            .Then(body.Jump(from + way, power / 2.5f, 0.6f * time).Ease(Ease.Linear));
    }

    public void Fade(float delay, Action end) => fade = view.Figure.FadeTo(0, FadeTime).Delay(delay).OnEnd(end);

    public void Disable()
    {
        if (jump != null)
            view.Figure.Order++;
        jump?.Stop();
        fade?.Stop();
        jump = fade = null;
    }

    float GetJumpRange() => FliesRight ? Rng.Looks.Range(3f, 4f) : Rng.Looks.Range(1f, 2f);

    float GetJumpPower() => FliesRight ? Rng.Looks.Range(0.3f, 0.5f) : 0.5f;
}
