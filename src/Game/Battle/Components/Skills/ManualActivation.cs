using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Where the player cast the skill. It stays until that run is over.</summary>
public struct ManualActivation
{
    public Vector2 PositionToActivate { get; private set; }
    public int Line { get; private set; }

    public void SetPositionToActivate(Vector2 position, int line) => (PositionToActivate, Line) = (position, line);
}

/// <summary>What a skill is for, where screens look for one of a kind.</summary>
public readonly record struct SkillActionTypeComp(SkillAction Action);

public enum SkillAction
{
    None = 0,
    RangeAttack = 1,
    Regeneration = 2,
    SummonAlly = 3,
}

public sealed class ManualActivationComponent : EcsComponent<ManualActivation>;

public sealed class NeedToManualSelectPositionComponent : EcsComponent<NeedToManualSelectPosition>;

public sealed class SkipAnimationComponent : EcsComponent<SkipAnimationTag>;

public sealed class ExecutablePostDeathTagComponent : EcsComponent<ExecutablePostDeathTag>;
