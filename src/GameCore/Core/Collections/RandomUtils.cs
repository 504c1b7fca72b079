namespace Vendral.GameCore.Core;

/// <summary>
/// Picks by weight; <see cref="RandUtils"/> picks evenly. A battle hands in its own source, so that it runs the same again; all else draws from the shared
/// one.
/// </summary>
public static class RandomUtils
{
    public static bool GetBoolFromProbability(float probability, Rng? rng = null) =>
        (rng ?? Rng.Looks).Value < probability;

    /// <summary>An element by its weight; without any weight the first one.</summary>
    public static T? GetRandomItem<T>(IReadOnlyList<T>? items, Func<T, float>? converter, Rng? rng = null) =>
        items is { Count: > 0 } && converter != null
            ? items[GetRandomIndexFromProbabilityArray([.. items.Select(converter)], rng)]
            : default;

    /// <summary>An index by weight: -1 without elements, 0 without any weight.</summary>
    public static int GetRandomIndexFromProbabilityArray(float[]? probabilities, Rng? rng = null)
    {
        if (probabilities is not { Length: > 0 })
            return -1;
        var target = probabilities.Sum() * (rng ?? Rng.Looks).Value;
        for (var i = 0; i < probabilities.Length; i++)
            if ((target -= probabilities[i]) < 0)
                return i;
        // a rounded sum can leave a trifle, which belongs to the last that can be picked at all
        return Math.Max(0, Array.FindLastIndex(probabilities, p => p > 0));
    }
}

/// <summary>Picks evenly, where <see cref="RandomUtils"/> weighs.</summary>
public static class RandUtils
{
    public static T? RandomItem<T>(IReadOnlyList<T> items, Rng? rng = null) =>
        items.Count == 0 ? default : items[(rng ?? Rng.Looks).Range(0, items.Count)];
}
