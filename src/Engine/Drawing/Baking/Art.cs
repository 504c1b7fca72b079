using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>A drawing as its artist wrote it. The named groups are the parts of a figure, or single icons.</summary>
sealed class Art
{
    readonly string svg;
    readonly XElement root;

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
            Parts = [.. root.Elements().Select(e => (string?)e.Attribute("id")).OfType<string>()];
        }
        catch (Exception e) when (e is XmlException or FormatException)
        {
            throw new ContentException(file.Name, (e as XmlException)?.LineNumber ?? 0, e.Message);
        }
    }

    public Vector2 Size { get; }
    public IReadOnlyList<string> Parts { get; }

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
