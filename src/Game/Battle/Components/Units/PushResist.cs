using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>What is left of the way that a push moves the unit.</summary>
public readonly record struct PushResist(float Percent);

public sealed class PushResistComponent : EcsComponent<PushResist>
{
    public float Percent { get; init; }

    protected override PushResist GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Percent));
}
