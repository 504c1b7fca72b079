using System.Threading.Channels;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Makes ready what lies behind the buttons of the main menu while that stands idle: a page that is read, baked and
/// brought to the graphics card only after the click holds up several frames.
/// </summary>
public sealed class PagePreloader : IDisposable
{
    /// <summary>Of one frame of the menu.</summary>
    static readonly TimeSpan share = TimeSpan.FromMilliseconds(3);

    /// <summary>
    /// What is clicked, from the main menu on, the likeliest first; but before all others the mine, whose hill takes the
    /// longest to bake.
    /// </summary>
    public static readonly IReadOnlyList<string> Entries =
    [
        "openMine",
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
        "openTakings",
        "heroesButton guard infoButton",
        "heroesButton postsButton",
        "heroesButton almanacButton",
        "castleButton bonusesButton",
        "passButton showInfoAlertButton",
        "startBattleButton mainLeaguesButton",
        "carouselButton descriptionButton",
        "settingsButton openLanguagesPanel",
    ];

    /// <summary>Seconds. A window whose border is dragged has another size in every frame.</summary>
    const float Settling = 1;

    readonly Dictionary<string, DrawingNotes> seen = [];
    readonly HashSet<string> ready = [];
    IRouter router = null!;

    /// <summary>Pages are baked for a size and with the words of a language.</summary>
    (Vector2 Window, string Language) preparedFor;
    CancellationTokenSource? rehearsal;
    CancellationTokenSource? baking;

    /// <summary>
    /// Visits the pages in a game of its own, which only the whole program can start, and answers what each entry leads
    /// to, in their order. It is asked for one after another on the same thread.
    /// </summary>
    public Func<IEnumerable<string>, Vector2, string, IEnumerable<DrawingNotes>> Rehearse { get; set; } =
        (_, _, _) => [];

    static (Vector2, string) Present => (Screen.Size * Screen.Sharpness, VNGC.Localization.CurrentLanguageCode);

    /// <summary>The player looks at the main menu, as it was when this began.</summary>
    bool IsIdle =>
        !router.IsLoadingActive
        && router.CurrentRout.Value?.Is(RoutKeys.Hub.hubBattlePage) == true
        && preparedFor == Present;

    /// <summary>
    /// Rests while the player is elsewhere. Called again whenever he comes back, since there may be other entries. In a window
    /// of another size or in another language it begins anew by itself.
    /// </summary>
    public async Task Preload(IRouter router)
    {
        this.router = router;
        if (preparedFor != Present)
        {
            Stop();
            seen.Clear();
            preparedFor = Present;
        }
        baking?.Cancel();
        var token = (baking = new()).Token;
        BeginAnew(token).Forget();
        var missing = Entries.Where(entry => !ready.Contains(entry) && IsInSight(entry)).ToList();
        if (rehearsal == null && missing.Exists(entry => !seen.ContainsKey(entry)))
            Visit([.. missing.Where(entry => !seen.ContainsKey(entry))]).Forget();
        if (ready.Count == 0 && Device.HasWindow)
            RehearseDrawing(token).Forget();
        // what battles and screens have left
        await KeepBudget(token);
        foreach (var entry in missing)
        {
            await Wait.Until(() => IsIdle && (seen.ContainsKey(entry) || rehearsal == null), token);
            if (!seen.TryGetValue(entry, out var notes))
                return;
            await notes.Bake(share, () => NextIdleFrame(token), isSure: false);
            ready.Add(entry);
        }
        // not after each entry, which would hold up the next ones
        await KeepBudget(token);
    }

    /// <summary>A battle needs the threads and the memory for itself, and has the pages give their pictures back.</summary>
    public void Stop()
    {
        ready.Clear();
        foreach (var notes in seen.Values)
            notes.Release();
        baking?.Cancel();
        rehearsal?.Cancel();
        rehearsal = null;
    }

    public void Dispose() => Stop();

    async Task BeginAnew(CancellationToken token)
    {
        await Wait.Until(() => preparedFor != Present, token);
        await Wait.Seconds(Settling, Loop.Real, token);
        await Preload(router);
    }

    async Task KeepBudget(CancellationToken token)
    {
        await Wait.Until(() => IsIdle, token);
        await Painter.KeepBudget(share, () => NextIdleFrame(token));
    }

    async Task NextIdleFrame(CancellationToken token)
    {
        await Painter.NextPicture(token);
        await Wait.Until(() => IsIdle, token);
    }

    bool IsInSight(string entry) =>
        router.CurrentRout.Value?.Node.Below<Control>().Any(control => control.Node.Name == entry.Split(' ')[0])
        == true;

    /// <summary>On a canvas behind the main menu, which hides all of it; in the world it would open the pages of the battle.</summary>
    async Task RehearseDrawing(CancellationToken token)
    {
        // what grows or fades needs a picture in between as large as the screen
        var drawing = new DrawingRehearsal([Screen.Size * Screen.Sharpness]) { IsSeen = true, On = false };
        var stage = new Node(nameof(DrawingRehearsal), Scenes.Persistent);
        stage.Add(new Canvas { Order = int.MinValue });
        stage.Add(drawing);
        try
        {
            await Wait.Until(() => (drawing.On = IsIdle) && drawing.IsOver, token);
        }
        finally
        {
            stage.Destroy();
        }
    }

    async Task Visit(string[] pages)
    {
        var (window, language) = preparedFor;
        var stopping = rehearsal = new();
        var found = Channel.CreateUnbounded<DrawingNotes>();
        Task.Factory.StartNew(Walk, default, TaskCreationOptions.LongRunning, TaskScheduler.Default).Forget();
        try
        {
            foreach (var page in pages)
            {
                var notes = await found.Reader.ReadAsync(stopping.Token);
                stopping.Token.ThrowIfCancellationRequested();
                seen[page] = notes;
            }
        }
        catch (ChannelClosedException e)
        {
            // it would fail each time that the player comes back, and the pages can do without
            Log.Error(nameof(PagePreloader), e.InnerException ?? e);
            foreach (var page in pages)
                seen.TryAdd(page, new());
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
                found.Writer.Complete(e);
            }
        }
    }
}
