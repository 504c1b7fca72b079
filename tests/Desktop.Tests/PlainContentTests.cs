/*
 * Lets a player live one day on a changed balance and checks that neither his diary nor the visit
 * has noted a fault.
 */
using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;
using Vendral.Game.Tests;

namespace Vendral.Desktop.Tests;

public sealed class PlainContentTests
{
    /// <summary>Twenty battles with their chests, and what he buys in between.</summary>
    [Fact]
    public void A_player_lives_a_day_with_a_balance_that_changes_no_rule()
    {
        using var content = new PlainContent();
        using var visit = new Visit(content: content.Folder) { SeesBonuses = true, SeesOffers = true };
        var player = new LivingPlayer(visit);

        player.LiveDay();

        var day = player.Diary.Today;
        Assert.Empty(player.Diary.Faults);
        Assert.Empty(visit.Errors);
        // A day on which nothing happened would have no faults, either.
        Assert.True(day is { Wins: > 0, Cards.Count: > 0, Stronger.Count: > 0 });
    }
}
