using System.Diagnostics;
using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// What a game without a window would have shown (boxes, letters, pictures, figures, and the templates of all that),
/// noted so that another one can make it ready before it shows it.
/// </summary>
public sealed class DrawingNotes
{
    /// <summary>Pictures. A size that is seen in fewer belongs to a box that was growing.</summary>
    const int Resting = 3;

    /// <summary>Pictures that are baked before the first of them goes to the card: more would only fill the memory.</summary>
    const int Ahead = 32;

    readonly Dictionary<(string Style, Vector2 Size, ControlState State), int> boxes = [];
    readonly HashSet<(string Font, Stamps.Kind Kind)> letters = [];
    readonly HashSet<(string Key, float Width)> pictures = [];
    readonly HashSet<(string Look, string? Skin, float Scale, bool Mirrored)> figures = [];
    readonly HashSet<(uint Width, uint Height)> layers = [];
    readonly HashSet<string> templates = [];

    /// <summary>Screens give their figures back when they close, and so would find none.</summary>
    readonly Dictionary<string, Look?> kept = [];
    int baked;

    /// <summary>
    /// The sizes, in pixels, of the pictures in between that fades needed. The card keeps such pictures in powers of two.
    /// </summary>
    public IEnumerable<Vector2> Layers => layers.Select(size => new Vector2(size.Width, size.Height));

    /// <summary>How much of it is ready, from 0 to 1.</summary>
    public float Baked =>
        baked / Math.Max(1f, templates.Count + boxes.Count + pictures.Count + figures.Count + letters.Count);

    /// <summary>Notes how the interface of the present game looks now.</summary>
    public void Take()
    {
        Context.Current.Part<PainterState>().Note(this);
        templates.UnionWith(Context.Current.Part<TemplateShelf>().Known);
    }

    /// <summary>
    /// Makes all of it ready for the present game: other threads draw, and this one takes no more than its share of each
    /// frame, but for a single thing that takes longer.
    /// </summary>
    /// <param name="nextFrame">Ends in the next frame that has time for it.</param>
    /// <param name="isSure">It will be seen soon, so that other large pictures may give way to it.</param>
    public async Task Bake(TimeSpan share, Func<Task> nextFrame, bool isSure)
    {
        var busy = Stopwatch.StartNew();
        var pages = Context.Current.Part<Pages>();
        var opened = pages.Count;
        baked = 0;
        foreach (var template in Counted(templates))
        {
            Context.Current.Part<TemplateShelf>().Get(template);
            await Rest();
        }

        var begun = new Queue<Func<Task>>();
        var room = pages.Room;
        foreach (var ((style, size, state), seen) in Counted(boxes))
        {
            var pixels = size * Canvas.Scale * Screen.Sharpness;
            if (seen < Resting || !isSure && Pages.IsLarge(pixels) && (room -= (long)(pixels.X * pixels.Y)) < 0)
                continue;
            Bake();
            await Begin(async () =>
            {
                // asked for each time, since a window that changes its size has all baked anew
                Print? print = null;
                while (Bake() is { } sprite && (print = Lay(sprite, 0)) == null)
                    await NextFrame();
                (print?.Page as OwnPage)?.Wake();
            });

            Sprite? Bake() => Styles.Get(style).Bake(size, state, isSure);
        }
        foreach (var (key, width) in Counted(pictures))
        {
            if (Assets.Load<Sprite>(key) is not { } sprite)
                continue;
            var baking = sprite.Bake(width);
            await Begin(async () =>
            {
                await baking;
                Lay(sprite, width);
            });
        }
        while (begun.TryDequeue(out var end))
        {
            await end();
            await Rest();
        }

        foreach (var (key, skin, scale, mirrored) in Counted(figures))
        {
            if (!kept.TryGetValue(key, out var look))
                kept[key] = look = Assets.Load<Look>(key);
            await (look?.Prepare(skin, scale, mirrored, Book.Interface) ?? Task.CompletedTask);
            await Rest();
        }

        var (fonts, stamps) = (Context.Current.Part<Fonts>(), Context.Current.Part<Stamps>());
        foreach (var (font, kind) in Counted(letters))
        {
            stamps.Find(kind with { Face = fonts[font] })?.Sprite.Find(0, false);
            await Rest();
        }

        IEnumerable<T> Counted<T>(IEnumerable<T> things)
        {
            foreach (var thing in things)
            {
                yield return thing;
                baked++;
            }
        }

        Print? Lay(Sprite sprite, float width) => isSure ? sprite.Find(width, false) : sprite.Lay(width);

        async Task Begin(Func<Task> end)
        {
            begun.Enqueue(end);
            if (begun.Count > Ahead)
                await begun.Dequeue()();
            await Rest();
        }

        // a new page takes the card as long as some hundred pictures
        ValueTask Rest() => busy.Elapsed < share && pages.Count == opened ? default : NextFrame();

        async ValueTask NextFrame()
        {
            await nextFrame();
            opened = pages.Count;
            busy.Restart();
        }
    }

    /// <summary>Lets the figures go that it has made ready.</summary>
    public void Release()
    {
        foreach (var key in kept.Keys)
            Assets.Release(key);
        kept.Clear();
    }

    internal void Add(Style style, Vector2 size, ControlState state) =>
        boxes[(style.Name, size, state)] = boxes.GetValueOrDefault((style.Name, size, state)) + 1;

    /// <summary>Those of the computer's own fonts are left out: only names of players have them.</summary>
    internal void Add(in Stamps.Kind letter)
    {
        if (Context.Current.Part<Fonts>().Names.Contains(letter.Face.Name))
            letters.Add((letter.Face.Name, letter with { Face = null! }));
    }

    /// <summary>Those that no file holds come with boxes and letters.</summary>
    internal void Add(Sprite sprite, float width)
    {
        if (sprite.Key != null)
            pictures.Add((sprite.Key, width));
    }

    internal void Add(Look look, string? skin, float scale, bool mirrored) =>
        figures.Add((Look.Folder + look.Name, skin, scale, mirrored));

    internal void AddLayer(Vector2 size)
    {
        size = Vector2.Min(size, Screen.Size * Screen.Sharpness);
        layers.Add((BitOperations.RoundUpToPowerOf2((uint)size.X), BitOperations.RoundUpToPowerOf2((uint)size.Y)));
    }
}
