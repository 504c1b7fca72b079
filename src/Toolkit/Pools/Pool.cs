// a namespace of its own: all code of this game means the engine's pool by this name, and has no use for these
namespace Vendral.Toolkit.Pools;

/// <summary>Keeps things that are made after a prototype for their next use; the last one put back comes out first.</summary>
public abstract class Pool<T> : IDisposable
    where T : class
{
    readonly Engine.Pool<T> items;

    protected Pool() => items = new(() => CreateItem(Prototype), drop: DestroyItem, keep: int.MaxValue);

    protected T Prototype { get; private set; } = null!;
    protected bool Disposed { get; private set; }

    public virtual T TakeItem(Node? root = null) => items.Take();

    /// <summary>Fails for one that is free already. What comes back after the pool's end is left alone.</summary>
    public void PutItem(T? item)
    {
        if (item == null || Disposed)
            return;
        items.Give(item);
        DisableItem(item);
    }

    public void PutItems(IEnumerable<T>? items)
    {
        foreach (var item in items ?? [])
            PutItem(item);
    }

    /// <summary>Destroys the free items; those that are out belong to their users.</summary>
    public virtual void Dispose()
    {
        Disposed = true;
        items.Clear();
    }

    protected void Initialize(T prototype, int count)
    {
        Prototype = prototype;
        for (var i = 0; i < count; i++)
            items.Give(CreateItem(prototype));
    }

    protected abstract T CreateItem(T prototype);

    protected virtual void DisableItem(T item) { }

    protected virtual void DestroyItem(T item) { }
}

public interface IPoolItem
{
    /// <summary>Takes over the prototype's state, once, when the item is made.</summary>
    void ApplyPrototype(IPoolItem prototype);

    void Disable();
}

/// <summary>A pool of plain objects.</summary>
public sealed class ItemPool<T> : Pool<T>
    where T : class, IPoolItem, new()
{
    public ItemPool(T prototype, int count) => Initialize(prototype, count);

    protected override T CreateItem(T prototype)
    {
        var item = new T();
        item.ApplyPrototype(prototype);
        return item;
    }

    protected override void DisableItem(T item) => item.Disable();
}
