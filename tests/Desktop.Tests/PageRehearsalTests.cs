using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Views;
using Vendral.GameCore;

namespace Vendral.Desktop.Tests;

public sealed class PageRehearsalTests
{
    // nobody is told of a way that is shut, and its page would open late
    [Fact]
    public void All_pages_of_the_main_menu_are_reached_before_the_player() =>
        Assert.Equal(
            PagePreloader.Entries,
            PagePreloader
                .Entries.Zip(PageRehearsal.Play(PagePreloader.Entries, new(1280, 720), "ru"))
                .Where(page => page.Second.Count > 0)
                .Select(page => page.First)
        );

    [Fact]
    public void A_window_of_another_size_and_another_language_have_all_prepared_anew_while_the_menu_stands()
    {
        using var visit = new Visit();
        visit.OpenHub(HubTour.PlayForAWeek);
        var pages = Context.Current.Part<PagePreloader>();
        var plays = new List<(Vector2 Window, string Language)>();
        pages.Rehearse = (entries, window, language) =>
        {
            plays.Add((window, language));
            return entries.Select(_ => new DrawingNotes());
        };
        Prepare(() => pages.Preload(visit.Router).Forget());
        Prepare(() => visit.Stage.Resize(1920, 1080));
        Prepare(() => VNGC.Localization.CurrentLanguageCode = "ru");
        Assert.Equal([(new(1280, 720), "en"), (new(1920, 1080), "en"), (new(1920, 1080), "ru")], plays);

        void Prepare(Action begin)
        {
            var before = plays.Count;
            begin();
            visit.Stage.Until(() => plays.Count > before);
            visit.Stage.Run(.5f);
        }
    }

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
