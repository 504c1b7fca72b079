using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

/// <summary>What its <see cref="Invoker"/> gives to all far-reaching shots of his side, as long as he lives.</summary>
public readonly record struct RangeModificator(float Value);

public sealed class RangeModificatorComponent : EcsComponent<RangeModificator>
{
    public float Value { get; init; }

    protected override RangeModificator GetComponent(Entity entity, OverridesContainer? overrides) =>
        new(overrides.GetValue(this, Value));
}

public static class RangeModificators
{
    const float ShortestRange = 1.1f;

    static readonly Type[] Givers = [typeof(RangeModificator), typeof(Invoker)];

    /// <summary>The strongest modifier of a side for a skill that reaches so far.</summary>
    public static float GetRangeBuff(this World world, float range, bool isPlayer)
    {
        var buff = 0f;
        if (range < ShortestRange)
            return buff;
        foreach (var entity in world.Filter(Givers))
        {
            var invoker = entity.Get<Invoker>().Entity;
            if (invoker.Exists && invoker.Has<PlayerTag>() == isPlayer)
                buff = Math.Max(buff, entity.Get<RangeModificator>().Value);
        }
        return buff;
    }
}
