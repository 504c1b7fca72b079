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
}
