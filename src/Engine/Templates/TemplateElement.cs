/*
 * Turns an XML element of a template into a recipe from which nodes can be built again and again.
 * The constructor finds the component types, parses the values of their fields, keeps references
 * as names and reads the child elements in the same way; most faults go to a report callback, so
 * that reading goes on. Build then calls Make, which starts from the used template if there is
 * one, adds components and values, builds the children and prototypes and ends with Bind. Bind
 * fills fields with objects by name, with TemplateNames as its index and TemplateRecord for nested
 * records.
 */
using System.Xml;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>
/// One element of a template, read once and built often. What can be known from the file alone (components, values of
/// attributes) is settled when it is read; names are looked up in what was built.
/// </summary>
sealed class TemplateElement
{
    /// <summary>
    /// The value is parsed once, when the file is read, and the same object is handed to the slot
    /// in every build.
    /// </summary>
    readonly record struct Setting(Type Component, TemplateSlot Slot, object? Value);

    /// <summary>
    /// Keeps a name and not an object, because the object exists only once a node is built. The
    /// line is for the fault if the name is not found then.
    /// </summary>
    readonly record struct Reference(Type Component, TemplateSlot Slot, string Name, int Line);

    /// <summary>These always say where the object is, whatever fields its components have.</summary>
    static readonly string[] places =
    [
        "anchor",
        "pivot",
        "size",
        "width",
        "height",
        "x",
        "y",
        "margin",
        "scale",
        "angle",
    ];

    readonly string file;
    readonly int line;
    readonly string name;
    readonly bool active = true;
    readonly bool isScope;
    readonly Type[] types = [];
    /// <summary>
    /// Stays null if the template is missing or would hold itself; the element then builds as an
    /// ordinary node.
    /// </summary>
    readonly string? uses;
    readonly TemplateShelf shelf;
    readonly List<(Action<Node, string> Apply, string Value, int Line)> placing = [];
    readonly List<Setting> settings = [];
    readonly List<Reference> references = [];
    readonly List<TemplateElement> children = [];
    readonly List<(string Name, TemplateElement Element)> prototypes = [];
    readonly List<(Type Component, TemplateSlot Slot, TemplateRecord Record)> records = [];

    public TemplateElement(XElement xml, string file, TemplateShelf shelf, Action<Fault> report)
    {
        (this.file, this.shelf, line) = (file, shelf, LineOf(xml));
        name = (string?)xml.Attribute("name") ?? "";
        var element = xml.Name.LocalName;
        if (element == "Use")
        {
            // TryUse comes last, so it is asked only about a template that exists.
            var used = (string?)xml.Attribute("template");
            if (used == null)
                report(new(file, line, "Use needs a template"));
            else if (Assets.Find(used, ".xml") == null)
                report(new(file, line, $"there is no template \"{used}\""));
            else if (!shelf.TryUse(used, report))
                report(new(file, line, $"\"{used}\" would hold itself"));
            else
                uses = used;
        }
        else if (shelf.Elements.TryGetValue(element, out var widget))
            types = widget;
        else
            report(new(file, line, $"unknown element {element}"));
        if ((string?)xml.Attribute("is") is { } behaviour)
        {
            // Behaviours go behind the types of the widget, and Find searches from the back, so
            // their fields are asked first.
            foreach (var part in behaviour.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (shelf.Components.TryGetValue(part, out var type))
                {
                    types = [.. types, type];
                    // a group of toggles, say, takes no names from the part of the game round it
                    isScope |=
                        type.Assembly != typeof(TemplateElement).Assembly
                        && !type.IsDefined(typeof(SharesNamesAttribute), true);
                }
                else
                    report(new(file, line, $"unknown component {part}"));
        }
        // a part of the game may stand in for the widget that it derives from
        types = [.. types.Where(t => !types.Any(other => other != t && other.IsSubclassOf(t)))];
        // The types have to be settled before this loop, because Read decides by them whether an
        // attribute is a field of a component.
        foreach (var attribute in xml.Attributes())
        {
            if (attribute.Name.LocalName is "name" or "is" or "template")
                continue;
            try
            {
                if (attribute.Name == "active")
                    active = Values.Read<bool>(attribute.Value);
                else
                    Read(attribute);
            }
            catch (FormatException e)
            {
                // One bad attribute costs only itself; the others are still read.
                report(new(file, LineOf(attribute), $"{attribute.Name}: {e.Message}"));
            }
        }
        foreach (var child in xml.Elements())
            ReadChild(child, report);
    }

    /// <summary>Shows only the name of a file that cannot be read.</summary>
    public bool IsStandIn { get; init; }

    /// <summary>All components that the object has from its templates, the game's own last.</summary>
    IEnumerable<Type> Types => uses == null ? types : shelf.Get(uses).Types.Concat(types);

    public Node Build(Node? parent, Action<Fault>? report)
    {
        // Make leaves the node switched off, and Active is set only after everything in it is
        // built and bound. Source is set here and not in Make, so a copy repeats the outermost
        // element with its own changes, not just the template it uses.
        var node = Make(parent, report ?? TemplateShelf.Tell, []);
        node.Source = Copy;
        node.Active = IsActive;
        return node;
    }

    /// <summary>
    /// Both have to agree: a Use can switch off a template that is on, but not switch on one that
    /// is off.
    /// </summary>
    bool IsActive => active && (uses == null || shelf.Get(uses).IsActive);

    Node Copy(Node? parent) => Build(parent, null);

    /// <summary>Builds all of it, but leaves it switched off.</summary>
    /// <param name="heirs">Parts that stand in here for those that they derive from.</param>
    Node Make(Node? parent, Action<Fault> report, Type[] heirs)
    {
        // The types of this element travel down as heirs. If the template asks for a base type and
        // the Use names one derived from it, the template creates the derived one at once, and the
        // loop below finds it there and adds no second.
        var node =
            uses != null ? shelf.Get(uses).Make(parent, report, [.. types, .. heirs]) : new Node(name, parent, false);
        if (name.Length > 0)
            node.Name = name;
        node.IsScope |= isScope;
        foreach (var type in types)
            if (!node.Components.Any(type.IsInstanceOfType))
                node.Add((Component)Activator.CreateInstance(Array.Find(heirs, type.IsAssignableFrom) ?? type, true)!);
        // The used template has been through its whole Make by now, so values set here win over
        // its own.
        foreach (var (component, slot, value) in settings)
            slot.Set(Of(node, component), value);
        // Runs in the order of the file, after the components are added, since an action may look
        // for one, as touch does for a Graphic. The text is parsed only here, so its faults come
        // up with each build.
        foreach (var (apply, value, at) in placing)
        {
            try
            {
                apply(node, value);
            }
            catch (FormatException e)
            {
                report(new(file, at, e.Message));
            }
        }
        // Children and prototypes have to exist before Bind, which looks up names among them.
        foreach (var child in children)
            child.Build(node, report);
        foreach (var (key, element) in prototypes)
        {
            // Built in Limbo and not below this node, so it is no child of it. It takes the name
            // of the Template element in place of its own.
            var prototype = element.Build(Scenes.Limbo, report);
            prototype.Name = key;
            (node.Prototypes ??= []).Add(prototype);
        }
        Bind(node, report);
        return node;
    }

    /// <summary>Gives components the objects that their fields, or the file, name.</summary>
    void Bind(Node node, Action<Fault> report)
    {
        // Saves the walk through all nodes below when there is nothing to bind. References can
        // exist without types, since an attribute on a Use may belong to a component of the
        // template.
        if (types.Length == 0 && references.Count == 0 && records.Count == 0)
            return;
        var names = new TemplateNames(node);
        foreach (var (component, slot, record) in records)
            record.AddTo(Of(node, component), slot, names, report);
        foreach (var (component, slot, key, at) in references)
            if (!slot.Fill(Of(node, component), names.All(key)))
                report(new(file, at, $"there is no {slot.Type.Name} named \"{key}\""));
        // Fields that are still empty after the explicit references look for an object with their
        // own name.
        foreach (var type in types)
        foreach (var slot in TemplateSlot.Named(type))
        {
            var owner = Of(node, type);
            // The order counts: a filled field is left alone, then the name is tried, and only a
            // field that still lacks its object is reported.
            if (slot.IsFilled(owner) || slot.Fill(owner, names.All(slot.Name)) || !slot.IsLacking(owner))
                continue;
            report(new(file, line, $"{type.Name} needs a {slot.Type.Name} named \"{slot.Name}\""));
        }
    }

    static Component Of(Node node, Type type)
    {
        // Accepts derived components too, since an heir may stand in for the type that the file
        // names.
        foreach (var component in node.Components)
            if (type.IsInstanceOfType(component))
                return component;
        throw new InvalidOperationException($"{node.Path} lost its {type.Name}.");
    }

    void Read(XAttribute attribute)
    {
        var (key, value, at) = (attribute.Name.LocalName, attribute.Value, LineOf(attribute));
        // The pattern does not match null, so this also tests whether a field was found. Names in
        // places skip the components, but "Emitter.size" is not among them and still reaches the
        // field.
        if (!places.Contains(key) && Find(key) is var (type, slot))
        {
            if (slot.IsObject)
                references.Add(new(type, slot, value, at));
            else
                settings.Add(new(type, slot, Values.Read(slot.Type, value)));
        }
        else if (shelf.Attributes.TryGetValue(key, out var apply))
        {
            // Kept as text, because the action needs a node to work on.
            placing.Add((apply, value, at));
        }
        else
        {
            throw new FormatException("nothing here reads this attribute");
        }
    }

    /// <summary>The field of a name; the game's own parts are asked first. "Emitter.size" names the part, too.</summary>
    (Type Type, TemplateSlot Slot)? Find(string key)
    {
        // For "Emitter.size" the dot is at 7, which gives the type Emitter and the field size.
        // Without a dot the index is -1, so the slice from 0 is the whole key and any type will
        // do.
        var dot = key.IndexOf('.');
        foreach (var type in Types.Reverse())
            if ((dot < 0 || type.Name == key[..dot]) && TemplateSlot.Find(type, key[(dot + 1)..]) is { } slot)
                return (type, slot);
        return null;
    }

    void ReadChild(XElement xml, Action<Fault> report)
    {
        var element = xml.Name.LocalName;
        if (element == "Template")
        {
            var key = (string?)xml.Attribute("name") ?? "";
            // Only the first element inside becomes the prototype; an empty Template adds none.
            prototypes.AddRange(xml.Elements().Take(1).Select(e => (key, new TemplateElement(e, file, shelf, report))));
            return;
        }
        // The case of the first letter decides: a small one means a record of a component, any
        // other a child object.
        if (!char.IsLower(element[0]))
        {
            children.Add(new(xml, file, shelf, report));
            return;
        }
        if (Find(element) is var (type, slot))
            records.Add((type, slot, new(xml, slot.ItemType, file, report)));
        else
            report(new(file, LineOf(xml), $"nothing here has records named {element}"));
    }

    internal static int LineOf(IXmlLineInfo xml) => xml.LineNumber;
}

/// <summary>The named objects below one, up to the next part of the game and it included.</summary>
sealed class TemplateNames
{
    /// <summary>
    /// The nodes of one name are in order of depth, nearest first, because the constructor walks
    /// level by level.
    /// </summary>
    readonly Dictionary<string, List<Node>> nodes = [];

    public TemplateNames(Node root)
    {
        var level = new Queue<Node>([root]);
        while (level.TryDequeue(out var node))
        {
            Add(node);
            // A nested scope is known by its own name, but what lies in it stays hidden. The root
            // is always entered, even if it is a scope itself.
            if (node != root && node.IsScope)
                continue;
            // Prototypes are added but not queued, so names inside them are not found from here.
            foreach (var prototype in node.Prototypes ?? [])
                Add(prototype);
            foreach (var child in node.Children)
                level.Enqueue(child);
        }
    }

    void Add(Node node)
    {
        if (node.Name.Length == 0)
            return;
        // Names are stored and looked up through the same Small, so both sides have to keep using
        // it.
        var key = TemplateSlot.Small(node.Name);
        if (!nodes.TryGetValue(key, out var list))
            nodes[key] = list = [];
        list.Add(node);
    }

    /// <summary>
    /// Gives an empty list for an unknown name, never null.
    /// </summary>
    public IReadOnlyList<Node> All(string name) =>
        nodes.TryGetValue(TemplateSlot.Small(name), out var list) ? list : [];
}

/// <summary>A plain record of a component, written as an element with the field's name.</summary>
sealed class TemplateRecord
{
    readonly Type type;
    readonly string file;
    readonly List<(TemplateSlot Slot, object? Value)> settings = [];
    readonly List<(TemplateSlot Slot, string Name, int Line)> references = [];
    readonly List<(TemplateSlot Slot, TemplateRecord Record)> records = [];

    public TemplateRecord(XElement xml, Type type, string file, Action<Fault> report)
    {
        (this.type, this.file) = (type, file);
        foreach (var attribute in xml.Attributes())
        {
            var line = TemplateElement.LineOf(attribute);
            try
            {
                // Unlike an element, a record has no general attributes to fall back on, so a name
                // without a field is a fault.
                if (TemplateSlot.Find(type, attribute.Name.LocalName) is not { } slot)
                    throw new FormatException($"{type.Name} has no such field");
                if (slot.IsObject)
                    references.Add((slot, attribute.Value, line));
                else
                    settings.Add((slot, Values.Read(slot.Type, attribute.Value)));
            }
            catch (FormatException e)
            {
                report(new(file, line, $"{attribute.Name}: {e.Message}"));
            }
        }
        foreach (var child in xml.Elements())
            if (TemplateSlot.Find(type, child.Name.LocalName) is { } slot)
                records.Add((slot, new(child, slot.ItemType, file, report)));
            else
                report(new(file, TemplateElement.LineOf(child), $"{type.Name} has no field {child.Name}"));
    }

    public void AddTo(object owner, TemplateSlot slot, TemplateNames names, Action<Fault> report)
    {
        // Each build gets a record of its own, so nodes built from the same template do not share
        // one.
        var record = Activator.CreateInstance(type, true)!;
        foreach (var (field, value) in settings)
            field.Set(record, value);
        foreach (var (field, key, line) in references)
            if (!field.Fill(record, names.All(key)))
                report(new(file, line, $"there is no {field.Type.Name} named \"{key}\""));
        // Inner records go into this one before it is handed to its owner, so the owner receives
        // it complete.
        foreach (var (field, inner) in records)
            inner.AddTo(record, field, names, report);
        // Repeated elements gather in a list in the order of the file; for a single field the last
        // one stays.
        if (slot.IsList)
            slot.Append(owner, new[] { record });
        else
            slot.Set(owner, record);
    }
}
