namespace Vendral.GameCore.Core;

public static class ListExtensions
{
    /// <summary>Steps on. At the end it goes round with <paramref name="wrap"/>, else it stays and answers false.</summary>
    public static bool Next<T>(this IReadOnlyCollection<T> elements, ref int index, bool wrap = false) =>
        Step(elements.Count, ref index, 1, wrap);

    public static bool Prev<T>(this IReadOnlyCollection<T> elements, ref int index, bool wrap = false) =>
        Step(elements.Count, ref index, -1, wrap);

    /// <summary>A borrowed list with these values, to be given back by <see cref="ReleaseListPool"/>.</summary>
    public static List<T> ToListPool<T>(this IEnumerable<T> values)
    {
        var list = Context.Current.Part<Lists<T>>().Pool.Take();
        list.AddRange(values);
        return list;
    }

    public static void ReleaseListPool<T>(this List<T>? list)
    {
        if (list == null)
            return;
        try
        {
            Context.Current.Part<Lists<T>>().Pool.Give(list);
        }
        catch (InvalidOperationException e)
        {
            Logger.Exception(e);
        }
    }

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

    public static void RemoveFirts<T>(this LiveList<T>? collection)
    {
        if (collection is { Count: > 0 })
            collection.RemoveAt(0);
    }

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

    sealed class Lists<T>
    {
        public readonly Pool<List<T>> Pool = new(() => [], give: list => list.Clear());
    }
}
