using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// What a game without a window would have shown (boxes, letters, pictures, figures, and the templates of all that),
/// noted so that another one can make it ready before it shows it.
/// </summary>
public sealed partial class DrawingNotes
{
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

    /// <summary>How many things were noted.</summary>
    public int Count => templates.Count + boxes.Count + pictures.Count + figures.Count + letters.Count;

    /// <summary>How much of it is ready, from 0 to 1.</summary>
    public float Baked => baked / Math.Max(1f, Count);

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
        baked = 0;
        var oven = new Oven(this, share, nextFrame, isSure);
        await oven.ReadTemplates();
        await oven.BakeBoxes();
        await oven.BakePictures();
        await oven.Empty();
        await oven.PrepareFigures();
        await oven.StampLetters();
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
