using Vendral.Game.Data;
using Vendral.Game.Meta.Mine;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;

namespace Vendral.Game.Tests.Meta;

public sealed class MineTests
{
    /// <summary>30 gold an hour times the act's factor, for 8 hours at most.</summary>
    [Theory]
    [InlineData(0, 1, 30)]
    [InlineData(0, 2, 60)]
    [InlineData(0, 20, 240)]
    [InlineData(6, 1, 75)]
    public void The_mine_works_while_the_player_is_away(int actsPassed, int hours, float gold)
    {
        using var home = new Home();
        if (actsPassed > 0)
            home.State.ActivitiesState.Storyline.SetPassedLocation(actsPassed - 1, false);
        home.State.MineState.OfflineTick(hours * 3600);
        var mine = new MineManager(home.State);

        home.Clock.Pass(0);

        Assert.Equal(gold, mine.SoftCurrent, .01f);
        Assert.Equal(gold * 2, mine.TakeReward(true), .01f);
        Assert.Equal((0, 100 + gold * 2.0), (mine.SoftCurrent, home.Has(CurrencyType.Soft)));
    }

    [Fact]
    public void The_player_is_called_back_for_chests()
    {
        using var home = new Home();
        home.Chests.AddChest(0, ChestStatus.Locked);
        home.Chests.AddChest(3, ChestStatus.Locked);
        var calls = new NotificationsManager();
        Assert.Equal([15], Minutes());

        home.Chests.SetChestStatus(home.State.ChestsState.Chests[0], ChestStatus.Opening);
        Assert.Equal([15], Minutes());
        home.Chests.SetChestStatus(home.State.ChestsState.Chests[1], ChestStatus.Opening);
        Assert.Equal([15, 180], Minutes());

        IEnumerable<double> Minutes() =>
            calls.CreateNotifications().Select(n => Math.Round((n.DeliveryTime - DateTime.Now).TotalMinutes));
    }
}
