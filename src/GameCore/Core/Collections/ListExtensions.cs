using System.Numerics;

namespace Vendral.GameCore.Core;

public static class ListExtensions
{
    /// <summary>Steps on. At the end it goes round with <paramref name="wrap"/>, else it stays and answers false.</summary>
    public static bool Next<T>(this IReadOnlyCollection<T> elements, ref int index, bool wrap = false)
    {
        if (elements.Count == 0)
            return false;
        var inside = index + 1 < elements.Count;
        index =
            inside ? index + 1
            : wrap ? 0
            : elements.Count - 1;
        return inside || wrap;
    }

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
            var j = rng.Range(0, i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
        return list;
    }

    /// <summary>An element by its weight, for callers who know the sum of the weights; a wrong sum is an error.</summary>
    public static T WeightedSelection<T, TWeight>(
        this IReadOnlyList<T> elements,
        TWeight weightSum,
        Func<T, TWeight> getElementWeight,
        Rng? rng = null
    )
        where TWeight : INumber<TWeight> => elements[elements.WeightedSelectionIndex(weightSum, getElementWeight, rng)];

    /// <inheritdoc cref="WeightedSelection"/>
    public static int WeightedSelectionIndex<T, TWeight>(
        this IReadOnlyList<T> elements,
        TWeight weightSum,
        Func<T, TWeight> getElementWeight,
        Rng? rng = null
    )
        where TWeight : INumber<TWeight>
    {
        var sum = double.CreateChecked(weightSum);
        if (!(sum > 0))
            throw new ArgumentException("WeightSum should be a positive value", nameof(weightSum));
        if (elements.Count == 0)
            throw new InvalidOperationException("Cannot perform selection on an empty collection");
        var (left, last) = (sum * (rng ?? Rng.Looks).Value, -1);
        for (var i = 0; i < elements.Count; i++)
        {
            var weight = double.CreateChecked(getElementWeight(elements[i]));
            if (left < weight)
                return i;
            (left, last) = (left - weight, weight > 0 ? i : last);
        }
        // a rounded sum can leave a trifle, which belongs to the last that can be picked at all
        return left < sum * 1e-5 && last >= 0
            ? last
            : throw new ArgumentException(
                "Weighted selection exceeded indexable range. Is your weightSum correct?",
                nameof(weightSum)
            );
    }

    sealed class Lists<T>
    {
        public readonly Pool<List<T>> Pool = new(() => [], give: list => list.Clear());
    }
}
