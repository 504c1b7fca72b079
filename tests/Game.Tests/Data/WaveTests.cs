using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;

namespace Vendral.Game.Tests.Data;

public sealed class WaveTests
{
    [Fact]
    public void From_the_second_act_on_each_wave_shows_something_that_none_before_it_in_its_act_had()
    {
        using var game = new Context(new());

        var dull =
            from act in BalanceFile.Load<MapsDataConfig>().Locations.Skip(1)
            from wave in Enumerable.Range(0, act.Waves.Count)
            where !Sights(act, wave).Except(Enumerable.Range(0, wave).SelectMany(before => Sights(act, before))).Any()
            select $"{act.ViewId}, wave {wave + 1}";

        Assert.Empty(dull.ToList());
    }

    /// <summary>Figures, obstacles in their places, castles that stand nearer, and lanes on which alone all come.</summary>
    static IEnumerable<object> Sights(LocationData act, int number)
    {
        var wave = act.Waves[number];
        var steps = wave.Steps.FindAll(step => step.Count > 0);
        foreach (var step in steps)
            yield return act.Skins.Find(skin => skin.Type == step.Type)!.ViewId;
        foreach (var obstacle in ObstacleInfo.Placed(act.Obstacles).Concat(ObstacleInfo.Placed(wave.Obstacle)))
            yield return obstacle;
        foreach (var shorter in wave.ShorterLines.Index().Where(line => line.Item > 0))
            yield return shorter;
        var lanes = steps.ConvertAll(step => string.Join(' ', step.LineProbability.Select(weight => weight > 0)));
        if (lanes.Distinct().Count() == 1 && lanes[0].Contains("False"))
            yield return lanes[0];
    }
}
