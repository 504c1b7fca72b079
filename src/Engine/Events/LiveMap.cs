using System.Collections;
using System.Diagnostics.CodeAnalysis;
using R3;

namespace Vendral.Engine;

/// <summary>A map in order of arrival that tells its changes like <see cref="LiveList{T}"/>.</summary>
public sealed class LiveMap<TKey, T> : IReadOnlyDictionary<TKey, T>
    where TKey : notnull
{
    readonly OrderedDictionary<TKey, T> items = [];
    readonly Subject<(TKey Key, T Item)> added = new();
    readonly Subject<(TKey Key, T Item)> removed = new();
    readonly Subject<(TKey Key, T Old, T New)> replaced = new();

    public Observable<(TKey Key, T Item)> Added => added;
    public Observable<(TKey Key, T Item)> Removed => removed;
    public Observable<(TKey Key, T Old, T New)> Replaced => replaced;

    public int Count => items.Count;
    public IEnumerable<TKey> Keys => items.Keys;
    public IEnumerable<T> Values => items.Values;

    public T this[TKey key]
    {
        get => items[key];
        set
        {
            var replaces = items.TryGetValue(key, out var old);
            items[key] = value;
            if (replaces)
                replaced.OnNext((key, old!, value));
            else
                added.OnNext((key, value));
        }
    }

    public bool Remove(TKey key)
    {
        if (!items.Remove(key, out var item))
            return false;
        removed.OnNext((key, item));
        return true;
    }

    public void Clear()
    {
        var held = items.ToArray();
        items.Clear();
        for (var i = held.Length - 1; i >= 0; i--)
            removed.OnNext((held[i].Key, held[i].Value));
    }

    public bool ContainsKey(TKey key) => items.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out T item) => items.TryGetValue(key, out item);

    public IEnumerator<KeyValuePair<TKey, T>> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => items.GetEnumerator();
}
