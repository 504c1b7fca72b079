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
    public readonly bool HasDamage => changes.HasDamage;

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
    public readonly bool HasDamage => changes.HasDamage;

    public void Add(Entity target, float delta) => changes.Add(target, delta);

    static void IReset<HealthChangeInvoker>.Reset(ref HealthChangeInvoker changed) => changed.changes.Release();
}

struct HealthChangeList
{
    List<HealthChange>? changes;

    public readonly ReadOnlySpan<HealthChange> All => CollectionsMarshal.AsSpan(changes);
    public readonly bool HasDamage => changes?.Exists(static change => change.Delta < 0) == true;

    public void Add(Entity other, float delta) =>
        (changes ??= Array.Empty<HealthChange>().ToListPool()).Add(new(other, delta));

    public readonly void Release() => changes.ReleaseListPool();
}
