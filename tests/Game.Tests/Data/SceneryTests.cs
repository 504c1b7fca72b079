using Vendral.Game.Scenery;

namespace Vendral.Game.Tests.Data;

public sealed class SceneryTests
{
    [Fact]
    public void No_battle_looks_like_the_one_before()
    {
        using var stage = new Stage();
        var alike =
            from scenery in new DataSet("config").All<Palette>()
            from next in Enumerable.Range(1, scenery.Hours.Length)
            where scenery.Hours[next - 1] == scenery.Hours[next % scenery.Hours.Length]
            select $"{scenery.Id}: {scenery.Hours[next - 1].Id}";

        Assert.Empty(alike);
    }
}
