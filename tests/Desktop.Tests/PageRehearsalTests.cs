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
}
