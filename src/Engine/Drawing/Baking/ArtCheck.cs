using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>Finds the slips in a drawing that its reader would pass over in silence, leaving a shape out.</summary>
public static class ArtCheck
{
    const int MostDepth = 16;

    static readonly string[] elements =
    [
        .. "svg g path circle ellipse rect line polyline polygon use".Split(' '),
        .. "defs linearGradient radialGradient stop clipPath mask title desc".Split(' '),
    ];

    public static void Add() =>
        Check.Add(
            "art",
            _ =>
            {
                foreach (var file in Assets.List("", ".svg"))
                    Check.OrStandIn<Art?>(() => Art.Read(file), () => null);
            }
        );

    /// <summary>
    /// Whether a drawing from outside can be baked: shapes alone, none of which fetches anything, stands for many others or
    /// lies too deep.
    /// </summary>
    public static bool IsHarmless(string svg)
    {
        try
        {
            using var reader = XmlReader.Create(
                new StringReader(svg),
                new() { DtdProcessing = DtdProcessing.Prohibit }
            );
            while (reader.Read())
                if (reader.Depth > MostDepth)
                    return false;
            return XDocument.Parse(svg).Descendants().All(IsHarmless)
                && Art.Read(new("", null, "", Encoding.UTF8.GetBytes(svg))) != null;
        }
        catch (Exception e) when (e is XmlException or ContentException)
        {
            return false;
        }
    }

    static bool IsHarmless(XElement element) =>
        elements.Contains(element.Name.LocalName)
        && element.Name.LocalName != "use"
        && element
            .Attributes()
            .All(a =>
                a.Name.LocalName is not ("href" or "style")
                && (!a.Value.Contains("url(") || a.Value.StartsWith("url(#"))
            );

    internal static void Report(string file, XElement drawing)
    {
        foreach (var element in drawing.DescendantsAndSelf())
        {
            // filters bring many elements of their own
            if (element.AncestorsAndSelf().Any(e => e.Name.LocalName == "filter"))
                continue;
            if (!elements.Contains(element.Name.LocalName))
                Tell(element, $"<{element.Name.LocalName}> is none of {string.Join(", ", elements)}");
            foreach (var attribute in element.Attributes())
                if (Expected(attribute.Name.LocalName, attribute.Value) is { } expected)
                    Tell(attribute, $"{attribute.Name}: expected {expected}");
        }

        void Tell(IXmlLineInfo at, string text) => Check.Report(new(file, at.LineNumber, text));
    }

    /// <summary>Null where the value is fine.</summary>
    static string? Expected(string attribute, string value) =>
        attribute switch
        {
            "d" when !IsPath(value) => "a path like \"M0 0L10 5Z\"",
            "fill" or "stroke" or "stop-color" when !IsPaint(value) => "a colour like #FFC53D",
            "x"
            or "y"
            or "cx"
            or "cy"
            or "r"
            or "rx"
            or "ry"
            or "width"
            or "height"
            or "stroke-width" when !float.TryParse(value.TrimEnd('%'), CultureInfo.InvariantCulture, out _) =>
                "a number",
            _ => null,
        };

    static bool IsPath(string text)
    {
        using var path = SKPath.ParseSvgPathData(text);
        return path != null;
    }

    static bool IsPaint(string text) =>
        text.StartsWith('#') ? SKColor.TryParse(text, out _) : text.StartsWith("url(") || text.All(char.IsLetter);
}
