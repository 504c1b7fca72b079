using System.Threading.Channels;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Makes ready what lies behind the buttons of the main menu while that stands idle: a page that is read, baked and
/// brought to the graphics card only after the click holds up several frames.
/// </summary>
public sealed class PagePreloader
{
    /// <summary>Of one frame of the menu.</summary>
    static readonly TimeSpan share = TimeSpan.FromMilliseconds(3);

    /// <summary>Of the main menu, the likeliest first.</summary>
    public static readonly IReadOnlyList<string> Entries =
    [
        "startBattleButton",
        "heroesButton",
        "shopButton",
        "castleButton",
        "questsButton",
        "passButton",
        "settingsButton",
        "clansButton",
        "calendarButton",
        "carouselButton",
        "openMine",
        "openTakings",
    ];

    readonly Dictionary<string, DrawingNotes> seen = [];
    readonly HashSet<string> ready = [];
    (Vector2 Window, string Language) present;
    CancellationTokenSource? rehearsal;

    /// <summary>
    /// Visits the pages in a game of its own, which only the whole program can start, and answers what each entry leads
    /// to, in their order. It is asked for one after another on the same thread.
    /// </summary>
    public Func<IEnumerable<string>, Vector2, string, IEnumerable<DrawingNotes>> Rehearse { get; set; } =
        (_, _, _) => [];

    /// <summary>Ends when the player leaves the menu; the next call goes on from there.</summary>
    public async Task Preload(IRouter router)
    {
        var wanted = (Screen.Size * Screen.Sharpness, VNGC.Localization.CurrentLanguageCode);
        if (present != wanted)
        {
            Stop();
            seen.Clear();
            present = wanted;
        }
        var missing = Entries.Where(entry => !ready.Contains(entry) && IsInSight(entry)).ToList();
        if (rehearsal == null && missing.Exists(entry => !seen.ContainsKey(entry)))
            Visit([.. missing.Where(entry => !seen.ContainsKey(entry))]).Forget();
        foreach (var entry in missing)
        {
            await Wait.Until(() => seen.ContainsKey(entry) || rehearsal == null || !IsIdle());
            if (!IsIdle() || !seen.TryGetValue(entry, out var notes))
                return;
            await notes.Bake(share, isSure: false);
            ready.Add(entry);
        }

        bool IsIdle() => !router.IsLoadingActive && router.CurrentRout.Value?.Is(RoutKeys.Hub.hubBattlePage) == true;

        bool IsInSight(string entry) =>
            router.CurrentRout.Value?.Node.Below<Control>().Any(control => control.Node.Name == entry) == true;
    }

    /// <summary>A battle needs the threads and the memory for itself, and has the pages give their pictures back.</summary>
    public void Stop()
    {
        ready.Clear();
        rehearsal?.Cancel();
        rehearsal = null;
    }

    async Task Visit(string[] pages)
    {
        var (window, language) = present;
        var stopping = rehearsal = new();
        var found = Channel.CreateUnbounded<DrawingNotes>();
        Task.Factory.StartNew(Walk, default, TaskCreationOptions.LongRunning, TaskScheduler.Default).Forget();
        try
        {
            foreach (var page in pages)
                if (await found.Reader.ReadAsync(stopping.Token) is var notes && !stopping.IsCancellationRequested)
                    seen[page] = notes;
        }
        finally
        {
            if (rehearsal == stopping)
                rehearsal = null;
        }

        void Walk()
        {
            try
            {
                foreach (var notes in Rehearse(pages, window, language))
                {
                    found.Writer.TryWrite(notes);
                    if (stopping.IsCancellationRequested)
                        break;
                }
                found.Writer.Complete();
            }
            catch (Exception e)
            {
                // the pages can do without
                found.Writer.Complete(e);
            }
        }
    }
}
