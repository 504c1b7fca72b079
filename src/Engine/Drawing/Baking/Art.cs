using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>
/// A drawing as its artist wrote it. Where all of it lies in named groups, these are the parts of a figure, or single
/// icons, and become tin when they are baked; anything else stays as flat as it is drawn.
/// </summary>
sealed class Art
{
    const float Largest = 4096;

    readonly XElement root;
    readonly string svg;

    Art(string file, string svg)
    {
        this.svg = svg;
        try
        {
            root = XDocument.Parse(svg, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentException(file, Math.Max(1, e.LineNumber), e.Message);
        }
        Size =
            ReadSize((string?)root.Attribute("viewBox"))
            ?? throw new ContentException(
                file,
                ((IXmlLineInfo)root).LineNumber,
                $"expected a viewBox like \"0 0 240 240\", at most {Largest} large"
            );
        ArtCheck.Report(file, root);
        var shapes = root.Elements().Where(e => e.Name.LocalName != "defs").ToList();
        Parts = [.. shapes.Select(e => (string?)e.Attribute("id")).OfType<string>()];
        IsTin = Parts.Count == shapes.Count && shapes.All(s => s.Name.LocalName == "g");
    }

    public Vector2 Size { get; }

    public IReadOnlyList<string> Parts { get; }
    public bool IsTin { get; }

    public static Art Read(AssetFile file) => new(file.Name, file.Text);

    /// <summary>A crossed board, shown in place of a drawing that cannot be read.</summary>
    public static Art StandIn(string part, Vector2 size)
    {
        var (width, height) = ((int)size.X, (int)size.Y);
        return new(
            nameof(StandIn),
            $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">
              <g id="{part}">
                <g><rect x="{width / 6}" y="{height / 6}" width="{width * 2 / 3}" height="{height
                * 2
                / 3}" fill="#B3A9BE"/></g>
                <path d="M{width / 3} {height / 3}l{width / 3} {height / 3}m0 {-height / 3}l{-width / 3} {height / 3}"
                  stroke="#574D66" stroke-width="{width / 16}"/>
              </g>
            </svg>
            """
        );
    }

    /// <summary>The drawing in other colours, such as a side's for the one that stands for it.</summary>
    public string In(IEnumerable<(string Old, string New)> colours) =>
        colours.Aggregate(svg, (text, c) => text.Replace($"#{c.Old}", $"#{c.New}", StringComparison.OrdinalIgnoreCase));

    /// <summary>The drawing with one of its parts alone.</summary>
    public string Only(string part) =>
        new XElement(
            root.Name,
            root.Attributes(),
            root.Elements().Where(e => (string?)e.Attribute("id") is var id && (id == null || id == part))
        ).ToString(SaveOptions.DisableFormatting);

    static Vector2? ReadSize(string? viewBox) =>
        viewBox?.Split(' ') is ["0", "0", var across, var down]
        && float.TryParse(across, CultureInfo.InvariantCulture, out var width)
        && float.TryParse(down, CultureInfo.InvariantCulture, out var height)
        && (width, height) is (> 0 and <= Largest, > 0 and <= Largest)
            ? new(width, height)
            : null;
}
