using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>Asks to push the unit.</summary>
public readonly record struct PushToApply(float Distance, float Speed, Vector2 Direction, Chance Chance);

/// <summary>The unit is being pushed.</summary>
public record struct Pushed(float Distance, float Speed, Vector2 Direction)
{
    /// <summary>Null until the push is first carried out.</summary>
    public Vector2? StartPoint { get; set; }
    public float Progress { get; set; }
    public readonly bool Complete => Progress >= Distance;
}

/// <summary>Pushes the selected targets away from the invoker, to the edge of the skill's range.</summary>
public sealed class PushAction : ActionComponent<PushTask>
{
    public float Chance { get; init; } = 1;

    [NoEffect("the range of the skill counts")]
    public float Distance { get; init; }
    public float Speed { get; init; }

    protected override PushTask CreateTask(OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Chance), overrides.GetValue(this, Speed));
}

public sealed class PushTask(Chance chance, float speed) : ActionTask
{
    public override bool Execute(Entity invoker, Entity skill, World world)
    {
        var range = skill.Get<Range>().Value;
        Vector2 from = invoker.Get<Position>();
        foreach (var target in skill.Get<SelectedTargets>())
        {
            var way = target.Get<Position>() - from;
            var distance = way.Length();
            if (distance > range || target.Has<Pushed>())
                continue;
            target.Set(new PushToApply(range - distance, speed, way.Direction(), chance));
        }
        return true;
    }
}
