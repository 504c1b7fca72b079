using System.Xml.Linq;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// Reads how one style looks in one state. An attribute with the state's name behind it, such as
/// <c>fill.pressed</c>, holds over the plain one. A style made <c>from</c> another one takes over its attributes,
/// colours and layers; its own layers lie on top, or around the others where <c>Base</c> stands.
/// </summary>
sealed class StyleReader
{
    readonly StyleSheet sheet;
    readonly IReadOnlyList<XElement> family;
    readonly HashSet<XAttribute> known;
    readonly string suffix;
    readonly Dictionary<string, XAttribute> unread = [];
    readonly Dictionary<string, Colour[]> colours = [];

    /// <param name="family">The style and those that it was made from, the nearest first.</param>
    /// <param name="known">Collects the attributes that something reads.</param>
    public StyleReader(
        StyleSheet sheet,
        IEnumerable<XElement> shared,
        IReadOnlyList<XElement> family,
        ControlState state,
        HashSet<XAttribute> known
    )
    {
        (this.sheet, this.family, this.known) = (sheet, family, known);
        suffix = Suffix(state);
        var palettes = shared.Concat(family.Reverse().SelectMany(e => e.Elements("Colours"))).Attributes().ToList();
        foreach (var colour in palettes.Where(a => !a.Name.LocalName.Contains('.')))
            unread[colour.Name.LocalName] = colour;
        foreach (var colour in palettes.Where(a => a.Name.LocalName.EndsWith(suffix)))
            unread[colour.Name.LocalName[..^suffix.Length]] = colour;
    }

    public static string Suffix(ControlState state) => $".{state}".ToLowerInvariant();

    public TextStyle Text()
    {
        var plain = new TextStyle();
        Find(family, "from");
        return new()
        {
            Name = Read(family, "name", ""),
            Font = Read(family, "font", ReadFont, plain.Font),
            Size = Read(family, "size", plain.Size),
            Colour = Read(family, "colour", ReadColour, plain.Colour),
            Ink = Read(family, "ink", ReadColour, plain.Ink),
            Outline = Read(family, "outline", plain.Outline),
            Drop = Read(family, "drop", plain.Drop),
            Shine = Read(family, "shine", plain.Shine),
            // a matter of what a text is, not of its looks: who borrows those does not shout with them
            Caps = Read([family[0]], "caps", plain.Caps),
            Align = Read(family, "align", plain.Align),
            Leading = Read(family, "leading", plain.Leading),
        };
    }

    /// <summary>How far down what lies on the box goes with it.</summary>
    public Length Sink() => Read(family, "sink", Lengths.Read, Lengths.None);

    public StyleLayer Box()
    {
        Find(family, "name");
        Find(family, "from");
        return Layer(family, new RoundForm(), Layers(0));
    }

    /// <summary>The layers of one of the family, with those of the members behind it.</summary>
    IEnumerable<StyleLayer> Layers(int member)
    {
        if (member == family.Count)
            return [];
        var own = family[member].Elements().Where(e => e.Name != "Colours").ToList();
        if (own.All(e => e.Name != "Base"))
            return Layers(member + 1).Concat(own.Select(Layer));
        return own.SelectMany(e => e.Name == "Base" ? Layers(member + 1) : [Layer(e)]);
    }

    StyleLayer Layer(XElement element) => Layer([element], Form(element), element.Elements().Select(Layer));

    StyleLayer Layer(IReadOnlyList<XElement> at, Form form, IEnumerable<StyleLayer> inner) =>
        new()
        {
            Form = form,
            Inset = Read(at, "inset", Lengths.ReadSides, [Lengths.None, Lengths.None, Lengths.None, Lengths.None]),
            Right = Read(at, "right", Lengths.Read, Lengths.None),
            Down = Read(at, "down", Lengths.Read, Lengths.None),
            Radius = Read(at, "radius", Lengths.ReadAll, []),
            Flip = Read(at, "flip", false),
            Clip = Read(at, "clip", false),
            Fill = Brush(at, "fill"),
            Line = Brush(at, "line"),
            LineWidth = Read(at, "width", Lengths.Read, Lengths.One),
            Blur = Read(at, "blur", 0f),
            Blend = Read(at, "blend", SKBlendMode.SrcOver),
            Inner = [.. inner],
        };

    Form Form(XElement element)
    {
        XElement[] at = [element];
        return element.Name.LocalName switch
        {
            "Shape" => new RoundForm(),
            "Path" => new PathForm
            {
                Path = Read(at, "d", ReadPath, null) ?? throw sheet.Fault(element, "a path needs a \"d\""),
                At = Read(at, "at", default(Vector2)),
                Unit = Read(at, "unit", Lengths.ReadAll, [Lengths.One]),
                Every = Read(at, "every", Lengths.ReadAll, [Lengths.None]),
            },
            "Rays" => new RayForm { Count = Read(at, "count", 10), At = Read(at, "at", new Vector2(.5f)) },
            _ => throw sheet.Fault(element, $"<{element.Name}> is no layer: Shape, Path, Rays or Base"),
        };
    }

    Brush? Brush(IReadOnlyList<XElement> at, string name)
    {
        var colours = Read(at, name, ReadColours, []);
        var stops = Read(at, $"{name}-stops", ReadStops, null);
        if (stops != null && colours.Length > 0 && stops.Length != colours.Length)
            throw sheet.Fault(at[0], $"{name}: {colours.Length} colours have {stops.Length} stops");
        var toward = Read(at, $"{name}-toward", Toward.Down);
        var round = toward == Toward.Round;
        // what cannot be seen costs nothing
        return colours.All(c => c.A == 0)
            ? null
            : new(
                [.. colours.Select(c => (SKColor)c)],
                stops,
                toward,
                round ? Read(at, $"{name}-centre", new Vector2(.5f)) : default,
                round ? Read(at, $"{name}-reach", Lengths.ReadAll, [Lengths.Half, Lengths.Half]) : [],
                Find(at, "every") != null
            );
    }

    T Read<T>(IReadOnlyList<XElement> at, string name, T or) => Read(at, name, Values.Read<T>, or);

    T Read<T>(IReadOnlyList<XElement> at, string name, Func<string, T> read, T or) =>
        Find(at, name) is { } attribute ? Read(attribute, read) : or;

    T Read<T>(XAttribute attribute, Func<string, T> read)
    {
        try
        {
            return read(attribute.Value);
        }
        catch (FormatException e)
        {
            throw sheet.Fault(attribute, $"{attribute.Name}: {e.Message}");
        }
    }

    XAttribute? Find(IReadOnlyList<XElement> at, string name)
    {
        var found = at.Attributes(name + suffix).FirstOrDefault() ?? at.Attributes(name).FirstOrDefault();
        // a plain one that each state replaces is no mistake
        known.UnionWith(at.Attributes(name).Concat(at.Attributes(name + suffix)));
        return found;
    }

    Colour ReadColour(string text) =>
        ReadColours(text) is [var one] ? one : throw new FormatException($"\"{text}\" is not one colour");

    /// <summary>Shared colours or #RRGGBB, each with how much of it is seen: "ink*.5 #FFC53D".</summary>
    Colour[] ReadColours(string text) =>
        [
            .. from word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            let parts = word.Split('*')
            let alpha = parts.Length > 1 ? Values.Read<float>(parts[1]) : 1
            from colour in Named(parts[0])
            select colour.Fade(alpha),
        ];

    Colour[] Named(string name)
    {
        if (name.StartsWith('#') && Colour.TryParse(name, out var plain))
            return [plain];
        if (unread.Remove(name, out var attribute))
            colours[name] = Read(attribute, ReadColours);
        return colours.GetValueOrDefault(name)
            ?? throw new FormatException($"\"{name}\" is neither a shared colour nor one like #FFC53D");
    }

    static float[]? ReadStops(string text) => [.. text.Split(' ').Select(Values.Read<float>)];

    SKPath? ReadPath(string text) =>
        SKPath.ParseSvgPathData(sheet.Paths.GetValueOrDefault(text, text))
        ?? throw new FormatException($"\"{text}\" is no path");

    /// <summary>In a game a missing font costs only itself: others stand in for it.</summary>
    static string ReadFont(string text) =>
        !Check.Running || Context.Current.Part<Fonts>().Names.Contains(text)
            ? text
            : throw new FormatException($"there is no font \"{text}\"");
}
