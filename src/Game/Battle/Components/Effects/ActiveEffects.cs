namespace Vendral.Game.Battle.Components;

/// <summary>The effect ends once it has been used.</summary>
public struct SingleUseEffectTag;

public struct UsedEffectTag;

public struct BuffTag;

public struct DebuffTag;

/// <summary>The effect is to end.</summary>
public struct DispelEffectTag;

/// <summary>The effect lasts exactly as long as its invoker lives.</summary>
public struct AuraBuffTag;

/// <summary>
/// The effects that act on the entity, as entities. Some of them may be gone. Those on a stat are also listed with it,
/// so that the single-use ones can be used up.
/// </summary>
public struct ActiveEffects
{
    List<Entity>? effectEntities;
    List<(Type Stat, Entity Effect)>? byStat;

    /// <summary>In the order in which they came.</summary>
    public readonly IReadOnlyList<Entity> Effects => effectEntities ?? (IReadOnlyList<Entity>)[];

    public void AddEffect(Entity effect) => (effectEntities ??= []).Add(effect);

    public void AddEffect<TStat>(Entity effect) => (byStat ??= []).Add((typeof(TStat), effect));

    public readonly void RemoveEffect(Entity effect)
    {
        effectEntities?.Remove(effect);
        for (var i = (byStat?.Count ?? 0) - 1; i >= 0; i--)
            if (byStat![i].Effect == effect)
                byStat.RemoveAt(i);
    }

    /// <summary>The stat was used: its oldest single-use effect ends.</summary>
    public readonly void MarkAsUsed<TStat>()
    {
        if (byStat == null)
            return;
        foreach (var (stat, effect) in byStat)
        {
            if (stat != typeof(TStat) || !effect.Has<SingleUseEffectTag>())
                continue;
            effect.Tag<UsedEffectTag>();
            return;
        }
    }
}
