namespace Vendral.Game.Pools;

/// <summary>Makes the pool of an asset; null where it knows none.</summary>
public delegate IPool? PoolFactoryDelegate(string assetGuid);

/// <summary>Owns pools by their asset, and makes each when it is first asked for.</summary>
public class PoolContainer(PoolFactoryDelegate? factory = null) : IDisposable
{
    readonly Dictionary<string, IPool> pools = [];

    public IEnumerable<IPool> Pools => pools.Values;

    /// <summary>In place of one for the same asset.</summary>
    public void AddPool(IPool pool)
    {
        if (pools.GetValueOrDefault(pool.AssetGuid) is { } old && old != pool)
            RemovePool(old);
        pools[pool.AssetGuid] = pool;
    }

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
