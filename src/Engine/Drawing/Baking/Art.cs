using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>
/// A drawing as its artist wrote it. Where all of it lies in named groups, these are the parts of a figure, or single
/// icons, and become tin when they are baked; anything else stays as flat as it is drawn.
/// </summary>
sealed class Art
{
    readonly XElement root;
    readonly string svg;

    Art(AssetFile file)
    {
        svg = file.Text;
        try
        {
            root = XDocument.Parse(svg, LoadOptions.SetLineInfo).Root!;
            Size =
                (string?)root.Attribute("viewBox") is { } box && box.StartsWith("0 0 ", StringComparison.Ordinal)
                    ? Values.Read<Vector2>(box[4..])
                    : throw new ContentException(file.Name, 1, "expected a viewBox that starts with \"0 0\"");
        }
        catch (Exception e) when (e is XmlException or FormatException)
        {
            throw new ContentException(file.Name, (e as XmlException)?.LineNumber ?? 0, e.Message);
        }
        var shapes = root.Elements().Where(e => e.Name.LocalName != "defs").ToList();
        Parts = [.. shapes.Select(e => (string?)e.Attribute("id")).OfType<string>()];
        IsTin = Parts.Count == shapes.Count && shapes.All(s => s.Name.LocalName == "g");
    }

    public Vector2 Size { get; }

    public IReadOnlyList<string> Parts { get; }
    public bool IsTin { get; }

    public static Art Read(AssetFile file) => new(file);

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
}
