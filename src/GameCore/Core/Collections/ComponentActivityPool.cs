namespace Vendral.GameCore.Core;

/// <summary>What a pool tells the items that it hands out and takes back.</summary>
public interface IPoolActivityItem
{
    void Activate();
    void Deactivate();
}

/// <summary>Keeps views of one kind, made from a template, for their next use.</summary>
public sealed class ComponentActivityPool<T> : IDisposable
    where T : Component
{
    readonly Node root;
    readonly Pool<T> pool;
    bool disposed;

    public ComponentActivityPool(T template, int count, Node? root = null)
    {
        this.root = root ?? new Node($"~{typeof(T).Name}_pool");
        pool = new(() => Make(template), drop: item => item.Node.Destroy());
        var items = Enumerable.Range(0, count).Select(_ => pool.Take()).ToList();
        items.ForEach(pool.Give);
    }

    public T TakeItem(Node? parent = null)
    {
        var item = pool.Take();
        if (parent != null)
            item.Node.MoveTo(parent, keepWorld: true);
        item.Node.Active = true;
        (item as IPoolActivityItem)?.Activate();
        return item;
    }

    /// <summary>What comes back after the pool's end is left alone.</summary>
    public void PutItem(T? item)
    {
        if (item == null || disposed)
            return;
        item.Node.MoveTo(root);
        item.Node.Active = false;
        (item as IPoolActivityItem)?.Deactivate();
        pool.Give(item);
    }

    public void PutItems(IEnumerable<T>? items)
    {
        foreach (var item in items ?? [])
            PutItem(item);
    }

    /// <summary>Destroys the free items; those that are out belong to their users.</summary>
    public void Dispose()
    {
        disposed = true;
        pool.Clear();
    }

    T Make(T template)
    {
        // not active anywhere before its first use, whatever the template is
        var copy = template.Node.Copy(Scenes.Limbo);
        copy.Active = false;
        copy.MoveTo(root);
        return copy.Get<T>()!;
    }
}
