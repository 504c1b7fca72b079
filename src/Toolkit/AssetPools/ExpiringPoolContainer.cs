using R3;
using Vendral.Game.Meta.Time;
using Vendral.Game.Pools;

namespace Vendral.Toolkit.AssetPools;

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
