namespace Vendral.GameCore.Core;

public sealed class ObjectPoolContainer<T>(T item)
{
    public T Item { get; set; } = item;
    public bool Used { get; private set; }

    public void Consume() => Used = true;

    public void Release() => Used = false;
}

/// <summary>Hands its items out in turn, so that one just given back rests longest, and grows by one when all are out.</summary>
public sealed class ObjectPool<T>
    where T : class
{
    readonly List<ObjectPoolContainer<T>> list = [];
    readonly Dictionary<T, ObjectPoolContainer<T>> lookup = new(ReferenceEqualityComparer.Instance);
    readonly Func<T> factoryFunc;
    ObjectPoolContainer<T>? last;
    int lastIndex;

    public ObjectPool(Func<T> factoryFunc, int initialSize)
    {
        this.factoryFunc = factoryFunc;
        Warm(initialSize);
    }

    public int Count => list.Count;
    public int CountUsedItems => lookup.Count;

    /// <summary>Makes so many more.</summary>
    public void Warm(int capacity)
    {
        for (var i = 0; i < capacity; i++)
            CreateContainer();
        lookup.EnsureCapacity(Count);
    }

    public T GetItem()
    {
        last = CountUsedItems == Count ? CreateContainer() : NextFree();
        last.Consume();
        lookup.Add(last.Item, last);
        return last.Item;
    }

    public void ReleaseItem(T item)
    {
        if (lookup.Remove(item, out var container))
            container.Release();
        else
            Logger.Warning(nameof(ObjectPool<>), $"This object pool does not contain the item provided: {item}");
    }

    /// <summary>Puts a new item in place of the one just handed out, which turned out to be destroyed.</summary>
    public T RepairLastItem()
    {
        var container = last ?? throw new InvalidOperationException("No item was handed out.");
        lookup.Remove(container.Item);
        container.Item = factoryFunc();
        lookup.Add(container.Item, container);
        Logger.Exception($"$Пул объект:{(container.Item as Node)?.Name ?? "???"} был восстановлен");
        return container.Item;
    }

    /// <summary>Destroys all items, also those that are out.</summary>
    public void Clear()
    {
        foreach (var container in list)
            (container.Item as Node)?.Destroy();
        list.Clear();
        lookup.Clear();
        last = null;
    }

    ObjectPoolContainer<T> NextFree()
    {
        do lastIndex = lastIndex + 1 < Count ? lastIndex + 1 : 0;
        while (list[lastIndex].Used);
        return list[lastIndex];
    }

    ObjectPoolContainer<T> CreateContainer()
    {
        var container = new ObjectPoolContainer<T>(factoryFunc());
        list.Add(container);
        return container;
    }
}
