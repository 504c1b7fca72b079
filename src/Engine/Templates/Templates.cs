using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>
/// Builds objects from XML files, so that screens, widgets and figures are content. An element is an object with its
/// widget; "is" adds components of the game, whose fields are filled by name from the elements below.
/// </summary>
public static class Templates
{
    const string StyleFile = "ui/styles";

    static TemplateShelf Shelf => Context.Current.Part<TemplateShelf>();

    /// <summary>
    /// Builds the template with a content key. It becomes active only when it is whole. A fault in the file is logged
    /// and costs what it names, not the screen.
    /// </summary>
    public static Node Build(string key, Node? parent = null)
    {
        var template = Shelf.Get(key);
        var node = template.Build(parent, null);
        // the stand-in of a whole screen would else be a speck in the world
        if (template.IsStandIn && key.StartsWith("ui/") && parent is null or { Parent: null } && parent != Scenes.Limbo)
            node.Add<Canvas>();
        return node;
    }

    /// <summary>Builds it and answers its component of this class.</summary>
    public static T Build<T>(string key, Node? parent = null)
        where T : class =>
        Build(key, parent) is var node && node.Get<T>() is { } found
            ? found
            : throw new InvalidOperationException($"\"{key}\" has no {typeof(T).Name} at its root.");

    /// <summary>Lets files name all components of an assembly; they can name no others.</summary>
    public static void Know(Assembly assembly) => Shelf.Know(assembly);

    /// <summary>An attribute that any element may have.</summary>
    public static void Attribute(string name, Action<Node, string> apply) => Shelf.Attributes[name] = apply;

    /// <summary>Reads all files anew at their next use.</summary>
    public static void Reload() => Shelf.Forget();

    /// <summary>Builds every template below some content folders and reports what is wrong with it.</summary>
    public static void CheckAll(Action<Fault> report)
    {
        foreach (var file in Shelf.Folders.SelectMany(f => Assets.List(f, ".xml")))
        {
            if (file.Key != StyleFile)
                Shelf.Get(file.Key, report).Build(Scenes.Limbo, report).Destroy();
        }
    }
}

sealed class TemplateShelf
{
    readonly Dictionary<string, TemplateElement> read = [];
    readonly HashSet<string> reading = [];

    public readonly string[] Folders = ["ui", "views"];
    public readonly Dictionary<string, Type[]> Elements = new()
    {
        ["Node"] = [],
        ["Canvas"] = [typeof(Canvas)],
        ["Panel"] = [typeof(Panel)],
        ["Image"] = [typeof(Image)],
        ["Text"] = [typeof(Label)],
        ["Button"] = [typeof(Panel), typeof(Button)],
        ["Toggle"] = [typeof(Panel), typeof(Toggle)],
        ["Slider"] = [typeof(Panel), typeof(Slider)],
        ["Field"] = [typeof(Panel), typeof(Field)],
        ["Choice"] = [typeof(Panel), typeof(Choice)],
        ["Scroll"] = [typeof(Image), typeof(Mask), typeof(Scroll)],
        ["Row"] = [typeof(Row)],
        ["Column"] = [typeof(Column)],
        ["Cells"] = [typeof(Cells)],
        ["Mirror"] = [typeof(Mirror)],
    };
    public readonly Dictionary<string, Type> Components = [];
    public readonly Dictionary<string, Action<Node, string>> Attributes = NodeAttributes.All();

    public TemplateShelf()
    {
        Know(typeof(TemplateShelf).Assembly);
        Values.Add(name => Styles.Get(name));
        Values.Add(name => Styles.Text(name));
        Check.Add("templates", Templates.CheckAll);
    }

    /// <summary>Whatever was read, and before it all that it uses.</summary>
    public IReadOnlyCollection<string> Known => read.Keys;

    public void Know(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !type.IsGenericTypeDefinition)
                Components[type.Name] = type;
    }

    public TemplateElement Get(string key, Action<Fault>? report = null)
    {
        if (read.TryGetValue(key, out var element) && report == null)
            return element;
        reading.Add(key);
        try
        {
            return read[key] = Read(key, report ?? Tell);
        }
        finally
        {
            reading.Remove(key);
        }
    }

    /// <summary>Reads a template that another one uses; false where that would never end.</summary>
    public bool TryUse(string key, Action<Fault> report)
    {
        if (reading.Contains(key))
            return false;
        if (!read.ContainsKey(key))
            Get(key, report);
        return true;
    }

    public void Forget() => read.Clear();

    public static void Tell(Fault fault) => Log.Error("Templates", fault.ToString());

    TemplateElement Read(string key, Action<Fault> report)
    {
        try
        {
            if (Assets.Find(key, ".xml") is not { } file)
                throw new ContentException($"{key}.xml", 0, "there is no such template");
            var text = XDocument.Parse(file.Text, LoadOptions.SetLineInfo);
            return new(text.Root!, file.Name, this, report);
        }
        catch (XmlException e)
        {
            report(new($"{key}.xml", Math.Max(1, e.LineNumber), e.Message));
        }
        catch (ContentException e)
        {
            foreach (var fault in e.Faults)
                report(fault);
        }
        XAttribute[] standIn = [new("text", $"{key.Split('/')[^1]}?"), new("size", "80 20")];
        return new(new("Text", standIn), key, this, report) { IsStandIn = true };
    }
}
