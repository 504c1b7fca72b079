using System.Text;

namespace Vendral.Engine;

/// <summary>
/// The player's files. Paths are relative to <see cref="User"/> or absolute below it; others are refused. Without a
/// user folder everything stays in memory and behaves the same.
/// </summary>
public static class Files
{
    /// <summary>The same files for work on other threads, which have no game of their own.</summary>
    public static FileStore Store => Context.Current.Part<Held>().Store;

    /// <summary>The folder of the player's files; a mere name while they are kept in memory.</summary>
    public static string User => Store.Root;

    public static bool Exists(string path) => Store.Exists(path);

    /// <summary>The whole file, or null where there is none.</summary>
    public static byte[]? Read(string path) => Store.Read(path);

    public static string? ReadText(string path) =>
        Store.Read(path) is { } bytes ? Encoding.UTF8.GetString(bytes) : null;

    /// <summary>Replaces a file as one step: after a crash it holds the old content or the new one.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content) => Store.Write(path, content);

    public static void Write(string path, string text) => Store.Write(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Writes behind what a file holds, for logs: a crash may cost the last lines.</summary>
    public static void Append(string path, string text) => Store.Append(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Removes a file, or a folder with all in it; nothing happens where there is none.</summary>
    public static void Delete(string path) => Store.Delete(path);

    /// <summary>Renames a file, over another one if need be.</summary>
    public static void Move(string from, string to) => Store.Move(from, to);

    /// <summary>All files below a folder, as paths relative to <see cref="User"/> with "/" between names.</summary>
    public static IReadOnlyList<string> List(string folder = "") => Store.List(folder);

    sealed class Held
    {
        public readonly FileStore Store = new(Context.Current.Setup.User);
    }
}

/// <summary>A folder of files on disk or in memory. Any thread may use it.</summary>
public sealed class FileStore(string? folder)
{
    readonly Dictionary<string, byte[]>? memory = folder == null ? [] : null;

    public string Root { get; } = Path.GetFullPath(folder ?? "/memory");

    /// <summary>Whether the files are there for other programs and libraries, too.</summary>
    public bool OnDisk => memory == null;

    public string Full(string path)
    {
        var full = Path.GetFullPath(Path.Combine(Root, path));
        return full == Root || full.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? full
            : throw new UnauthorizedAccessException($"\"{path}\" is outside of the user's folder.");
    }

    public bool Exists(string path)
    {
        path = Full(path);
        if (memory == null)
            return File.Exists(path);
        lock (memory)
            return memory.ContainsKey(path);
    }

    public byte[]? Read(string path)
    {
        path = Full(path);
        if (memory == null)
            return File.Exists(path) ? File.ReadAllBytes(path) : null;
        lock (memory)
            return memory.TryGetValue(path, out var content) ? [.. content] : null;
    }

    /// <param name="unfinished">
    /// Where the new content grows. For a file with a single writer: after a crash the next write takes the same place,
    /// so nothing is left behind.
    /// </param>
    public void Write(string path, ReadOnlySpan<byte> content, string? unfinished = null)
    {
        path = Full(path);
        if (memory != null)
        {
            lock (memory)
                memory[path] = content.ToArray();
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // else a name of its own for each writer, so that two threads cannot mix their bytes
        unfinished = Full(unfinished ?? $"{path}.{Guid.NewGuid():N}.new");
        try
        {
            using (var file = new FileStream(unfinished, FileMode.Create))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(unfinished, path, overwrite: true);
        }
        catch
        {
            File.Delete(unfinished);
            throw;
        }
    }

    public void Append(string path, ReadOnlySpan<byte> content)
    {
        path = Full(path);
        if (memory != null)
        {
            lock (memory)
                memory[path] = [.. memory.GetValueOrDefault(path, []), .. content];
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllBytes(path, content);
    }

    public void Delete(string path)
    {
        path = Full(path);
        if (memory != null)
        {
            lock (memory)
            {
                foreach (var name in memory.Keys.Where(k => k == path || Below(k, path)).ToList())
                    memory.Remove(name);
            }
        }
        else if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
        else if (File.Exists(path))
            File.Delete(path);
    }

    public void Move(string from, string to)
    {
        (from, to) = (Full(from), Full(to));
        if (memory != null)
        {
            lock (memory)
            {
                if (!memory.Remove(from, out var content))
                    throw new FileNotFoundException(null, from);
                memory[to] = content;
            }
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        File.Move(from, to, overwrite: true);
    }

    public IReadOnlyList<string> List(string path = "")
    {
        path = Full(path);
        IEnumerable<string> found;
        if (memory != null)
        {
            lock (memory)
                found = memory.Keys.Where(k => Below(k, path)).ToList();
        }
        else
            found = Directory.Exists(path) ? Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories) : [];
        return
        [
            .. found
                .Select(f => Path.GetRelativePath(Root, f).Replace(Path.DirectorySeparatorChar, '/'))
                .Order(StringComparer.Ordinal),
        ];
    }

    static bool Below(string path, string folder) =>
        path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
}
