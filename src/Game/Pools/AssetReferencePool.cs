using Vendral.GameCore.Core;

namespace Vendral.Game.Pools;

/// <summary>Lends what is made of one asset, and lets go of all of it in the end.</summary>
public interface IPool : IDisposable
{
    string AssetGuid { get; }

    /// <summary>Makes so many ready for later.</summary>
    void Preload(int preloadCount);

    /// <summary>Lets go of those that are lent, too.</summary>
    void Clear();
}

public interface IPool<T> : IPool
    where T : class
{
    /// <summary>Null where there is no such asset.</summary>
    T? Rent();

    void Return(T instance);
}

/// <inheritdoc cref="IPool"/>
/// <param name="useFlyweight">All who rent share one instance.</param>
/// <param name="maxPoolCount">How many may lie idle; any number may be lent.</param>
public abstract class AssetReferencePool<T>(string assetGuid, bool useFlyweight, int maxPoolCount = int.MaxValue)
    : IPool<T>
    where T : class
{
    readonly List<(T Instance, BaseAddressableAsset<T> Handle)> made = [];
    readonly Queue<T> idle = [];
    bool isDisposed;

    public string AssetGuid => assetGuid;

    /// <summary>Those that lie idle.</summary>
    public int Count => idle.Count;

    public T? Rent()
    {
        ThrowIfDisposed();
        if (Count == 0 && !TryCreate())
            return null;
        var instance = useFlyweight ? idle.Peek() : idle.Dequeue();
        OnBeforeRent(instance);
        return instance;
    }

    /// <summary>One too many is refused and let go.</summary>
    public void Return(T instance)
    {
        ThrowIfDisposed();
        if (useFlyweight)
            return;
        if (Count >= maxPoolCount)
        {
            Release(instance);
            throw new InvalidOperationException("Reached Max PoolSize");
        }
        OnBeforeReturn(instance);
        idle.Enqueue(instance);
    }

    public void Preload(int preloadCount)
    {
        ThrowIfDisposed();
        var wanted = useFlyweight ? 1 : Math.Min(preloadCount, maxPoolCount);
        while (Count < wanted && TryCreate()) { }
    }

    public void Clear()
    {
        foreach (var (_, handle) in made)
            handle.Release();
        made.Clear();
        idle.Clear();
    }

    public void Dispose()
    {
        Clear();
        isDisposed = true;
    }

    protected abstract BaseAddressableAsset<T> CreateHandle();

    protected virtual void OnInstanceCreated(T instance) { }

    protected virtual void OnBeforeRent(T instance) { }

    protected virtual void OnBeforeReturn(T instance) { }

    bool TryCreate()
    {
        var handle = CreateHandle();
        if (handle.Load() is not { } instance)
            return false;
        made.Add((instance, handle));
        OnInstanceCreated(instance);
        OnBeforeReturn(instance);
        idle.Enqueue(instance);
        return true;
    }

    void Release(T instance)
    {
        var index = made.FindIndex(m => m.Instance == instance);
        if (index < 0)
            return;
        made[index].Handle.Release();
        made.RemoveAt(index);
    }

    void ThrowIfDisposed()
    {
        if (isDisposed)
            throw new ObjectDisposedException(assetGuid, "ObjectPool was already disposed.");
    }
}

public sealed class AudioAssetPool(string assetGuid, bool useFlyweight = true)
    : AssetReferencePool<Clip>(assetGuid, useFlyweight)
{
    protected override BaseAddressableAsset<Clip> CreateHandle() => new AddressableAudioClip(AssetGuid);
}
