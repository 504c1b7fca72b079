/*
 * Turns the XML text of one style file into box and text styles, with one look for each control
 * state. The constructor parses the text, checks the colour names and sorts the elements into two
 * dictionaries, but reads no style yet. Box and Text read a style on its first request and keep
 * the result. Both go through Read, which calls ForEachState to gather the styles it was made from
 * and to run a StyleReader for the states that need one, with the built-in plain sheet to fall
 * back on.
 */
using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>The styles of one file by name. Each is read when it is first asked for.</summary>
sealed class StyleSheet : IDisposable
{
    /// <summary>
    /// Names both the built-in sheet and the styles in it. Read knows that sheet by this name and
    /// then gives the plain style, whatever name was asked for.
    /// </summary>
    const string Plain = "plain";

    readonly string file;
    readonly XElement root;
    readonly Dictionary<string, XElement> boxes = [];
    readonly Dictionary<string, XElement> texts = [];
    readonly Dictionary<string, Style> readBoxes = [];
    readonly Dictionary<string, TextStyle[]> readTexts = [];

    public StyleSheet(string file, string text)
    {
        this.file = file;
        root = Parse(text);
        Paths = root.Elements("Paths").Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value);
        var states = Enum.GetValues<ControlState>().Select(StyleReader.Suffix).ToArray();
        // A dot sets off a state, as in ink.pressed. StyleReader takes only names without a dot or
        // with the suffix of its state, so any other ending would go unused without a word.
        foreach (var colour in root.Descendants("Colours").Attributes())
            if (colour.Name.LocalName.Contains('.') && !states.Any(colour.Name.LocalName.EndsWith))
                throw Fault(colour, $"\"{colour.Name}\" ends with no state");
        foreach (var element in root.Elements())
        {
            if (element.Name.LocalName is "Colours" or "Paths")
                continue;
            var kind = element.Name.LocalName switch
            {
                "Box" => boxes,
                "Text" => texts,
                _ => throw Fault(element, $"<{element.Name}> is no Colours, Paths, Box or Text"),
            };
            // Boxes and texts are kept apart, so a box and a text may share a name, but two boxes
            // may not.
            if (!kind.TryAdd(element.Attribute("name")?.Value ?? "", element))
                throw Fault(element, "a style needs a name of its own");
        }
    }

    /// <summary>Paths that several styles draw, by name.</summary>
    public IReadOnlyDictionary<string, string> Paths { get; }

    public IReadOnlyCollection<string> Boxes => boxes.Keys;
    public IReadOnlyCollection<string> Texts => texts.Keys;

    public static StyleSheet StandIn() =>
        new(
            Plain,
            $"""
            <Styles>
              <Box name="{Plain}" radius="4"><Shape fill="#B3A9BE*.3" line="#574D66*.6" /></Box>
              <Text name="{Plain}" size="10" outline=".16" />
            </Styles>
            """
        );

    public Style Box(string name)
    {
        if (readBoxes.TryGetValue(name, out var style))
            return style;
        return readBoxes[name] = new(name, Read(name, sheet => sheet.boxes, reader => (reader.Box(), reader.Sink())));
    }

    public TextStyle Text(string name, ControlState state)
    {
        if (!readTexts.TryGetValue(name, out var styles))
            readTexts[name] = styles = Read(name, sheet => sheet.texts, reader => reader.Text() with { Name = name });
        return styles[(int)state];
    }

    public ContentException Fault(XObject at, string text) => new(file, ((IXmlLineInfo)at).LineNumber, text);

    /// <summary>Forgets the pixels of all boxes, which come again when they are drawn.</summary>
    public void GiveBack()
    {
        foreach (var style in readBoxes.Values)
            style.Dispose();
    }

    public void ForgetUnseen(long since)
    {
        foreach (var style in readBoxes.Values)
            style.ForgetUnseen(since);
    }

    public void Dispose() => GiveBack();

    XElement Parse(string text)
    {
        try
        {
            // Without SetLineInfo, Fault would have no line to tell.
            return XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentException(file, e.LineNumber, e.Message);
        }
    }

    /// <summary>A style with a fault looks plain, and so do all of a file that cannot be read.</summary>
    T[] Read<T>(string name, Func<StyleSheet, Dictionary<string, XElement>> kind, Func<StyleReader, T> read)
    {
        return file == Plain ? StandIn() : Check.OrStandIn(() => ForEachState(kind(this), name, read), StandIn);

        T[] StandIn()
        {
            // This is why kind is a function and not a dictionary: it has to pick the same sort of
            // style from another sheet.
            var plain = StyleSheet.StandIn();
            return plain.ForEachState(kind(plain), Plain, read);
        }
    }

    T[] ForEachState<T>(Dictionary<string, XElement> kind, string name, Func<StyleReader, T> read)
    {
        if (!kind.TryGetValue(name, out var element))
            throw new FormatException($"there is no style \"{name}\"");
        var family = new List<XElement> { element };
        // Follows "from" to the end, the nearest first: if a is made from b and b from c, the
        // family is a, b, c. A style that comes up twice would loop for ever, so it is a fault.
        while (element.Attribute("from") is { } from)
        {
            if (!kind.TryGetValue(from.Value, out element) || family.Contains(element))
                throw Fault(from, $"there is no style \"{from.Value}\" to begin with");
            family.Add(element);
        }
        // Shared by the readers of all states, since an attribute such as fill.pressed is marked
        // only by the reader for that state. The check for unread attributes therefore has to come
        // last.
        var known = new HashSet<XAttribute>();
        T Read(ControlState state) => read(new(this, root.Elements("Colours"), family, state, known));
        var normal = Read(ControlState.Normal);
        // most styles look the same in most states
        var attributes = family.SelectMany(e => e.DescendantsAndSelf()).Attributes().ToList();
        // A state is read by itself only if some attribute in the family ends with its suffix; the
        // others share the result of the normal one.
        var all = Enum.GetValues<ControlState>()
            .Select(s => attributes.Any(a => a.Name.LocalName.EndsWith(StyleReader.Suffix(s))) ? Read(s) : normal)
            .ToArray();
        // Only the style itself is checked, not those it was made from. Colours are left out
        // because the reader does not mark them as known.
        foreach (var attribute in family[0].DescendantsAndSelf().Where(e => e.Name != "Colours").Attributes())
            if (!known.Contains(attribute))
                throw Fault(attribute, $"nothing reads \"{attribute.Name}\" here");
        return all;
    }
}
