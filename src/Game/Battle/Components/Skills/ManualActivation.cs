using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Where the player cast the skill. It stays until that run is over.</summary>
public struct ManualActivation
{
    public Vector2 PositionToActivate { get; private set; }
    public int Line { get; private set; }

    public void SetPositionToActivate(Vector2 position, int line) => (PositionToActivate, Line) = (position, line);
}

public sealed class ManualActivationComponent : EcsComponent<ManualActivation>;

public sealed class NeedToManualSelectPositionComponent : EcsComponent<NeedToManualSelectPosition>;

public sealed class SkipAnimationComponent : EcsComponent<SkipAnimationTag>;
