using System.Runtime.InteropServices;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>
/// Whom a skill could act on, the best first, and whom it works on now. It holds on to that one while the best stands
/// right beside it, so that owners do not turn to and fro.
/// </summary>
public struct Targets : IReset<Targets>
{
    /// <summary>The squared distance within which another target is no better.</summary>
    const float Beside = 0.1f;

    /// <summary>A borrowed list.</summary>
    List<Entity>? entities;
    Entity? currentTarget;
    bool fixedTarget;

    public readonly int Count => entities?.Count ?? 0;

    public readonly bool Any() => Count > 0;

    /// <summary>Those of now: no new ones may be set while they are walked.</summary>
    public readonly ReadOnlySpan<Entity> All => CollectionsMarshal.AsSpan(entities);

    /// <summary>Takes a copy, into the list that it has. They may be a part of the present ones.</summary>
    public void SetTargets(ReadOnlySpan<Entity> targets)
    {
        entities ??= Array.Empty<Entity>().ToListPool();
        if (targets.Length > entities.Count)
            CollectionsMarshal.SetCount(entities, targets.Length);
        targets.CopyTo(CollectionsMarshal.AsSpan(entities));
        CollectionsMarshal.SetCount(entities, targets.Length);
    }

    public readonly ReadOnlySpan<Entity> GetTargets(int count = int.MaxValue) => All[..Math.Min(count, Count)];

    /// <summary>Whom the skill works on, or no entity. Asking may change it.</summary>
    public Entity GetTarget() => fixedTarget ? GetFixedTarget() : GetCurrentTarget();

    public Entity GetCurrentTarget()
    {
        if (entities == null)
            return default;
        var best = Best();
        if (currentTarget is not { Exists: true } current || !IsBeside(current, best) || !entities.Contains(current))
            currentTarget = best;
        return currentTarget.Value;
    }

    public Entity GetFixedTarget()
    {
        if (currentTarget is { Exists: true } target)
            return target;
        fixedTarget = false;
        return GetCurrentTarget();
    }

    /// <summary>Nails the skill to one target for as long as it lives.</summary>
    public void SetFixedTarget(Entity target)
    {
        fixedTarget = true;
        SetTargets([target]);
        currentTarget = target;
    }

    public void ResetFixedTarget() => fixedTarget = false;

    /// <summary>Whether the skill is nailed to a living target and looks for no other.</summary>
    public bool CheckFixedTarget() =>
        fixedTarget = fixedTarget && currentTarget is { Exists: true } t && !t.IsDead() && !t.Has<Destroy>();

    static bool IsBeside(Entity current, Entity best) =>
        best != current && best.Exists && PositionUtils.QuadDistanceBetweenTwoPoints(best, current) <= Beside;

    readonly Entity Best()
    {
        foreach (var entity in entities!)
            if (entity.Exists)
                return entity;
        return default;
    }

    static void IReset<Targets>.Reset(ref Targets targets) => targets.entities.ReleaseListPool();
}
