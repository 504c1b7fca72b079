using System.Collections.ObjectModel;
using System.Diagnostics.CodeAnalysis;

namespace Vendral.Toolkit.Collections;

/// <summary>A view, not a copy: it shows later changes of its list, and refuses to make any.</summary>
public sealed class ImmutableList<T>(IList<T> list) : ReadOnlyCollection<T>(list);

/// <inheritdoc cref="ImmutableList{T}"/>
public sealed class ImmutableDictionary<TKey, TValue>(IDictionary<TKey, TValue> dictionary)
    : ReadOnlyDictionary<TKey, TValue>(dictionary)
    where TKey : notnull;

public static class CollectionExtensions
{
    [return: NotNullIfNotNull(nameof(array))]
    public static T[]? Copy<T>(this T[]? array)
        where T : struct => array == null ? null : [.. array];

    /// <summary>Steps on. At the end it goes round with <paramref name="wrap"/>, else it stays and answers false.</summary>
    public static bool Next<T>(this IReadOnlyCollection<T> elements, ref int index, bool wrap = false) =>
        Step(elements.Count, ref index, 1, wrap);

    public static bool Prev<T>(this IReadOnlyCollection<T> elements, ref int index, bool wrap = false) =>
        Step(elements.Count, ref index, -1, wrap);

    /// <summary>For collections that have none of their own; nothing happens without a collection.</summary>
    public static void AddRange<T>(this ICollection<T>? collection, IEnumerable<T> values)
    {
        foreach (var value in values)
            collection?.Add(value);
    }

    public static ImmutableList<T> ToImmutable<T>(this IList<T> list) => new(list);

    public static ImmutableDictionary<TKey, TValue> ToImmutable<TKey, TValue>(this IDictionary<TKey, TValue> dictionary)
        where TKey : notnull => new(dictionary);

    static bool Step(int count, ref int index, int by, bool wrap)
    {
        if (count == 0)
            return false;
        var next = index + by;
        var inside = next >= 0 && next < count;
        index =
            inside ? next
            : wrap == (by > 0) ? 0
            : count - 1;
        return inside || wrap;
    }
}

public static class InsertionSortList
{
    /// <summary>Sorts in place; equal elements keep their order.</summary>
    public static void InsertionSort<T>(this IList<T> list, Comparison<T> comparison)
    {
        for (var i = 1; i < list.Count; i++)
        {
            var item = list[i];
            var j = i - 1;
            for (; j >= 0 && comparison(list[j], item) > 0; j--)
                list[j + 1] = list[j];
            list[j + 1] = item;
        }
    }
}

public static class PoolManagerExtensions
{
    /// <summary>A copy that stays in the middle of the pool's own object.</summary>
    public static Node SpawnObject(this PoolManager pools, Node objectTemplate, bool isActivate = true) =>
        pools.SpawnObject(objectTemplate, default, 0, null, isActivate);
}

public static class ReactiveCollectionExtensions
{
    public static void RemoveFirts<T>(this LiveList<T>? collection)
    {
        if (collection is { Count: > 0 })
            collection.RemoveAt(0);
    }
}
