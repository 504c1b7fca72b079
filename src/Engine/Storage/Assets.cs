using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Vendral.Engine;

/// <summary>A content file that a reader turns into an asset.</summary>
/// <param name="Key">The path below the content folder without ending.</param>
/// <param name="Part">What stood behind "#": one picture of a file, for instance.</param>
/// <param name="Path">Where the file lies.</param>
/// <param name="Brought">What it holds, where it lies in no folder.</param>
public sealed record AssetFile(string Key, string? Part, string Path, byte[]? Brought = null)
{
    /// <summary>The path below the content folder, with ending: what faults name.</summary>
    public string Name => Key + System.IO.Path.GetExtension(Path);

    public string Text => Brought == null ? File.ReadAllText(Path) : Encoding.UTF8.GetString(Brought);
    public byte[] Bytes => Brought ?? File.ReadAllBytes(Path);
}

/// <summary>
/// The shipped content by key: the path below the content folder without ending, and "#part" for one thing of a file.
/// A file of the <see cref="Setup.Profile"/> takes the place of the content's.
/// Loading completes inside the call; what was loaded is shared until everyone released it.
/// </summary>
public static class Assets
{
    static Shelf All => Context.Current.Part<Shelf>();

    /// <summary>Files have changed: whoever keeps what he read of them forgets it.</summary>
    public static event Action Reloaded
    {
        add => All.Reloaded += value;
        remove => All.Reloaded -= value;
    }

    public static bool Reads(Type type) => All.Kinds.ContainsKey(type);

    /// <summary>Whether there is a file for the key. Its "#part" is not looked up.</summary>
    public static bool Exists([NotNullWhen(true)] string? key) =>
        !string.IsNullOrEmpty(key) && All.Find(key, []) != null;

    /// <summary>
    /// The asset, or null with a warning when there is no such file. A broken picture, look or sound is reported and
    /// gets a stand-in; any other broken file throws.
    /// </summary>
    public static T? Load<T>(string key)
        where T : class => (T?)All.Load(typeof(T), key);

    public static object? Load(Type type, string key) => All.Load(type, key);

    /// <summary>Undoes one load; the last one lets the asset go.</summary>
    public static void Release(string key) => All.Release(key);

    /// <summary>Does the slow part of later loads (baked pictures, rendered sounds) beforehand.</summary>
    public static Task Prepare(IEnumerable<string> keys) => All.Prepare(keys);

    /// <summary>The file of a key, if there is one; with endings only one of these kinds.</summary>
    public static AssetFile? Find(string key, params string[] endings) => All.Find(key, endings);

    /// <summary>All files below a content folder with one of these endings, in the order of their names.</summary>
    public static IReadOnlyList<AssetFile> List(string folder, params string[] endings) => All.List(folder, endings);

    /// <summary>
    /// Takes files from elsewhere into the content, as a folder of their own whose name it answers. They stay until
    /// <see cref="TakeAway"/>; what was loaded of them stays with its users.
    /// </summary>
    public static string Bring(IReadOnlyDictionary<string, byte[]> files) => All.Bring(files);

    public static void TakeAway(string folder) => All.Brought.Remove(folder);

    /// <summary>Every load from now on reads its file again; what is in use stays as it is.</summary>
    public static void Reload()
    {
        Check.Forget();
        All.Reload();
        Templates.Reload();
        DataSet.Reload();
        Styles.Reload();
        All.Reloaded?.Invoke();
    }

    sealed record Kind(
        string[] Endings,
        Func<AssetFile, object?> Read,
        Func<AssetFile, Task>? Prepare,
        Func<AssetFile, object>? StandIn = null
    );

    sealed class Loaded
    {
        public readonly Dictionary<Type, object> Forms = [];
        public int Users;
    }

    sealed class Shelf : IDisposable
    {
        readonly IReadOnlyList<string> roots = Context.Current.Setup.ContentFolders;
        readonly Dictionary<string, Loaded> loaded = [];

        public Action? Reloaded;

        /// <summary>Files that lie in none of the folders, by the name of their own.</summary>
        public readonly Dictionary<string, IReadOnlyDictionary<string, byte[]>> Brought = [];
        int bringings;

        public readonly Dictionary<Type, Kind> Kinds = new()
        {
            [typeof(string)] = new([], f => f.Text, null),
            [typeof(byte[])] = new([], f => f.Bytes, null),
            [typeof(Clip)] = new([".json"], Clip.Read, Clip.Prepare, Clip.StandIn),
            [typeof(Art)] = new([".svg"], Art.Read, null),
            [typeof(Sprite)] = new([".svg", ".json"], Pictures.Read, Pictures.Prepare, Pictures.StandIn),
            [typeof(Atlas)] = new([".svg"], Pictures.ReadAll, null, f => new Atlas(f.Key, [])),
            [typeof(Rig)] = new([".json"], Rig.Read, null),
            [typeof(Look)] = new([".json"], Look.Read, Look.Prepare, Look.StandIn),
        };

        public object? Load(Type type, string key)
        {
            if (!Kinds.TryGetValue(type, out var kind))
                throw new InvalidOperationException($"No file holds a {type.Name}.");
            var entry = loaded.GetValueOrDefault(key);
            if (entry == null || !entry.Forms.TryGetValue(type, out var asset))
            {
                asset = Find(key, kind.Endings) is { } file ? Read(kind, file) : null;
                if (asset == null)
                {
                    Log.Warn("Assets", $"There is no {type.Name} \"{key}\".");
                    return null;
                }
                // reading may have loaded the same key in another form
                entry = loaded.TryGetValue(key, out var other) ? other : loaded[key] = new();
                entry.Forms[type] = asset;
            }
            entry.Users++;
            return asset;
        }

        public void Release(string key)
        {
            if (loaded.TryGetValue(key, out var entry) && --entry.Users == 0 && loaded.Remove(key))
                Drop(entry);
        }

        public void Reload() => loaded.Clear();

        public string Bring(IReadOnlyDictionary<string, byte[]> files)
        {
            var folder = $"brought-{++bringings}";
            Brought[folder] = files;
            return folder;
        }

        public Task Prepare(IEnumerable<string> keys) =>
            Task.WhenAll(
                from key in keys.Distinct()
                from kind in Kinds.Values
                let prepare = kind.Prepare
                where prepare != null
                let file = Find(key, kind.Endings)
                where file != null
                select prepare(file)
            );

        public AssetFile? Find(string key, string[] endings)
        {
            var hash = key.IndexOf('#');
            var part = hash < 0 ? null : key[(hash + 1)..];
            var name = hash < 0 ? key : key[..hash];
            return IsInside(name)
                ? roots.Select(root => Find(root, name, part, endings)).FirstOrDefault(file => file != null)
                    ?? FindBrought(name, part, endings)
                : null;
        }

        public IReadOnlyList<AssetFile> List(string folder, string[] endings) =>
            folder.Length == 0 || IsInside(folder)
                ?
                [
                    .. roots
                        .SelectMany(root => List(root, folder, endings))
                        .Concat(ListBrought(folder, endings))
                        .DistinctBy(file => file.Name)
                        .OrderBy(file => file.Name, StringComparer.Ordinal),
                ]
                : [];

        public void Dispose()
        {
            foreach (var entry in loaded.Values)
                Drop(entry);
            loaded.Clear();
        }

        IEnumerable<AssetFile> ListBrought(string folder, string[] endings) =>
            from file in Brought.GetValueOrDefault(folder) ?? new Dictionary<string, byte[]>()
            where endings.Length == 0 || endings.Contains(Path.GetExtension(file.Key))
            select new AssetFile($"{folder}/{Path.ChangeExtension(file.Key, null)}", null, file.Key, file.Value);

        AssetFile? FindBrought(string name, string? part, string[] endings) =>
            ListBrought(name[..Math.Max(0, name.IndexOf('/'))], endings)
                .FirstOrDefault(f => name == f.Key || name == f.Name)
                is { } file
                ? file with
                {
                    Part = part,
                }
                : null;

        static AssetFile? Find(string root, string name, string? part, string[] endings)
        {
            var path = Path.Combine(root, name);
            if (endings.Length > 0)
                return endings.Select(e => path + e).FirstOrDefault(File.Exists) is { } file
                    ? new(name, part, file)
                    : null;
            if (File.Exists(path))
                return new(name[..^Path.GetExtension(name).Length], part, path);
            var folder = Path.GetDirectoryName(path)!;
            if (!Directory.Exists(folder))
                return null;
            var found = Directory
                .EnumerateFiles(folder, Path.GetFileName(path) + ".*")
                .Where(f => Path.GetFileNameWithoutExtension(f) == Path.GetFileName(path))
                .Order(StringComparer.Ordinal)
                .FirstOrDefault();
            return found == null ? null : new(name, part, found);
        }

        static IEnumerable<AssetFile> List(string root, string folder, string[] endings)
        {
            var path = Path.Combine(root, folder);
            if (!Directory.Exists(path))
                return [];
            return Directory
                .EnumerateFiles(path, "*", SearchOption.AllDirectories)
                .Where(f => endings.Length == 0 || endings.Contains(Path.GetExtension(f)))
                .Select(f => new AssetFile(
                    Path.ChangeExtension(Path.GetRelativePath(root, f), null).Replace(Path.DirectorySeparatorChar, '/'),
                    null,
                    f
                ));
        }

        static object? Read(Kind kind, AssetFile file) =>
            kind.StandIn == null ? kind.Read(file) : Check.OrStandIn(() => kind.Read(file), () => kind.StandIn(file));

        static void Drop(Loaded entry)
        {
            foreach (var asset in entry.Forms.Values)
                (asset as IDisposable)?.Dispose();
        }

        /// <summary>Keys also come from servers and players' data: they name files of the content and no others.</summary>
        static bool IsInside(string key) =>
            key.Length > 0
            && key.AsSpan().IndexOfAny("\\:*?\0") < 0
            && key.Split('/').All(name => name.Length > 0 && name is not ("." or ".."));
    }
}
