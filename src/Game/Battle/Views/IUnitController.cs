namespace Vendral.Game.Battle.Views;

public enum AnimationType
{
    None = 0,
    Idle = 1,
    Run = 2,
    Attack = 3,
    Death = 4,
    Skill = 5,
}

// What the battle needs of a unit's view. The same views run without a window, undrawn.

public interface IUnitController
{
    string Id { get; }
    IUnitMoveController? UnitMoveController { get; }
    IUnitViewController? UnitViewController { get; }

    /// <summary>The object itself; it is where the unit is.</summary>
    Node Node { get; }

    /// <summary>Where blows land.</summary>
    Vector2 HitPosition { get; }

    /// <summary>Where numbers begin to rise: above its bars, since a face tells more.</summary>
    Vector2 DamageInfoPosition { get; }

    /// <summary>Whom the unit turns to while it stands.</summary>
    void SetTarget(Entity? target);
}

public interface IUnitMoveController
{
    Vector2 Position { get; }

    /// <summary>Exactly 0 while it stands.</summary>
    Vector2 Velocity { get; }

    /// <summary>How fast it walks, as a share of what it could.</summary>
    float VelocityPercent { get; }

    /// <summary>Null: where it stands.</summary>
    void SetTargetPosition(Vector2? position);

    void SetMoveState(bool canMove);

    void SetSpeed(float speed);

    /// <summary>The dead stand still and are in nobody's way.</summary>
    void SetDeathState(bool isDead);
}

public interface IUnitViewController
{
    /// <summary>What effects hang on.</summary>
    Node RenderRoot { get; }

    bool FacesLeft { get; }

    /// <summary>Seconds.</summary>
    float GetAnimationDuration(AnimationType aniKey);

    /// <summary>Null while there is nothing to show.</summary>
    AnimationType? GetCurrentAnimationType();

    /// <param name="subAnimation">Whether it waits to be played, in place of whether it plays.</param>
    bool CheckCurrentAnimation(AnimationType aniKey, bool subAnimation);

    /// <param name="timeScale">-1 for the animation's own.</param>
    void PlayAnimation(
        AnimationType aniKey,
        int repeatCount = 1,
        float timeScale = -1,
        bool subAnimation = false,
        bool forceAnimation = false,
        bool ignoreLastLoopTrack = false
    );

    void ResetAnimationState(bool subAnimation);

    /// <summary>The newest of several colours is seen.</summary>
    void AddColor(Colour color);

    void RemoveColor(Colour color);

    Colour GetColor();
}
