using System.Collections;
using R3;

namespace Vendral.Engine;

/// <summary>A list that tells each change when it is done. A cleared one tells all that it held, the last first.</summary>
public sealed class LiveList<T> : IReadOnlyList<T>
{
    readonly List<T> items = [];
    readonly Subject<(int Index, T Item)> added = new();
    readonly Subject<(int Index, T Item)> removed = new();
    readonly Subject<(int Index, T Old, T New)> replaced = new();

    public Observable<(int Index, T Item)> Added => added;
    public Observable<(int Index, T Item)> Removed => removed;
    public Observable<(int Index, T Old, T New)> Replaced => replaced;

    public int Count => items.Count;

    public T this[int index]
    {
        get => items[index];
        set
        {
            var old = items[index];
            items[index] = value;
            replaced.OnNext((index, old, value));
        }
    }

    public void Add(T item) => Insert(items.Count, item);

    public void Insert(int index, T item)
    {
        items.Insert(index, item);
        added.OnNext((index, item));
    }

    public bool Remove(T item)
    {
        var index = items.IndexOf(item);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        var item = items[index];
        items.RemoveAt(index);
        removed.OnNext((index, item));
    }

    public void Clear()
    {
        var held = items.ToArray();
        items.Clear();
        for (var i = held.Length - 1; i >= 0; i--)
            removed.OnNext((i, held[i]));
    }

    public int IndexOf(T item) => items.IndexOf(item);

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => items.GetEnumerator();
}
