using System.Collections.Concurrent;
using System.IO.Enumeration;

namespace Vendral.Engine;

/// <summary>A file is there, but may not be read, or not now. So nobody knows yet whether it is damaged.</summary>
public sealed class UnreadableFileException(string file, string? owner, Exception cause)
    : IOException($"Read failed: {file}: {cause.Message}", cause)
{
    public string File => file;

    /// <summary>The other user who keeps it from the player; null where that is not why.</summary>
    public string? Owner => owner;
}

/// <summary>A folder of files on disk or in memory; what it writes is for this user's eyes alone. Any thread may use it.</summary>
public sealed class FileStore(string? folder)
{
    const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    const UnixFileMode OwnFolder = OwnFile | UnixFileMode.UserExecute;

    /// <summary>Behind the name of what stood in the way; a number tells a second one from the first.</summary>
    const string Aside = ".aside";

    /// <summary>What is closed to the game hides only itself.</summary>
    static readonly EnumerationOptions inReach = new()
    {
        RecurseSubdirectories = true,
        IgnoreInaccessible = true,
        AttributesToSkip = 0,
    };

    readonly Dictionary<string, byte[]>? memory = folder == null ? [] : null;

    /// <summary>What a copy in memory lacks, because it could not be read; <see cref="Root"/> for all.</summary>
    readonly HashSet<string> unread = [];

    readonly ConcurrentDictionary<string, UnreadableFileException> spared = [];

    /// <summary>Where the files lie or were read from; null when they never were on a disk.</summary>
    public string? Folder { get; private init; } = folder;

    /// <summary>Changes stay in memory, and the folder as it was.</summary>
    public bool IsReadOnly => Folder != null && !OnDisk;

    public string Root { get; } = Path.GetFullPath(folder ?? "/memory");

    /// <summary>Whether the files are there for other programs and libraries, too.</summary>
    public bool OnDisk => memory == null;

    /// <summary>Begins with what can be read in a folder, but for the cache of pictures, and never writes there.</summary>
    public static FileStore InMemoryOver(string folder)
    {
        var copy = new FileStore(null) { Folder = folder };
        if (Directory.Exists(folder) && !Files.Try(nameof(FileStore), () => Directory.GetFiles(folder)))
            copy.unread.Add(copy.Root);
        foreach (var file in Entries(folder).OfType<FileInfo>())
        {
            var name = Path.GetRelativePath(folder, file.FullName);
            if (!Below(name, Bakery.Cache) && IsFile(file.FullName))
                if (!Files.Try(nameof(FileStore), () => copy.Write(name, File.ReadAllBytes(file.FullName))))
                    copy.unread.Add(copy.Full(name));
        }
        return copy;
    }

    /// <summary>
    /// Takes from other users what older versions and other writers have left open to them, and gives the player back what
    /// a copy or a backup has closed or made read-only.
    /// </summary>
    public void MakePrivate()
    {
        if (!OnDisk || !Directory.Exists(Root))
            return;
        // each folder before what it holds, which it may have hidden until then
        MakePrivate(new DirectoryInfo(Root));
        foreach (var entry in Entries(Root))
            MakePrivate(entry);
    }

    static void MakePrivate(FileSystemInfo entry) =>
        Files.Try(
            nameof(FileStore),
            () =>
            {
                if (OperatingSystem.IsWindows())
                {
                    if (entry is FileInfo { IsReadOnly: true } file)
                        file.IsReadOnly = false;
                    return;
                }
                var mode = entry is FileInfo ? entry.UnixFileMode & OwnFolder | OwnFile : OwnFolder;
                if (mode != entry.UnixFileMode)
                    entry.UnixFileMode = mode;
            }
        );

    /// <summary>
    /// Keeps a file on disk, and with it the whole folder, from everybody else who asks for it until the answer is disposed;
    /// throws while another holds it.
    /// </summary>
    public IDisposable Hold(string path)
    {
        var file = Open(Full(path), FileMode.OpenOrCreate, FileShare.None);
        try
        {
            return new Held(file, FolderLock.Take(Root));
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    sealed record Held(IDisposable File, IDisposable? Folder) : IDisposable
    {
        public void Dispose()
        {
            File.Dispose();
            Folder?.Dispose();
        }
    }

    /// <summary>For a file that somebody else is going to write. An administrator's would be nobody else's.</summary>
    public void MakeWay(string path)
    {
        if (OnDisk)
            Files.Try(
                nameof(FileStore),
                () =>
                {
                    ClearWay(Full(path));
                    if (Environment.IsPrivilegedProcess && !File.Exists(Full(path)))
                        Open(Full(path), FileMode.CreateNew).Dispose();
                }
            );
    }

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
            return IsFile(path);
        lock (memory)
            return memory.ContainsKey(path);
    }

    public byte[]? Read(string path)
    {
        path = Full(path);
        if (memory == null)
            return IsFile(path) ? File.ReadAllBytes(path) : null;
        lock (memory)
            if (memory.TryGetValue(path, out var content))
                return [.. content];
        return unread.Overlaps([path, Root]) ? ReadUncopied(Path.GetRelativePath(Root, path)) : null;
    }

    /// <summary>
    /// The same for what the player would miss. What cannot be read now may be whole, so until it can be nothing takes its
    /// place.
    /// </summary>
    /// <exception cref="UnreadableFileException"/>
    public byte[]? ReadOrSpare(string path)
    {
        try
        {
            var content = Read(path);
            spared.TryRemove(Full(path), out _);
            return content;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw spared[Full(path)] = new(path, StrangerOf(path), e);
        }
    }

    /// <summary>Why one of the files is spared; null where none is.</summary>
    public UnreadableFileException? Unreadable => spared.Values.FirstOrDefault();

    /// <summary>Perhaps it can be read by now; else this tells why not.</summary>
    byte[]? ReadUncopied(string name)
    {
        // a folder that is closed hides what it holds
        _ = Directory.GetFiles(Folder!);
        var path = Path.Combine(Folder!, name);
        return IsFile(path) ? File.ReadAllBytes(path) : null;
    }

    /// <summary>The name of the other user who keeps a file, or the whole folder, from this one; null where nobody does.</summary>
    string? StrangerOf(string path) =>
        Folder is { } folder ? FileOwner.Stranger(Path.Combine(folder, path)) ?? FileOwner.Stranger(folder) : null;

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
        if (spared.TryGetValue(path, out var unreadable))
            throw new IOException("It stays as it is.", unreadable);
        // else a name of its own for each writer, so that two threads cannot mix their bytes
        unfinished = Full(unfinished ?? $"{path}.{Guid.NewGuid():N}.new");
        try
        {
            // what another user has left there could not be written, and is of no use to him
            if (FileOwner.Stranger(unfinished) != null && IsFile(unfinished))
                File.Delete(unfinished);
            using (var file = Open(unfinished, FileMode.Create))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            ClearWay(path);
            Replace(path, unfinished, tries: OperatingSystem.IsWindows() ? 6 : 1);
        }
        catch
        {
            if (IsFile(unfinished))
                File.Delete(unfinished);
            throw;
        }
    }

    /// <summary>On Windows a file stays as it is while a virus scanner or a backup reads it, which soon ends.</summary>
    static void Replace(string path, string by, int tries)
    {
        try
        {
            File.Move(by, path, overwrite: true);
        }
        catch (Exception e) when (tries > 1 && e is IOException or UnauthorizedAccessException)
        {
            Thread.Sleep(50);
            Replace(path, by, tries - 1);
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
        using var file = Open(path, FileMode.Append);
        file.Write(content);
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
            DeleteFolder(path, tries: 5);
        else if (File.Exists(path))
            File.Delete(path);
    }

    /// <summary>Something may still be written into it, or the system's list of a large folder lack some of its files.</summary>
    static void DeleteFolder(string path, int tries)
    {
        try
        {
            Directory.Delete(path, recursive: true);
        }
        catch (IOException) when (tries > 1 && Directory.Exists(path))
        {
            DeleteFolder(path, tries - 1);
        }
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
        CreateFolderOf(to);
        ClearWay(to);
        File.Move(from, to, overwrite: true);
    }

    /// <summary>
    /// Renames a folder in which the game may not write, so that a new one can take its place. Answers whether there was one.
    /// </summary>
    public bool PutAside(string folder)
    {
        if (!OnDisk || !Directory.Exists(Full(folder)))
            return false;
        Directory.Move(Full(folder), FreeName(Full(folder) + Aside));
        return true;
    }

    /// <summary>The folders that have made way for one of this name.</summary>
    public IReadOnlyList<string> ListAside(string folder) =>
        OnDisk && Directory.Exists(Root)
            ? [.. Directory.EnumerateDirectories(Root, $"{folder}{Aside}*").Select(f => Path.GetFileName(f))]
            : [];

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
            found = Directory.Exists(path) ? FilesBelow(path) : [];
        return
        [
            .. found
                .Select(f => Path.GetRelativePath(Root, f).Replace(Path.DirectorySeparatorChar, '/'))
                .Order(StringComparer.Ordinal),
        ];
    }

    /// <summary>Linked folders hide theirs: two that lead to each other would never end.</summary>
    static FileSystemEnumerable<string> FilesBelow(string folder) =>
        new(folder, (ref entry) => entry.ToFullPath(), inReach)
        {
            ShouldIncludePredicate = (ref entry) => !entry.IsDirectory,
            ShouldRecursePredicate = (ref entry) => !entry.Attributes.HasFlag(FileAttributes.ReparsePoint),
        };

    FileStream Open(string path, FileMode mode, FileShare share = FileShare.Read)
    {
        CreateFolderOf(path);
        ClearWay(path);
        var options = new FileStreamOptions
        {
            Mode = mode,
            Access = FileAccess.Write,
            Share = share,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnFile;
        var isNew = !File.Exists(path);
        var file = new FileStream(path, options);
        if (isNew)
            FileOwner.GiveToFolder(path);
        return file;
    }

    /// <summary>A folder or a pipe where a file belongs is put aside; a link that leads nowhere goes.</summary>
    static void ClearWay(string path)
    {
        if (Directory.Exists(path))
            Directory.Move(path, FreeName(path + Aside));
        else if (LeadsNowhere(path))
            File.Delete(path);
        else if (FileOwner.IsPipe(path))
            File.Move(path, FreeName(path + Aside));
    }

    static string FreeName(string path)
    {
        var free = path;
        for (var number = 2; Path.Exists(free); number++)
            free = $"{path}{number}";
        return free;
    }

    static bool IsFile(string path) => File.Exists(path) && !LeadsNowhere(path) && FileOwner.IsOrdinary(path);

    static bool LeadsNowhere(string path)
    {
        try
        {
            return File.Exists(path) && File.ResolveLinkTarget(path, returnFinalTarget: true) is { Exists: false };
        }
        catch (IOException)
        {
            // in a circle
            return true;
        }
    }

    void CreateFolderOf(string path)
    {
        if (Path.GetDirectoryName(path) is not { } above || Directory.Exists(above))
            return;
        // mode and owner are given only to the last folder of a path
        CreateFolderOf(above);
        if (File.Exists(above) && Below(above, Root))
            File.Move(above, FreeName(above + Aside));
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(above);
        else
            Directory.CreateDirectory(above, OwnFolder);
        FileOwner.GiveToFolder(above);
    }

    /// <summary>All that is in reach below a folder. Links are not followed.</summary>
    static IEnumerable<FileSystemInfo> Entries(string folder) =>
        Directory.Exists(folder)
            ? new DirectoryInfo(folder).EnumerateFileSystemInfos(
                "*",
                new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint }
            )
            : [];

    static bool Below(string path, string folder) =>
        path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal);
}
