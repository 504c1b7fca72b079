using System.Collections;

namespace Vendral.Engine;

/// <summary>
/// What authors wrote in the JSON files of some content folders, as objects that refer to each other. A file holds one
/// object, or a list of them.
/// <list type="bullet">
/// <item>"$kind" names the class where the field does not say it: by its whole name, or by the short one where
/// that fits no other class.</item>
/// <item>Members fill the fields of the same name, private ones, too; unknown and missing ones are faults.</item>
/// <item>"id" is the file's name unless it is given. Inner objects get one made of their owner's and their own name.</item>
/// <item>A text in place of an object refers to another one by its id or its path below the folder ("units/guard"), or
/// else by its title, and everyone gets the same object. "units/*" in place of a list is all of a folder.</item>
/// <item>"inherits" takes over all that another object says, wherever the heir says nothing else. Files whose name
/// begins with "_" are only there to be inherited. In their texts {name} and {NAME} stand for the heir's file name, or its id in a list.</item>
/// </list>
/// </summary>
public sealed class DataSet
{
    readonly Dictionary<string, Entry> byKey = [];
    readonly Dictionary<string, List<Entry>> byId = [];
    readonly Dictionary<Type, Entry?> byClass = [];
    readonly List<Entry> entries = [];
    readonly Dictionary<string, Fault> unreadable = [];
    readonly KnownKinds kinds = new();
    readonly List<ILoaded> unfinished = [];
    readonly List<object> made = [];
    int depth;

    /// <summary>
    /// Reads the files; the objects are made when they are first asked for. A file that cannot be read at all is
    /// reported, and fails only those who ask for what it may have held.
    /// </summary>
    public DataSet(params string[] folders)
    {
        var authored = Context.Current.Part<AuthoredFolders>();
        foreach (var file in folders.SelectMany(authored.Read))
            if ((file.Fault ?? TryAdd(file.Key, file.Root!)) is { } fault)
            {
                unreadable[file.Key] = fault;
                Check.Report(fault);
            }
    }

    /// <summary>Data sets made from now on read the files again; those that are there stay as they are.</summary>
    public static void Reload() => Context.Current.Part<AuthoredFolders>().Forget();

    /// <summary>
    /// The one object of exactly this class, or null; two are a fault. Kinds that this program lacks do not matter.
    /// </summary>
    public T? Get<T>()
        where T : class
    {
        if (!byClass.TryGetValue(typeof(T), out var found))
        {
            var all = entries.FindAll(e =>
                !e.IsBase && kinds.CanMean(Whole(e)["$kind"]?.Text ?? "", typeof(T)) && KindOf(e) == typeof(T)
            );
            if (all.Count > 1)
                throw all[1].Source.Fault($"{all[0].Source.File} holds the {typeof(T).Name} already");
            byClass[typeof(T)] = found = all.FirstOrDefault();
        }
        if (found == null && unreadable.Count > 0)
            throw new ContentException([.. unreadable.Values]);
        return found == null ? null : (T)Make(found);
    }

    /// <summary>An object by its id or its path below the folder; null when there is none of this class.</summary>
    public T? Get<T>(string id)
        where T : class => Find(id, typeof(T)) is { } found ? Make(found) as T : null;

    /// <summary>All objects of a class or derived from it, in the order of their files.</summary>
    public IEnumerable<T> All<T>()
        where T : class =>
        entries.Where(e => !e.IsBase && typeof(T).IsAssignableFrom(KindOf(e))).Select(e => (T)Make(e));

    /// <summary>All that was made until now, inner objects included.</summary>
    public IReadOnlyList<object> Made => made;

    /// <summary>Makes every object and answers what is wrong with them.</summary>
    public IReadOnlyList<Fault> Faults()
    {
        var faults = unreadable.Values.ToList();
        var ids = new Dictionary<(string, Type), Entry>();
        foreach (var entry in entries.Where(e => !e.IsBase))
        {
            try
            {
                Make(entry);
                if (!ids.TryAdd((entry.Id, KindOf(entry)), entry))
                    throw entry.Source.Fault($"\"{entry.Id}\" is the id of {ids[(entry.Id, KindOf(entry))].Key}, too");
            }
            catch (ContentException e)
            {
                faults.AddRange(e.Faults);
            }
        }
        return [.. faults.Distinct()];
    }

    /// <summary>Something is wrong with an object that only shows in its use; it is told with the place of the object.</summary>
    public ContentException Fault(object made, string text) =>
        entries.Find(e => e.Made == made)?.Source.Fault(text) ?? new ContentException("", 0, text);

    sealed class Entry(string key, string id, Authored source)
    {
        public string Key => key;
        public string Id => id;
        public bool IsBase => key[(key.LastIndexOf('/') + 1)..].StartsWith('_');
        public Authored Source => source;

        /// <summary>With what it inherits; made when it is first needed.</summary>
        public Authored? Whole;
        public object? Made;
    }

    Fault? TryAdd(string key, Authored root)
    {
        try
        {
            Add(key, root);
            return null;
        }
        catch (ContentException e)
        {
            return e.Faults[0];
        }
    }

    void Add(string key, Authored root)
    {
        if (root.Items == null)
            Add(key, root["id"]?.Text ?? key[(key.LastIndexOf('/') + 1)..], root);
        foreach (var item in root.Items ?? [])
        {
            var id = item["id"]?.Text ?? throw item.Fault("an entry needs an \"id\"");
            Add($"{key}#{id}", id, item);
        }
    }

    void Add(string key, string id, Authored source)
    {
        var entry = new Entry(key, id, source);
        if (!byKey.TryAdd(key, entry))
            throw source.Fault($"the path \"{key}\" is taken by {byKey[key].Source.File}");
        entries.Add(entry);
        if (entry.IsBase)
            return;
        if (!byId.TryGetValue(id, out var others))
            byId[id] = others = [];
        others.Add(entry);
    }

    /// <summary>By path or id. Things of different kinds may share an id; where nothing is of the kind, any will do.</summary>
    Entry? Find(string name, Type kind)
    {
        if (unreadable.TryGetValue(name, out var fault))
            throw new ContentException([fault]);
        var found = byId.GetValueOrDefault(name, []).AsEnumerable();
        if (byKey.GetValueOrDefault(name) is { IsBase: false } one)
            found = found.Prepend(one);
        return found.FirstOrDefault(e => kind.IsAssignableFrom(KindOf(e)))
            ?? entries.Find(e => !e.IsBase && e.Source["title"]?.Text == name && kind.IsAssignableFrom(KindOf(e)))
            ?? found.FirstOrDefault();
    }

    Type KindOf(Entry entry)
    {
        var source = Whole(entry);
        return kinds.Find(source["$kind"] ?? throw source.Fault("\"$kind\" is missing"), typeof(object))
            ?? throw source.Fault($"there is no kind \"{source["$kind"]!.Text}\"");
    }

    Authored Whole(Entry entry)
    {
        var name = entry.Key[(entry.Key.LastIndexOfAny(['/', '#']) + 1)..];
        return entry.Whole ??= Inherit(entry.Source, [])
            .Replace(t => t.Replace("{name}", name).Replace("{NAME}", name.ToUpperInvariant()));
    }

    /// <summary>Lays the object over what it inherits, and the same for all objects inside.</summary>
    Authored Inherit(Authored source, Stack<string> heirs)
    {
        if (source.Items != null)
            return source with { Items = [.. source.Items.Select(i => Inherit(i, heirs))] };
        if (source.Members == null)
            return source;
        var members = new OrderedDictionary<string, Authored>();
        foreach (var (name, value) in source.Members)
            if (name != "inherits")
                members.Add(name, Inherit(value, heirs));
        var whole = source with { Members = members };
        if (source["inherits"] is not { } inherits)
            return whole;
        foreach (var name in (inherits.Items ?? [inherits]).Select(i => i.Text ?? "").Reverse())
        {
            var parent =
                byKey.GetValueOrDefault(name)
                ?? byId.GetValueOrDefault(name)?[0]
                ?? throw inherits.Fault($"there is no \"{name}\" to inherit from");
            if (heirs.Contains(parent.Key))
                throw inherits.Fault($"\"{name}\" inherits from itself");
            heirs.Push(parent.Key);
            var taken = Inherit(parent.Source, heirs);
            heirs.Pop();
            members = new(taken.Members!);
            members.Remove("id");
            whole = (taken with { Members = members }).With(whole);
        }
        return whole;
    }

    object Make(Entry entry)
    {
        if (entry.Made != null)
            return entry.Made;
        var type = KindOf(entry);
        var faults = new List<Fault>();
        depth++;
        try
        {
            Make(type, Whole(entry), entry.Id, faults, made => entry.Made = made);
            if (faults.Count > 0)
                throw new ContentException(faults);
            // by place, since one may ask for further objects
            for (var i = 0; depth == 1 && i < unfinished.Count; i++)
                unfinished[i].Loaded();
            return entry.Made!;
        }
        catch
        {
            entry.Made = null;
            throw;
        }
        finally
        {
            if (--depth == 0)
                unfinished.Clear();
        }
    }

    /// <summary>Fills a new object. It is shown before, so that two may refer to each other.</summary>
    object? Make(Type type, Authored source, string id, List<Fault> faults, Action<object>? show = null)
    {
        var known = source["$kind"] is not { Text: not null } kind ? type : kinds.Find(kind, type);
        if (known == null || known.IsAbstract)
        {
            var wanted = $"{type.Name} ({string.Join(", ", kinds.Names(type))})";
            faults.Add(
                new(
                    source.File,
                    source.Line,
                    known == null ? $"\"{source["$kind"]!.Text}\" is no {wanted}" : $"\"$kind\" must name a {wanted}"
                )
            );
            return null;
        }
        var made = Activator.CreateInstance(known, true)!;
        this.made.Add(made);
        show?.Invoke(made);
        var slots = kinds.Slots(known);
        if (source["id"] == null && slots.GetValueOrDefault("id") is { } own && own.Type == typeof(string))
            own.Set(made, id);
        var given = new HashSet<Slot>();
        foreach (var (name, value) in source.Members!.Where(m => m.Key != "$kind"))
        {
            if (slots.TryGetValue(name, out var slot) && slot.NoEffect is { } why)
                Check.Report(new(value.File, value.Line, $"\"{name}\" of {known.Name}: {why}"));
            if (slot == null)
                faults.Add(new(value.File, value.Line, $"{known.Name} has no \"{name}\""));
            else if (!value.IsNull && given.Add(slot) && Read(slot.Type, value, $"{id}.{name}", faults) is { } read)
                slot.Set(made, read);
            else if (value.IsNull && !slot.Type.IsValueType)
                slot.Set(made, null);
        }
        foreach (var slot in slots.Values.Distinct())
            if (slot.IsNeeded && !given.Contains(slot) && slot.Get(made) == null)
                faults.Add(new(source.File, source.Line, $"{known.Name} needs \"{slot.Name}\""));
        if (made is ILoaded loaded)
            unfinished.Add(loaded);
        return made;
    }

    object? Read(Type type, Authored source, string id, List<Fault> faults)
    {
        try
        {
            type = Nullable.GetUnderlyingType(type) ?? type;
            if (source.IsNull)
                return null;
            if (Values.Knows(type) && source.Members == null)
            {
                var value = Values.Read(type, source.Text ?? string.Join(' ', source.Items!.Select(i => i.Text)));
                // any number reads as one, and only who makes something of it stumbles
                if (type.IsEnum && !type.IsDefined(typeof(FlagsAttribute), false) && !Enum.IsDefined(type, value!))
                    Check.Report(new(source.File, source.Line, $"there is no {type.Name} {value}"));
                return value;
            }
            if (source.Items != null && KnownKinds.ListOf(type) is { } list)
                source = source with
                {
                    Items = null,
                    Members = new() { [list] = source },
                };
            if (type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type))
                return ReadMany(type, source, id, faults);
            if (source.Members != null)
                return type.IsPrimitive || type.IsEnum || type == typeof(string)
                    ? throw new FormatException($"one {type.Name} belongs here, not an object")
                    : Make(type, source, id, faults);
            if (source.Text == null)
                throw new FormatException($"one {type.Name} belongs here, not a list");
            var other =
                Find(source.Text, type) ?? throw new FormatException($"there is no {type.Name} \"{source.Text}\"");
            return type.IsAssignableFrom(KindOf(other))
                ? Make(other)
                : throw new FormatException($"there is no {type.Name} \"{source.Text}\", only a {KindOf(other).Name}");
        }
        catch (FlawException e) when (type.IsInstanceOfType(e.Value))
        {
            Check.Report(new(source.File, source.Line, e.Message));
            return e.Value;
        }
        catch (FormatException e)
        {
            faults.Add(new(source.File, source.Line, e.Message));
            return null;
        }
    }

    object? ReadMany(Type type, Authored source, string id, List<Fault> faults)
    {
        var item = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[^1];
        if (type.GetGenericArguments() is [var key, _])
        {
            if (source.Members == null)
                throw new FormatException("an object with a member for each entry belongs here");
            var map = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(key, item))!;
            foreach (var (name, value) in source.Members)
                map[Values.Read(key, name)!] = Read(item, value, $"{id}.{name}", faults);
            return map;
        }
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
        if (source.Text is { } all && all.EndsWith("/*", StringComparison.Ordinal))
        {
            foreach (
                var entry in entries.Where(e => !e.IsBase && e.Key.StartsWith(all[..^1], StringComparison.Ordinal))
            )
                if (item.IsAssignableFrom(KindOf(entry)))
                    list.Add(Make(entry));
        }
        else if (source.Items == null)
            throw new FormatException($"a list of {item.Name} belongs here");
        else
        {
            faults.AddRange(RepeatedIds(source.Items));
            foreach (var (name, value) in Authored.Named(source.Items))
                list.Add(Read(item, value, $"{id}.{name}", faults));
        }
        if (!type.IsArray)
            return list;
        var array = Array.CreateInstance(item, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    /// <summary>Heirs, overrides and look-ups would only ever find the first of them.</summary>
    static IEnumerable<Fault> RepeatedIds(List<Authored> items) =>
        from id in items.Select(i => i["id"]).OfType<Authored>()
        group id by id.Text into same
        from again in same.Skip(1)
        select new Fault(again.File, again.Line, $"the id \"{same.Key}\" stands twice in this list");
}
