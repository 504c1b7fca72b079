using System.Numerics;

namespace Vendral.Toolkit.Collections;

public static class RandomExtensions
{
    extension(RandomUtils)
    {
        /// <summary>A key by its weight: -1 without elements, the first one without any weight.</summary>
        public static int GetRandomKeyFromProbabilityMap(
            IReadOnlyDictionary<int, float>? probabilities,
            Rng? rng = null
        ) =>
            RandomUtils.GetRandomIndexFromProbabilityArray(probabilities?.Values.ToArray(), rng) is >= 0 and var index
                ? probabilities!.Keys.ElementAt(index)
                : -1;
    }

    extension(RandUtils)
    {
        public static bool CheckChance(float chance, Rng? rng = null) =>
            RandomUtils.GetBoolFromProbability(chance, rng);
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
}
