using Vendral.Game.Data;
using Vendral.Game.Meta.Offline;

namespace Vendral.Game.Tests.Meta;

public sealed class TakingsTests
{
    const int Tick = 1800;

    /// <summary>Keys come with the 8th and the 16th tick, a card with the 12th, and gold with all others.</summary>
    [Theory]
    [InlineData(0, 0, 20, false, 0, 0, 0)]
    [InlineData(1, 2, 3, false, 50, 0, 0)]
    [InlineData(1, 0, 8, true, 140, 1, 0)]
    [InlineData(3, 0, 99, false, 169, 2, 1)]
    [InlineData(1, 40, 0, true, 260, 2, 1)]
    public void Each_tick_pays_once(int actsWon, int saved, int away, bool isAds, double gold, double keys, int cards)
    {
        using var home = new Home();
        home.State.ActivitiesState.Storyline.SetPassedLocation(actsWon - 1, isCode: true);
        home.State.OfflineState.LastTick = saved;
        home.Clock.Pass(away * Tick + 5);
        var takings = new OfflineManager(home.State);

        takings.TakeRewards(isAds);
        home.Clock.Pass(Tick - 1);
        takings.TakeRewards(isAds);

        Assert.Equal((100 + gold, 3 + keys), (home.Has(CurrencyType.Soft), home.Has(CurrencyType.Keys)));
        Assert.Equal(cards, home.Granter.OpenedChests.Count);
        // taking nothing does not set the first tick back
        home.Clock.Pass(1);
        Assert.Equal(actsWon == 0, takings.IsFirstTick);
    }
}
