using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Tints the target.</summary>
public sealed class SetColorEffectComponent : EffectComponent<SetColorEffectTask>
{
    public Colour Color { get; init; }

    protected override SetColorEffectTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Color));
}

public sealed class SetColorEffectTask(Colour color) : EffectTask
{
    public override bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Try<UnitController>(out var unit))
            unit.Animation?.AddColor(color);
        return true;
    }

    public override void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world)
    {
        if (target.Try<UnitController>(out var unit))
            unit.Animation?.RemoveColor(color);
    }
}
