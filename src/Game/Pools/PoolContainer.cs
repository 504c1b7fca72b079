using R3;
using Vendral.Game.Meta.Time;
using Vendral.GameCore.Core;

namespace Vendral.Game.Pools;

/// <summary>Makes the pool of an asset; null where it knows none.</summary>
public delegate IPool? PoolFactoryDelegate(string assetGuid);

/// <summary>Owns pools by their asset, and makes each when it is first asked for.</summary>
public class PoolContainer(PoolFactoryDelegate? factory = null) : IDisposable
{
    readonly Dictionary<string, IPool> pools = [];

    protected IEnumerable<IPool> Pools => pools.Values;

    /// <summary>In place of one for the same asset.</summary>
    public void AddPool(IPool pool)
    {
        if (pools.GetValueOrDefault(pool.AssetGuid) is { } old && old != pool)
            RemovePool(old);
        pools[pool.AssetGuid] = pool;
    }

    public bool HasPool(string assetGuid) => pools.ContainsKey(assetGuid);

    public IPool<T>? TryGetPool<T>(string assetGuid)
        where T : class => pools.GetValueOrDefault(assetGuid) as IPool<T>;

    /// <summary>Null where there is no such pool or asset.</summary>
    public T? Rent<T>(string assetGuid)
        where T : class
    {
        if ((TryGetPool<T>(assetGuid) ?? factory?.Invoke(assetGuid)) is not IPool<T> pool)
            return null;
        AddPool(pool);
        OnPoolRequested(pool);
        return pool.Rent();
    }

    /// <summary>A refusal is only logged.</summary>
    public void Return<T>(string assetGuid, T instance)
        where T : class
    {
        try
        {
            TryGetPool<T>(assetGuid)?.Return(instance);
        }
        catch (InvalidOperationException e)
        {
            DebugUtils.ErrorMsg(this, e.Message);
        }
    }

    public void Dispose()
    {
        foreach (var pool in pools.Values.ToList())
            RemovePool(pool);
    }

    protected virtual void OnPoolRequested(IPool pool) { }

    protected virtual void RemovePool(IPool pool)
    {
        pools.Remove(pool.AssetGuid);
        pool.Dispose();
    }
}

/// <summary>Drops pools that nobody asks for any more, not all in the same frame.</summary>
public sealed class ExpiringPoolContainer(PoolFactoryDelegate? factory, Rng chance) : PoolContainer(factory)
{
    readonly LazyInject<ITimeManager> time = new();
    readonly Dictionary<IPool, double> ends = [];
    IDisposable? ticking;
    double now;

    /// <summary>Each pool ends after some whole seconds within these, unless it is asked for until then.</summary>
    public void MarkPoolsExpired(int minDuration, int maxDuration)
    {
        foreach (var pool in Pools)
            ends[pool] = now + chance.Range(minDuration, maxDuration);
        if (ends.Count > 0)
            ticking ??= time.Value.OnTick.Subscribe(Tick);
    }

    protected override void OnPoolRequested(IPool pool) => Unmark(pool);

    protected override void RemovePool(IPool pool)
    {
        Unmark(pool);
        base.RemovePool(pool);
    }

    void Tick(float delta)
    {
        now += delta;
        // a dictionary may lose entries while it is walked
        foreach (var (pool, end) in ends)
            if (end <= now)
                RemovePool(pool);
    }

    void Unmark(IPool pool)
    {
        if (!ends.Remove(pool) || ends.Count > 0)
            return;
        ticking?.Dispose();
        ticking = null;
    }
}
