using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>A drawing file as its artist wrote it. Its named groups are the parts of a figure, or single icons.</summary>
public sealed class Art
{
    readonly string svg;

    Art(AssetFile file)
    {
        svg = file.Text;
        try
        {
            var root = XDocument.Parse(svg).Root!;
            var box = ((string?)root.Attribute("viewBox") ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
            Size = box.Length == 4 ? Values.Read<Vector2>($"{box[2]} {box[3]}") : throw new FormatException("no viewBox");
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

    /// <summary>The drawing with colours replaced, such as a side's for the one that stands for them.</summary>
    public string In(IReadOnlyDictionary<string, string>? colours) =>
        colours?.Aggregate(svg, (text, c) => text.Replace($"#{c.Key}", $"#{c.Value}", StringComparison.OrdinalIgnoreCase))
        ?? svg;
}
