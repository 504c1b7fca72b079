using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Views;

namespace Vendral.Desktop.Tests;

public sealed class PageRehearsalTests
{
    // a way that is shut would only be logged, and its page open late
    [Fact]
    public void All_pages_of_the_main_menu_are_reached_before_the_player() =>
        Assert.Equal(
            PagePreloader.Entries.Count,
            PageRehearsal.Play(PagePreloader.Entries, new(1280, 720), "ru").Count()
        );

    [Fact]
    public void One_that_fails_is_not_played_again_at_each_return_to_the_menu()
    {
        using var visit = new Visit();
        visit.OpenHub(HubTour.PlayForAWeek);
        var pages = Context.Current.Part<PagePreloader>();
        var plays = 0;
        pages.Rehearse = (_, _, _) => throw new FormatException($"no page behind the entry, {++plays}");
        for (var arrival = 0; arrival < 2; arrival++)
        {
            var preloading = pages.Preload(visit.Router);
            visit.Stage.Until(() => preloading.IsCompleted);
        }
        Assert.Equal(1, plays);
        visit.ExpectError("no page behind the entry, 1");
    }
}
