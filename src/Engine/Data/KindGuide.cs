/*
 * Describes by reflection what data files may hold, once as records to read and once as a JSON
 * schema. Names and slots come from KnownKinds, as they do when DataSet fills objects, and the
 * descriptions from the XML documentation that Summaries loads and keeps. Find describes one class
 * at a time. Schema recurses: Place chooses a form for a type, Reference and Define describe
 * classes, and Members leads back to Place for the slots. They share the definitions object handed
 * along, where a name that is present already ends the recursion.
 */
using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Vendral.Engine;

/// <summary>What authors can write in data files: every class that "$kind" may name, with its members.</summary>
public sealed class KindGuide
{
    readonly KnownKinds kinds = new();
    readonly Summaries summaries = new();

    /// <param name="Family">What it is one of; empty for a class of its own.</param>
    public sealed record Kind(string Name, string Family, string Summary, IReadOnlyList<Member> Members);

    /// <param name="Form">What belongs there, in words.</param>
    public sealed record Member(string Name, string Form, bool IsNeeded, string Summary);

    /// <summary>All whose name or family contains the word, by name.</summary>
    public IEnumerable<Kind> Find(string word = "") =>
        from type in kinds.All
        let kind = Describe(type)
        where $"{kind.Name} {kind.Family}".Contains(word, StringComparison.OrdinalIgnoreCase)
        orderby kind.Family, kind.Name
        select kind;

    Kind Describe(Type type)
    {
        // Only an instance shows which slots start out filled: as in DataSet, a needed slot that
        // is not null after construction may be left out. The constructor does run here, even a
        // private one, and it must take no arguments.
        var made = Activator.CreateInstance(type, true)!;
        return new(
            kinds.ShortName(type),
            KnownKinds.FamilyOf(type) is { } family && family != type ? family.Name : "",
            summaries.Of(type),
            [
                .. from slot in kinds.Slots(type).Values.Distinct()
                where slot.Name != "id"
                let isNeeded = slot.IsNeeded && slot.Get(made) == null
                orderby !isNeeded, slot.Name
                select new Member(slot.Name, Form(slot.Type), isNeeded, summaries.Of(slot)),
            ]
        );
    }

    /// <summary>
    /// Goes down through nested collections: a Dictionary&lt;string, int[]&gt; becomes "map of list
    /// of number".
    /// </summary>
    static string Form(Type type)
    {
        // A nullable number is no primitive itself, so without this it would be described by the
        // name of the wrapper.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return string.Join(" | ", Enum.GetNames(type));
        if (ItemOf(type) is { } item)
            return $"{(type.GetGenericArguments().Length == 2 ? "map" : "list")} of {Form(item)}";
        return type == typeof(bool) ? "true | false"
            : type == typeof(string) ? "text"
            : type.IsPrimitive ? "number"
            : type.Name;
    }

    /// <summary>
    /// Null means that the type is treated as a single thing. Text is enumerable too, but must not
    /// become a list of characters. The last generic argument is the item of a list and the value
    /// of a map.
    /// </summary>
    static Type? ItemOf(Type type) =>
        type == typeof(string) || !type.IsAssignableTo(typeof(IEnumerable)) ? null
        : type.IsArray ? type.GetElementType()
        : type.GetGenericArguments() is [.., var item] ? item
        : null;

    /// <summary>A JSON schema, with which an editor completes what is written and marks what is wrong.</summary>
    public JsonObject Schema()
    {
        var definitions = new JsonObject();
        // Must come before the result is built, since this call fills the definitions as it goes.
        var anything = Place(typeof(object), definitions);
        // A JSON node can have only one parent, so the second use of the reference needs a clone.
        return new()
        {
            ["$schema"] = "http://json-schema.org/draft-07/schema#",
            ["anyOf"] = new JsonArray(
                anything,
                new JsonObject { ["type"] = "array", ["items"] = anything.DeepClone() }
            ),
            ["definitions"] = definitions,
        };
    }

    /// <summary>What may stand where something of this type is wanted.</summary>
    JsonObject Place(Type type, JsonObject definitions)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Has to come before the test for primitives, as bool is one and would be offered as a
        // number.
        if (type == typeof(bool))
            return Of("boolean");
        if (type.IsPrimitive)
            return Of("number", "string");
        // Flags may be a list because DataSet joins the items with spaces before reading them.
        // Other enums are held to their names, or any number.
        if (type.IsEnum)
            return type.IsDefined(typeof(FlagsAttribute))
                ? Of("string", "array", "number")
                : Any(new JsonObject { ["enum"] = Texts(Enum.GetNames(type)) }, Of("number"));
        // Object is kept out so that it reaches Reference, where every kind fits it.
        if (type != typeof(object) && Values.Knows(type))
            return Of("string", "number", "array", "null");
        if (ItemOf(type) is not { } item)
            return Reference(type, definitions);
        var items = Place(item, definitions);
        return type.GetGenericArguments().Length == 2
            ? new() { ["type"] = "object", ["additionalProperties"] = items }
            // "units/*" is all of a folder
            : Any(new JsonObject { ["type"] = "array", ["items"] = items }, Of("string"));
    }

    JsonObject Reference(Type type, JsonObject definitions)
    {
        if (!definitions.ContainsKey(type.Name))
        {
            // before its members, which may lead back to it
            var definition = new JsonObject();
            definitions[type.Name] = definition;
            Define(type, definition, definitions);
        }
        // Each caller gets a new node to place in its own parent. A class with a field of its own
        // type finds its name taken on the second visit and gets just this reference.
        return new() { ["$ref"] = $"#/definitions/{type.Name}" };
    }

    /// <summary>An object of one of the fitting classes, or the name of another one.</summary>
    void Define(Type type, JsonObject definition, JsonObject definitions)
    {
        var fitting = kinds.All.Where(type.IsAssignableFrom).ToList();
        var cases = new JsonArray();
        // The condition also requires "$kind", because "properties" alone accepts an object that
        // lacks it, and then the members of all kinds would be demanded at once.
        foreach (var kind in fitting)
            cases.Add(
                new JsonObject
                {
                    ["if"] = new JsonObject
                    {
                        ["properties"] = new JsonObject
                        {
                            ["$kind"] = new JsonObject { ["enum"] = Texts(Names(kind)) },
                        },
                        ["required"] = Texts("$kind"),
                    },
                    ["then"] = new JsonObject { ["$ref"] = $"#/definitions/{Members(kind, definitions)}" },
                }
            );
        // Without "$kind" DataSet makes the field's own type, so its members apply then.
        if (!type.IsAbstract && type != typeof(object))
            cases.Add(
                new JsonObject
                {
                    ["if"] = new JsonObject { ["not"] = new JsonObject { ["required"] = Texts("$kind") } },
                    ["then"] = new JsonObject { ["$ref"] = $"#/definitions/{Members(type, definitions)}" },
                }
            );
        var whole = new JsonObject
        {
            ["type"] = "object",
            ["properties"] = new JsonObject
            {
                ["$kind"] = new JsonObject { ["enum"] = Texts(fitting.SelectMany(Names)) },
            },
            ["allOf"] = cases,
        };
        // A string stands for another object by its id, path or title.
        definition["anyOf"] = new JsonArray(whole, Of("string", "null"));
        if (KnownKinds.ListOf(type) != null)
            definition["anyOf"]!.AsArray().Add(Of("array"));

        // another's whole name is no short one
        IEnumerable<string> Names(Type kind) =>
            fitting.Exists(other => other != kind && other.Name == kinds.ShortName(kind))
                ? [kind.Name]
                : [kinds.ShortName(kind), kind.Name];
    }

    /// <summary>Answers the name of the definition.</summary>
    string Members(Type type, JsonObject definitions)
    {
        // The suffix keeps the members of "Guard" apart from the definition "Guard", which also
        // admits derived kinds and references.
        var name = $"{type.Name}.members";
        if (definitions.ContainsKey(name))
            return name;
        // These belong to no slot necessarily, yet would be marked as unknown since further
        // properties are forbidden. An empty schema accepts any value.
        var members = new JsonObject
        {
            ["$kind"] = new JsonObject(),
            ["id"] = new JsonObject(),
            ["inherits"] = new JsonObject(),
        };
        // Entered before the slots are walked, since one may lead back to this type; the members
        // are added to the same object afterwards.
        definitions[name] = new JsonObject
        {
            ["description"] = summaries.Of(type),
            ["properties"] = members,
            ["additionalProperties"] = false,
        };
        foreach (var (written, slot) in kinds.Slots(type))
        {
            var place = Place(slot.Type, definitions);
            // Draft 7 ignores what stands beside a "$ref", so the reference moves into "allOf" to
            // keep the description.
            if (summaries.Of(slot) is { Length: > 0 } summary)
                place = new() { ["description"] = summary, ["allOf"] = new JsonArray(place) };
            // Set rather than added, as a slot named "id" replaces the open entry above.
            members[written] = place;
        }
        return name;
    }

    static JsonObject Any(params JsonNode[] choices) => new() { ["anyOf"] = new JsonArray(choices) };

    static JsonObject Of(params string[] types) => new() { ["type"] = Texts(types) };

    /// <summary>
    /// Repeats are dropped because a class without a suffix has the same short and whole name.
    /// </summary>
    static JsonArray Texts(params IEnumerable<string> texts) => [.. texts.Distinct().Select(t => JsonValue.Create(t))];

    /// <summary>What the code says of its own classes and members, from the files beside the assemblies.</summary>
    sealed class Summaries
    {
        /// <summary>
        /// An assembly without a file is kept as an empty map, so the disk is asked once for each.
        /// </summary>
        readonly Dictionary<Assembly, Dictionary<string, string>> read = [];

        public string Of(Type type) => Find(type.Assembly, $"T:{Name(type)}");

        public string Of(Slot slot)
        {
            if (slot.NoEffect != null)
                return slot.NoEffect;
            var field = slot.Field;
            var owner = field.DeclaringType!;
            // The field behind an automatic property is called "<Title>k__BackingField", while the
            // documentation lists it as property "Title".
            var isProperty = field.Name[0] == '<';
            return Find(
                owner.Assembly,
                isProperty
                    ? $"P:{Name(owner)}.{field.Name[1..field.Name.IndexOf('>')]}"
                    : $"F:{Name(owner)}.{field.Name}"
            );
        }

        /// <summary>
        /// Documentation keys use the open generic type, and a dot where reflection writes a plus
        /// for nested classes.
        /// </summary>
        static string Name(Type type) =>
            (type.IsGenericType ? type.GetGenericTypeDefinition() : type).FullName!.Replace('+', '.');

        string Find(Assembly assembly, string key)
        {
            if (!read.TryGetValue(assembly, out var texts))
                read[assembly] = texts = Read(assembly);
            return texts.GetValueOrDefault(key, "");
        }

        static Dictionary<string, string> Read(Assembly assembly)
        {
            var file = Path.Combine(AppContext.BaseDirectory, $"{assembly.GetName().Name}.xml");
            if (!File.Exists(file))
                return [];
            return XDocument
                .Load(file)
                .Descendants("member")
                .Where(member => member.Element("summary") != null)
                .ToDictionary(member => member.Attribute("name")!.Value, member => Plain(member.Element("summary")!));
        }

        static string Plain(XElement summary)
        {
            // An empty element has no text of its own, so the end of its first attribute replaces
            // it: "T:Vendral.Engine.ILoaded" becomes "ILoaded". The list is needed since replacing
            // changes the tree being walked.
            foreach (var reference in summary.Descendants().Where(e => e.IsEmpty).ToList())
                reference.ReplaceWith(reference.Attributes().First().Value.Split('.', ':')[^1]);
            // Splitting at any white space and joining again turns the indented lines of a summary
            // into one.
            return string.Join(' ', summary.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        }
    }
}
