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

    /// <summary>A borrowed list. It has only the nearest while the others are <see cref="unsorted"/>.</summary>
    List<Entity>? entities;

    /// <summary>The first of them: it is asked for in every frame, the list seldom.</summary>
    Entity first;
    Candidates? unsorted;
    Vector2 origin;
    Entity? currentTarget;

    /// <summary>The current target is known to be among the present ones.</summary>
    bool isCurrentListed;
    bool fixedTarget;

    public readonly int Count => unsorted?.Count ?? entities?.Count ?? 0;

    public readonly bool Any() => Count > 0;

    /// <summary>Those of now: no new ones may be set while they are walked.</summary>
    public ReadOnlySpan<Entity> All => GetTargets();

    /// <summary>Takes a copy, into the list that it has. They may be a part of the present ones.</summary>
    public void SetTargets(ReadOnlySpan<Entity> targets)
    {
        entities ??= Array.Empty<Entity>().ToListPool();
        if (targets.Length > entities.Count)
            CollectionsMarshal.SetCount(entities, targets.Length);
        targets.CopyTo(CollectionsMarshal.AsSpan(entities));
        CollectionsMarshal.SetCount(entities, targets.Length);
        first = targets.Length > 0 ? targets[0] : default;
        isCurrentListed = false;
        ReleaseUnsorted();
    }

    /// <summary>All of them, the nearest first. Most skills never ask for a second, so the rest is sorted when one does.</summary>
    public void SetByDistance(Candidates candidates, Vector2 from)
    {
        SetTargets(candidates.Count > 0 ? [candidates.Nearest(from)] : []);
        if (candidates.Count < 2)
            return;
        candidates.Hold();
        (unsorted, origin) = (candidates, from);
    }

    public ReadOnlySpan<Entity> GetTargets(int count = int.MaxValue)
    {
        if (count > 1)
            SortTheRest();
        return CollectionsMarshal.AsSpan(entities)[..Math.Min(count, Count)];
    }

    /// <summary>Whom the skill works on, or no entity. Asking may change it.</summary>
    public Entity GetTarget() => fixedTarget ? GetFixedTarget() : GetCurrentTarget();

    public Entity GetCurrentTarget()
    {
        if (entities == null)
            return default;
        var best = Best();
        if (currentTarget is not { Exists: true } current || !IsBeside(current, best) || !IsListed(current))
            currentTarget = best;
        isCurrentListed = true;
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

    readonly bool IsListed(Entity current) =>
        isCurrentListed || (unsorted?.Contains(current) ?? entities!.Contains(current));

    Entity Best()
    {
        if (first.Exists)
            return first;
        foreach (var entity in All)
            if (entity.Exists)
                return entity;
        return default;
    }

    void SortTheRest()
    {
        unsorted?.CopyByDistanceTo(entities!, origin);
        ReleaseUnsorted();
    }

    void ReleaseUnsorted()
    {
        unsorted?.Release();
        unsorted = null;
    }

    static void IReset<Targets>.Reset(ref Targets targets)
    {
        targets.entities.ReleaseListPool();
        targets.ReleaseUnsorted();
    }
}
