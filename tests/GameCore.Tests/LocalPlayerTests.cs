using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Tests;

public sealed class LocalPlayerTests
{
    /// <summary>Each time he gains 10, and then the game is started anew.</summary>
    [Theory]
    [InlineData("0", 0)]
    [InlineData("0 0", 0)]
    [InlineData("0 1 1", 20)]
    [InlineData("0 4", 10)]
    [InlineData("0 1 2 3 4 5 6", 60)]
    [InlineData("0 1 2 3 4 5 6 7 8", 60)]
    [InlineData("0 5 8", 20)]
    [InlineData("0 7", 0)]
    [InlineData("0 1 2 9 10", 10)]
    [InlineData("5 3", 0)]
    [InlineData("400 0 1", 10)]
    public void The_gain_of_a_week_counts_from_its_oldest_day(string days, double gain)
    {
        using var stage = new Stage();
        var player = new LocalPlayer();
        foreach (var day in days.Split(' '))
        {
            player.Score += 10;
            player.UpdateWeeklyScore((20_000 + int.Parse(day)) * (long)DateUtils.SecondsInDay + 7);
            player = new(player.ToJson());
        }

        Assert.Equal(gain, player.WeeklyScore);
    }
}
