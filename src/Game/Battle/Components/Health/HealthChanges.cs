using System.Runtime.InteropServices;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>A change that was carried out, and who is on its other side.</summary>
public readonly record struct HealthChange(Entity Other, float Delta);

/// <summary>What others did to the entity's health in this frame.</summary>
public struct HealthChanged : IReset<HealthChanged>
{
    HealthChangeList changes;

    /// <summary>The health before the first change.</summary>
    public float Prev { get; private set; }

    /// <summary>The health after the last one.</summary>
    public float Current { get; private set; }

    /// <summary>With those who did it, in their order.</summary>
    public readonly ReadOnlySpan<HealthChange> All => changes.All;
    public readonly float Delta => changes.Sum(1) + changes.Sum(-1);
    public readonly bool HasDamage => changes.Sum(-1) < 0;
    public readonly bool HasHeal => changes.Sum(1) > 0;

    public void Add(Entity invoker, float delta, float prev, float current)
    {
        if (All.IsEmpty)
            Prev = prev;
        Current = current;
        changes.Add(invoker, delta);
    }

    static void IReset<HealthChanged>.Reset(ref HealthChanged changed) => changed.changes.Release();
}

/// <summary>What the entity did to the health of others, until the next frame's changes.</summary>
public struct HealthChangeInvoker : IReset<HealthChangeInvoker>
{
    HealthChangeList changes;

    /// <summary>With those who got it, in their order.</summary>
    public readonly ReadOnlySpan<HealthChange> All => changes.All;
    public readonly bool HasDamage => changes.Sum(-1) < 0;
    public readonly bool HasHeal => changes.Sum(1) > 0;

    /// <summary>All damage together, 0 or below.</summary>
    public readonly float GetDamage() => changes.Sum(-1);

    public void Add(Entity target, float delta) => changes.Add(target, delta);

    static void IReset<HealthChangeInvoker>.Reset(ref HealthChangeInvoker changed) => changed.changes.Release();
}

struct HealthChangeList
{
    List<HealthChange>? changes;

    public readonly ReadOnlySpan<HealthChange> All => CollectionsMarshal.AsSpan(changes);

    public void Add(Entity other, float delta) =>
        (changes ??= Array.Empty<HealthChange>().ToListPool()).Add(new(other, delta));

    /// <summary>Of those with this sign.</summary>
    public readonly float Sum(int sign)
    {
        var sum = 0f;
        foreach (var change in All)
            if (change.Delta * sign > 0)
                sum += change.Delta;
        return sum;
    }

    public readonly void Release() => changes.ReleaseListPool();
}
