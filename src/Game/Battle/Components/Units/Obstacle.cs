using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Components;

public readonly record struct Obstacle(ObstacleType Type);

public sealed class ObstacleComponent : EcsComponent<Obstacle>
{
    public ObstacleType Type { get; init; }

    protected override Obstacle GetComponent(Entity entity, OverridesContainer? overrides) => new(Type);
}

/// <summary>What it costs to clear an obstacle away.</summary>
public readonly record struct DestroyPrice(float Price);

public sealed class DestroyPriceComponent : EcsComponent<DestroyPrice>, IViewStat
{
    public float Value { get; init; }
    public UnitPropertyKey Property => UnitPropertyKeys.damage;

    public string GetValue() => IViewStat.Format(Value);

    protected override DestroyPrice GetComponent(Entity entity, OverridesContainer? overrides) => new(Value);
}

/// <summary>How many obstacles of a kind the unit stands in. It goes when that comes to 0.</summary>
public interface IInside
{
    int Count { get; set; }
}

public struct InsideSwamp : IInside
{
    public int Count { get; set; }
}

public struct InsideFog : IInside
{
    public int Count { get; set; }
}

/// <summary>The unit has left one; it may still stand in another.</summary>
public struct ExitedSwampTag;

public struct ExitedFogTag;

public struct ExitedRuinsTag;

/// <summary>The unit counts as standing in ruins, wherever it goes.</summary>
public struct InsideRuinsTag;
