/*
 * Lends lists from a pool per element type and shuffles copies of sequences; taking and giving
 * back each look the pool up in the context current at that moment.
 */
namespace Vendral.GameCore.Core;

public static class ListExtensions
{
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

    /// <summary>A new list in random order.</summary>
    public static List<T> Shuffle<T>(IEnumerable<T> sequence, Rng? rng = null)
    {
        rng ??= Rng.Looks;
        var list = sequence.ToList();
        for (var i = list.Count - 1; i > 0; i--)
        {
            // The upper bound is exclusive, so j may equal i and an element can stay put: three
            // elements draw from 0..2, then 0..1.
            var j = rng.Range(0, i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
        return list;
    }

    sealed class Lists<T>
    {
        /// <summary>
        /// Emptied on return, so ToListPool can append without clearing; a borrower must not keep
        /// using a list it gave back.
        /// </summary>
        public readonly Pool<List<T>> Pool = new(() => [], give: list => list.Clear());
    }
}
