using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Plays an animation of the invoker, and does things at its moments. Without a view it is done at once.</summary>
public sealed class PlayAnimationAction : ActionComponent<PlayAnimationTask>
{
    public AnimationType AniType { get; init; }

    /// <summary>Repeats it for about <see cref="LoopTime"/> seconds, in place of <see cref="RepeatCount"/> times.</summary>
    public bool Loop { get; init; }
    public float LoopTime { get; init; }
    public int RepeatCount { get; init; } = 1;

    /// <summary>-1 for the animation's own speed.</summary>
    public float TimeScale { get; init; } = -1;

    /// <summary>Waits for what the figure is at.</summary>
    public bool SubAnimation { get; init; }

    /// <summary>Cuts short what the figure is at and was to do next.</summary>
    public bool ForceAnimation { get; init; } = true;

    /// <summary>Does not return to what the figure did before.</summary>
    public bool IgnoreLastLoopTrack { get; init; }
    public IReadOnlyList<BaseAnimationEventAction> AnimationEvents { get; init; } = [];

    public override IEnumerable<ActionComponent> Inner => AnimationEvents;

    protected override PlayAnimationTask CreateTask(OverridesContainer? overrides)
    {
        var aniType = overrides.GetValue(this, AniType);
        var subAnimation = overrides.GetValue(this, SubAnimation);
        var events = new AnimationEventActionTask[AnimationEvents.Count];
        for (var i = 0; i < events.Length; i++)
        {
            events[i] = (AnimationEventActionTask)AnimationEvents[i].Create(overrides);
            events[i].SetAnimation(aniType);
        }
        return new(aniType, subAnimation, events)
        {
            LoopTime = overrides.GetValue(this, Loop) ? overrides.GetValue(this, LoopTime) : null,
            RepeatCount = overrides.GetValue(this, RepeatCount),
            TimeScale = overrides.GetValue(this, TimeScale),
            ForceAnimation = overrides.GetValue(this, ForceAnimation),
            IgnoreLastLoopTrack = overrides.GetValue(this, IgnoreLastLoopTrack),
        };
    }
}

public sealed class PlayAnimationTask(AnimationType aniKey, bool subAnimation, AnimationEventActionTask[] events)
    : ActionTask
{
    bool animationStarted;

    public AnimationType AniKey => aniKey;
    public float? LoopTime { get; init; }
    public int RepeatCount { get; init; }
    public float TimeScale { get; init; }
    public bool ForceAnimation { get; init; }
    public bool IgnoreLastLoopTrack { get; init; }

    public override void Reset(Entity invoker, Entity skill, World world)
    {
        animationStarted = false;
        foreach (var wait in events)
            wait.Reset(invoker, skill, world);
    }

    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        if (!animationStarted)
        {
            if (!invoker.Try<UnitController>(out var unit) || unit.Animation is not { } view)
                return true;
            animationStarted = true;
            var count = GetRepeatCount(view);
            view.PlayAnimation(aniKey, count, TimeScale, subAnimation, ForceAnimation, IgnoreLastLoopTrack);
        }
        var isDone = true;
        foreach (var wait in events)
            isDone &= wait.Execute(invoker, skill, world);
        return isDone;
    }

    public override void Cancel(Entity invoker, Entity skill, World world)
    {
        if (animationStarted && invoker.Try<UnitController>(out var unit))
            unit.Animation?.ResetAnimationState(subAnimation);
        foreach (var wait in events)
            wait.Cancel(invoker, skill, world);
        Reset(invoker, skill, world);
    }

    int GetRepeatCount(IUnitViewController view)
    {
        var duration = view.GetAnimationDuration(aniKey);
        var count = LoopTime is { } time && duration > 0 ? (int)MathF.Round(time / duration) : RepeatCount;
        return Math.Max(count, 1);
    }
}

/// <summary>Turns the invoker to the first of the selected targets.</summary>
public sealed class UpdateViewTargetAction : ActionComponent<UpdateViewTargetTask>
{
    protected override UpdateViewTargetTask CreateTask(OverridesContainer? overrides) => new();
}

public sealed class UpdateViewTargetTask : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        foreach (var target in skill.Get<SelectedTargets>())
        {
            if (invoker.Try<UnitController>(out var unit))
                unit.View?.SetTarget(target);
            break;
        }
        return true;
    }
}
