namespace Vendral.Game.Battle.Views;

public interface IObstacleViewController
{
    /// <summary>It is there and can play animations.</summary>
    bool IsAllInit { get; }

    float GetAnimationDuration(AnimationType aniKey);

    AnimationType? GetCurrentAnimationType();

    void InjectActivation(Entity entity, SkeletonViewInfo info, string skinName);

    bool TryAddListenerEventAnimation(Entity listener);

    void Disable();

    void PlayAnimation(
        AnimationType aniKey,
        int repeatCount,
        float timeScale,
        bool subAnimation,
        bool forceAnimation,
        bool ignoreLastLoopTrack
    );

    void ResetAnimationState(bool subAnimation);

    bool TryResetCurrentAnimationState(AnimationType animationType);

    /// <summary>At once, in place of the colour before.</summary>
    void SetColor(Colour color);

    /// <summary>Clear while there is nothing to show.</summary>
    Colour GetColor();

    Rect GetSize();
}

/// <summary>The figure of something that only stands there: it never turns, has one colour and at most a life bar.</summary>
public sealed class ObstacleViewController : SkeletonViewController, IObstacleViewController
{
    bool IsShown => GetCurrentAnimationType() != null;

    public void InjectActivation(Entity entity, SkeletonViewInfo info, string skinName) => Bind(entity, info, skinName);

    public void SetColor(Colour color)
    {
        if (IsShown)
            Skeleton.Tint = color;
    }

    public Colour GetColor() => IsShown ? Skeleton.Tint : default;
}
