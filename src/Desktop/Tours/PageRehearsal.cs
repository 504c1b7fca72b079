using Vendral.Game.UI.Hub;
using Vendral.GameCore;

namespace Vendral.Desktop.Tours;

/// <summary>A visit to the pages behind the main menu that nobody sees, so that they open at once for the player.</summary>
static class PageRehearsal
{
    /// <summary>Seconds until all of a page has come.</summary>
    const float Arrival = 1;

    const int Pictures = 20;

    /// <summary>Answers what each entry leads to, in a window of this size and in this language.</summary>
    public static IEnumerable<DrawingNotes> Play(IEnumerable<string> entries, Vector2 window, string language)
    {
        using var visit = new Visit(window);
        visit.OpenHub(HubTour.PlayForAWeek);
        Scenes.Persistent.Below<HubPopupsHost>().Single().Remove();
        HubTour.FillEntries();
        VNGC.Localization.CurrentLanguageCode = language;
        visit.Stage.Run(Arrival);
        foreach (var entry in entries)
            yield return Look(visit, entry);
    }

    static DrawingNotes Look(Visit visit, string entry)
    {
        var notes = new DrawingNotes();
        foreach (var button in entry.Split(' '))
        {
            // nothing to open: a castle without bonuses has no button for them
            if (visit.Stage.Find(button) == null)
            {
                notes = new();
                break;
            }
            visit.Stage.Click(button);
            visit.Stage.Until(() => !visit.Router.IsLoadingActive);
            for (var picture = 0; picture < Pictures; picture++)
            {
                visit.Stage.Run(Arrival / Pictures);
                notes.Take();
            }
        }
        HubTour.DismissPopups(visit);
        return notes;
    }
}
