/*
 * Plays a unit's view, its move controller and its view controller in one object, without any
 * drawing. The constructor hands the puppet to the entity's UnitController; from then on the
 * setters and PlayAnimation merely store what is asked for, and Update acts on it. Update first
 * walks towards the goal, then advances the animation's clock, which completes the waiting event
 * tasks at the strike and marks the entity for destruction after death.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;

namespace Vendral.Game.Tests.Battle;

/// <summary>Stands in for the view of a unit: it walks, strikes and dies on time.</summary>
sealed class Puppet : IUnitController, IUnitMoveController, IUnitViewController
{
    const float StrikeTime = 0.25f;
    const float DeathTime = 0.5f;

    readonly Entity entity;
    /// <summary>
    /// Null means that there is nowhere to go.
    /// </summary>
    Vector2? goal;
    float speed;
    bool canMove;
    AnimationType animation = AnimationType.Idle;
    /// <summary>
    /// Seconds since the current animation was started or reset.
    /// </summary>
    float time;

    public Puppet(Entity entity)
    {
        this.entity = entity;
        Node.World = entity.Get<Position>();
        entity.Get<RenderedTag>();
        entity.Get<UnitController>().Init(entity, this);
    }

    public string Id => "";
    public IUnitMoveController UnitMoveController => this;
    public IUnitViewController UnitViewController => this;
    public Node Node { get; } = new("puppet");
    public float VelocityPercent => 0;
    public Node RenderRoot => Node;
    public bool FacesLeft => entity.Has<AITag>();
    public Vector2 HitPosition => Node.World;
    public Vector2 DamageInfoPosition => Node.World;
    public Vector2 Position => Node.World;
    public Vector2 Velocity { get; private set; }

    /// <summary>Comes behind the battle's pass in a frame.</summary>
    public void Update()
    {
        // The entity may be gone before its puppet is, and nothing below may touch it then.
        if (!entity.Exists)
            return;
        Velocity = default;
        // A puppet already at its goal is left out, since normalizing a zero vector would give
        // NaN.
        if (canMove && goal is { } place && place != Position)
        {
            var way = place - Position;
            // The step is cut to the way that is left: at speed 2 and 0.05 s it is 0.1, but 0.04
            // if only that much remains. The puppet then lands on the goal itself.
            var length = Math.Min(way.Length(), speed * Loop.Scaled.Delta);
            Velocity = Vector2.Normalize(way) * speed;
            Node.World = length < way.Length() ? Position + Vector2.Normalize(way) * length : place;
        }
        var before = time;
        time += Loop.Scaled.Delta;
        // True just in the frame that crosses StrikeTime, so one PlayAnimation gives one strike
        // however long the frames are. The index loop rereads Count, so a callback may change the
        // list.
        if (animation == AnimationType.Attack && before < StrikeTime && time >= StrikeTime)
            for (var i = 0; i < entity.Get<EventTaskListener>().Tasks.Count; i++)
                entity.Get<EventTaskListener>().Tasks[i].EventCompletedCallback(null);
        if (animation == AnimationType.Death && time >= DeathTime)
            entity.Get<Destroy>();
    }

    public void SetTargetPosition(Vector2? position) => goal = position;

    public void SetMoveState(bool canMove) => this.canMove = canMove;

    public void SetSpeed(float speed) => this.speed = speed;

    public void SetDeathState(bool isDead) => canMove = !isDead;

    public void SetTarget(Entity? target) { }

    public float GetAnimationDuration(AnimationType aniKey) => 1;

    public AnimationType? GetCurrentAnimationType() => animation;

    public bool CheckCurrentAnimation(AnimationType aniKey, bool subAnimation) => animation == aniKey;

    /// <summary>
    /// Starts the clock anew even if the same animation is already playing, which is what lets the
    /// next attack strike again.
    /// </summary>
    public void PlayAnimation(
        AnimationType aniKey,
        int repeatCount,
        float timeScale,
        bool subAnimation,
        bool forceAnimation,
        bool ignoreLastLoopTrack
    ) => (animation, time) = (aniKey, 0);

    public void ResetAnimationState(bool subAnimation)
    {
        // Death is not reset, or the clock would miss DeathTime and the unit would stay on the
        // field.
        if (animation != AnimationType.Death)
            (animation, time) = (AnimationType.Idle, 0);
    }

    public void AddColor(Colour color) { }

    public void RemoveColor(Colour color) { }

    public Colour GetColor() => Colour.White;
}
