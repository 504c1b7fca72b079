namespace Vendral.GameCore.Features.Roulette;

/// <summary>Chooses where a spin stops: first a rarity by its chance, then one of its rewards by weight.</summary>
public static class RouletteDraw
{
    const int NoRarity = -1;

    /// <summary>The place of the winner in the list. Where the rarity has no rewards, all have the same chance.</summary>
    public static int Pick(
        IReadOnlyList<RouletteReward> rewards,
        IEnumerable<ProbabilityElementConfig> chances,
        Rng rng
    )
    {
        var rarity = Walk(chances.OrderBy(c => c.Probability), c => c.Probability, rng.Value)?.Rarity ?? NoRarity;
        var groups = Enumerable
            .Range(0, rewards.Count)
            .Where(index => rewards[index].Rarity == rarity)
            .GroupBy(index => rewards[index].Probability)
            .OrderBy(group => group.Key)
            .ToList();
        return Walk(groups, Weight, rng.Value * groups.Sum(Weight)) is { } equals
            ? equals.ElementAt(rng.Range(0, equals.Count()))
            : rng.Range(0, rewards.Count);

        static float Weight(IGrouping<float, int> group) => group.Key * group.Count();
    }

    /// <summary>The entry at which the sum of the weights passes a mark.</summary>
    static T? Walk<T>(IEnumerable<T> entries, Func<T, float> weight, float mark)
        where T : class
    {
        var sum = 0f;
        return entries.FirstOrDefault(entry => mark < (sum += weight(entry)));
    }
}
