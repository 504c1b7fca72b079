namespace Vendral.Game.Battle.Components;

/// <summary>Makes its entity an effect: several changes of one target that come and go together.</summary>
/// <param name="Tasks">Shared by all effects of one action.</param>
public readonly record struct EffectsContainer(Entity Target, Entity Invoker, Entity Skill, EffectTasksContainer Tasks)
{
    /// <param name="effect">The entity that has this.</param>
    public bool IsCompleted(Entity effect) =>
        Target.IsDead()
        || (effect.Try<Timer>(out var timer) && timer.IsCompleted)
        || (effect.Has<SingleUseEffectTag>() && effect.Has<UsedEffectTag>());
}

/// <summary>Asks for an effect.</summary>
/// <param name="IsSingleUse">It lasts until it is used, whatever the duration.</param>
/// <param name="Duration">Seconds; 0 for no end.</param>
public readonly record struct CreateEffectsContainer(EffectsContainer Effects, bool IsSingleUse, float Duration);
