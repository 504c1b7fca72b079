using System.Numerics;

namespace Vendral.Engine;

/// <summary>
/// The boxes and letters that a game without a window would have shown, noted so that another one can bake them before
/// it shows them.
/// </summary>
public sealed class DrawingNotes
{
    /// <summary>Pictures. A size that is seen in fewer belongs to a box that was growing.</summary>
    const int Resting = 3;

    readonly Dictionary<(string Style, Vector2 Size, ControlState State), int> boxes = [];
    readonly HashSet<(string Font, Stamps.Kind Kind)> letters = [];
    readonly HashSet<(uint Width, uint Height)> layers = [];
    IEnumerator<Sprite?>? baked;

    /// <summary>
    /// The sizes, in pixels, of the pictures in between that fades needed. The card keeps such pictures in powers of two.
    /// </summary>
    public IEnumerable<Vector2> Layers => layers.Select(size => new Vector2(size.Width, size.Height));

    /// <summary>Notes how the interface of the present game looks now.</summary>
    public void Take() => Context.Current.Part<PainterState>().Note(this);

    /// <summary>Bakes one thing more for the present game. False when there is nothing left.</summary>
    public bool BakeNext()
    {
        baked ??= Bake().GetEnumerator();
        if (!baked.MoveNext())
            return false;
        baked.Current?.Find(0, true);
        return true;
    }

    internal void Add(Style style, Vector2 size, ControlState state) =>
        boxes[(style.Name, size, state)] = boxes.GetValueOrDefault((style.Name, size, state)) + 1;

    /// <summary>Those of the computer's own fonts are left out: only names of players have them.</summary>
    internal void Add(in Stamps.Kind letter)
    {
        if (Context.Current.Part<Fonts>().Names.Contains(letter.Face.Name))
            letters.Add((letter.Face.Name, letter with { Face = null! }));
    }

    internal void AddLayer(Vector2 size)
    {
        size = Vector2.Min(size, Screen.Size * Screen.Sharpness);
        layers.Add((BitOperations.RoundUpToPowerOf2((uint)size.X), BitOperations.RoundUpToPowerOf2((uint)size.Y)));
    }

    IEnumerable<Sprite?> Bake()
    {
        foreach (var ((style, size, state), pictures) in boxes)
            if (pictures >= Resting)
                yield return Styles.Get(style).Bake(size, state);
        var (fonts, stamps) = (Context.Current.Part<Fonts>(), Context.Current.Part<Stamps>());
        foreach (var (font, kind) in letters)
            yield return stamps.Find(kind with { Face = fonts[font] })?.Sprite;
    }
}
