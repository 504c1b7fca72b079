using Vendral.Desktop.Tests.Players;
using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests;

/// <summary>The whole month is a benchmark.</summary>
public sealed class MonthTests
{
    /// <summary>With the battles that have to be won before.</summary>
    static readonly (string Entry, int Wins)[] entries =
    [
        ("clansPlace", 1),
        ("questsPlace", 2),
        ("minePlace", 4),
        ("passPlace", 5),
        ("takingsPlace", 9),
        ("carouselPlace", 17),
    ];

    [Fact]
    public void The_first_two_days_lead_a_new_player_through_the_game()
    {
        using var visit = new Visit
        {
            SeesBadges = true,
            SeesCalendar = true,
            SeesNewEnemies = true,
            SeesOffers = true,
            SeesServices = true,
        };
        var player = new LivingPlayer(visit);

        player.LiveDay();
        player.LiveDay();

        var (diary, first) = (player.Diary, player.Diary.Days[0]);
        Assert.Empty(diary.Faults);
        Assert.All(diary.Days.SelectMany(day => day.Popups), row => Assert.InRange(row.Count, 0, 2));
        Assert.Equal(entries, entries.Select(entry => (entry.Entry, diary.Met.GetValueOrDefault(entry.Entry))));
        Assert.Empty(new[] { "almanac", "watch posts", "bonuses", "a clan" }.Except(diary.Met.Keys));
        // one life of 21 battles, in which chance alone takes or gives three; the benchmark holds the balance itself
        Assert.InRange(first.Wins, first.Battles * .55, first.Battles);
        Assert.All(diary.Days, day => Assert.True(day.BroughtSomething));
    }
}
