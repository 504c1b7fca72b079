// The native compiler makes code only for what it sees in use, and content, saves and servers' answers fill types that no
// code ever makes: a list of some struct, a converter for it. This lists them, from all that a class of the game can hold.
// Publishing.targets calls it:
// dotnet run --file NativeTypes.cs -- FOLDER-WITH-THE-ASSEMBLIES LIST

#:property PublishAot=false

using System.Collections;
using System.Reflection;
using System.Runtime.Loader;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using System.Xml.Linq;

const int FirstGenericType = 0x1B000001;
const int FirstGenericCall = 0x2B000001;

var folder = Path.GetFullPath(args[0]);
AssemblyLoadContext.Default.Resolving += (context, name) =>
    Path.Combine(folder, $"{name.Name}.dll") is var file && File.Exists(file)
        ? context.LoadFromAssemblyPath(file)
        : null;
var game = Directory
    .GetFiles(folder, "Vendral*.dll")
    .Select(AssemblyLoadContext.Default.LoadFromAssemblyPath)
    .ToHashSet();
var json = new JsonSerializerOptions { IncludeFields = true, TypeInfoResolver = new DefaultJsonTypeInfoResolver() };
var members = new HashSet<Type>();
var documents = new HashSet<Type>();
var needed = new HashSet<Type>();
var kindReader = game.SelectMany(assembly => assembly.GetTypes())
    .Single(type => type.FullName == "Vendral.GameCore.Core.KindConverter+Of`1");

foreach (var type in game.SelectMany(assembly => assembly.GetTypes()).Where(type => !type.Name.Contains('<')))
{
    AddMember(type);
    // a struct comes with the class that holds it: most others are components of battles
    if (type.IsClass)
        AddDocument(type);
}

// and what is read or written without ever being a member
foreach (var module in game.SelectMany(assembly => assembly.Modules))
{
    foreach (var type in Resolved(FirstGenericType, module.ResolveType))
        if (type.Name.Contains("AnonymousType"))
            AddDocument(type);
    foreach (var call in Resolved(FirstGenericCall, call => module.ResolveMethod(call)!))
    foreach (var type in call.GetGenericArguments())
        if (type.IsAssignableTo(typeof(IEnumerable)))
            AddDocument(type);
}

XNamespace directives = "http://schemas.microsoft.com/netfx/2013/01/metadata";
new XDocument(
    new XElement(
        directives + "Directives",
        new XElement(
            directives + "Application",
            from type in needed
            group type by type.Assembly.GetName().Name into assembly
            orderby assembly.Key
            select new XElement(
                directives + "Assembly",
                new XAttribute("Name", assembly.Key),
                from type in assembly
                let name = NameOf(type)
                orderby name
                select new XElement(
                    directives + "Type",
                    new XAttribute("Name", name),
                    IsOwn(type)
                        ? new XAttribute("Dynamic", "Required All")
                        : new XElement(directives + "Method", new XAttribute("Name", ".ctor"))
                )
            )
        )
    )
).Save(args[1]);

// Content fills all fields, private ones, too, and makes what they hold.
void AddMember(Type? type)
{
    if (type == null || !CanBeMade(type) || !members.Add(type))
        return;
    AddMember(type.GetElementType());
    Array.ForEach(type.GetGenericArguments(), AddMember);
    if (type.IsAssignableTo(typeof(IEnumerable)))
        Need(CollectionFor(type));
    if (!IsOwn(type))
        return;
    Need(type);
    AddMember(type.BaseType);
    foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        AddMember(field.FieldType);
}

// The serializer makes generic types of its own for each type that it reads or writes.
void AddDocument(Type? type)
{
    if (type == null || !CanBeMade(type) || !(IsOwn(type) || IsSystem(type)) || !documents.Add(type))
        return;
    Need(type.IsAssignableTo(typeof(IEnumerable)) ? CollectionFor(type) : type);
    AddDocument(Nullable.GetUnderlyingType(type));
    if (type.IsEnum)
        Need(kindReader.MakeGenericType(type));
    try
    {
        var info = json.GetTypeInfo(type);
        Need(info.GetType());
        Need(info.Converter.GetType());
        AddDocument(info.KeyType);
        AddDocument(info.ElementType);
        foreach (var member in info.Properties)
        {
            Need(member.GetType());
            AddDocument(member.PropertyType);
        }
    }
    catch (Exception e) when (e is InvalidOperationException or NotSupportedException)
    {
        // no JSON can hold it
    }
}

static bool CanBeMade(Type type) =>
    !type.ContainsGenericParameters
    && !type.IsByRef
    && !type.IsByRefLike
    && !type.IsPointer
    && !type.IsAssignableTo(typeof(Delegate));

// All references share their code; only values need some of their own.
void Need(Type type)
{
    if (type.IsGenericType && HasValues(type) && (IsOwn(type) || !type.IsAbstract))
        needed.Add(type);
}

static bool IsSystem(Type type) => type.Assembly.GetName().Name!.StartsWith("System.", StringComparison.Ordinal);

bool IsOwn(Type type) => game.Contains(type.Assembly);

static bool HasValues(Type type) => type.GetGenericArguments().Any(part => part.IsValueType || HasValues(part));

// What is made where a file fills such a member.
static Type CollectionFor(Type type) =>
    type.GetGenericArguments() switch
    {
        [var key, var value] => typeof(Dictionary<,>).MakeGenericType(key, value),
        [var item, ..] => typeof(List<>).MakeGenericType(item),
        [] => typeof(List<>).MakeGenericType(type.GetElementType() ?? typeof(object)),
    };

// What the code of an assembly refers to, by the numbers that the assembly has for it.
static IEnumerable<T> Resolved<T>(int first, Func<int, T> resolve)
    where T : class
{
    for (var token = first; ; token++)
    {
        T? found = null;
        try
        {
            found = resolve(token);
        }
        catch (ArgumentOutOfRangeException)
        {
            yield break;
        }
        catch (Exception e) when (e is BadImageFormatException or ArgumentException)
        {
            // stands in generic code itself
        }
        if (found != null)
            yield return found;
    }
}

static string NameOf(Type type) =>
    type.IsArray ? $"{NameOf(type.GetElementType()!)}[]"
    : !type.IsGenericType ? type.FullName!
    : $"{type.GetGenericTypeDefinition().FullName}[{string.Join(',', type.GetGenericArguments().Select(part => $"[{NameOf(part)}, {part.Assembly.GetName().Name}]"))}]";
