/*
 * Turns the settable members of a class into slots, through which values are read, set and
 * appended without the caller knowing whether a field or a property lies behind. Named and Find
 * both draw on Of, which reflects over a type and caches the result in an order that decides
 * between namesakes. Fill picks what fits from a list of nodes, then hands it to Append for lists
 * or to Set for single values. A slot holds no owner, so one serves all instances of its class.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Vendral.Engine;

/// <summary>A field or property that a template can set by its name.</summary>
sealed class TemplateSlot
{
    /// <summary>
    /// Static and so shared between threads, hence concurrent. Two threads may both reflect over a
    /// new type, but only one array is kept.
    /// </summary>
    static readonly ConcurrentDictionary<Type, TemplateSlot[]> known = new();

    readonly FieldInfo? field;
    readonly PropertyInfo? property;
    readonly bool isNeeded;

    TemplateSlot(MemberInfo member, bool isNullable)
    {
        (field, property) = (member as FieldInfo, member as PropertyInfo);
        Type = field?.FieldType ?? property!.PropertyType;
        Name = member.Name;
        // Only arrays and exactly List<> count: Label[] and List<Label> both give the item type
        // Label, while IList<Label> is taken as a single value of its own type.
        IsList = Type.IsArray || Type.IsGenericType && Type.GetGenericTypeDefinition() == typeof(List<>);
        ItemType =
            Type.IsArray ? Type.GetElementType()!
            : IsList ? Type.GetGenericArguments()[0]
            : Type;
        IsObject =
            ItemType == typeof(Node) || ItemType.IsSubclassOf(typeof(Component)) || ItemType == typeof(Component);
        isNeeded = IsObject && !isNullable && member.GetCustomAttribute<OptionalAttribute>() == null;
    }

    public string Name { get; }
    public Type Type { get; }
    public Type ItemType { get; }
    public bool IsList { get; }

    /// <summary>Holds objects of the tree or their components.</summary>
    public bool IsObject { get; }

    /// <summary>What is filled by name without an attribute.</summary>
    public static IEnumerable<TemplateSlot> Named(Type type) => Of(type).Where(s => s.IsObject);

    /// <summary>Of namesakes an attribute sets the first: a property before a field, a derived class before its base.</summary>
    public static TemplateSlot? Find(Type type, string name) => Array.Find(Of(type), s => SameName(s.Name, name));

    public object? Get(object owner) => field != null ? field.GetValue(owner) : property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (field != null)
            field.SetValue(owner, value);
        else
            property!.SetValue(owner, value);
    }

    /// <summary>Empty although it may neither be null nor is marked optional.</summary>
    public bool IsLacking(object owner) => isNeeded && Get(owner) == null;

    /// <summary>
    /// Stricter than a null check: an empty collection counts as unfilled here, though IsLacking
    /// accepts it.
    /// </summary>
    public bool IsFilled(object owner) =>
        Get(owner) switch
        {
            null => false,
            ICollection list => list.Count > 0,
            _ => true,
        };

    /// <summary>Takes the objects, or the components that they carry; false where none fits.</summary>
    public bool Fill(object owner, IReadOnlyList<Node> nodes)
    {
        if (nodes.Count == 0)
            return false;
        var fitting = new List<object>();
        // A node gives at most one item, its first component that fits; nodes without one are
        // skipped.
        foreach (var node in nodes)
            if (ItemType == typeof(Node))
                fitting.Add(node);
            else if (node.Components.FirstOrDefault(ItemType.IsInstanceOfType) is { } component)
                fitting.Add(component);
        if (fitting.Count == 0)
            return false;
        // A list grows with each call, while a single member takes the first match and drops the
        // rest.
        if (IsList)
            Append(owner, fitting);
        else
            Set(owner, fitting[0]);
        return true;
    }

    public void Append(object owner, ICollection items)
    {
        var present = Get(owner) as IList;
        // Arrays are ILists too, but of fixed size, so they go on below. A List is extended in
        // place, without calling the setter.
        if (present is { IsFixedSize: false })
        {
            foreach (var item in items)
                present.Add(item);
            return;
        }
        // Null starts as empty. An array of two with three items added is replaced by a new one of
        // five.
        var all = new ArrayList(present ?? Array.Empty<object>());
        all.AddRange(items);
        if (Type.IsArray)
        {
            Set(owner, all.ToArray(ItemType));
            return;
        }
        var list = (IList)Activator.CreateInstance(Type)!;
        foreach (var item in all)
            list.Add(item);
        Set(owner, list);
    }

    /// <summary>Members of the class and those that it derives from, up to the engine's own base.</summary>
    static TemplateSlot[] Of(Type type) =>
        known.GetOrAdd(
            type,
            static type =>
            {
                const BindingFlags Own =
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
                var nullability = new NullabilityInfoContext();
                var slots = new List<TemplateSlot>();
                // Walks up level by level because reflection on a derived class leaves out private
                // fields of its bases. This also puts derived members first, as Find needs.
                for (
                    var level = type;
                    level != null && level != typeof(Component) && level != typeof(object);
                    level = level.BaseType
                )
                {
                    foreach (var property in level.GetProperties(Own))
                        if (property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0)
                            slots.Add(
                                new(property, nullability.Create(property).WriteState != NullabilityState.NotNull)
                            );
                    // Names with '<' are backing fields of auto-properties, which would bypass the
                    // setter's visibility. Unknown nullability counts as nullable, so unannotated
                    // code is never lacking.
                    foreach (var field in level.GetFields(Own))
                        if (!field.Name.StartsWith('<') && !typeof(Delegate).IsAssignableFrom(field.FieldType))
                            slots.Add(new(field, nullability.Create(field).ReadState != NullabilityState.NotNull));
                }
                return [.. slots];
            }
        );

    /// <summary>Content begins names small, code may begin them large.</summary>
    public static string Small(string name) =>
        char.IsUpper(name[0]) ? char.ToLowerInvariant(name[0]) + name[1..] : name;

    /// <summary>
    /// Only the first letter's case is ignored: "Title" matches "title", "TITLE" does not.
    /// </summary>
    static bool SameName(string member, string name) => Small(member) == Small(name);
}
