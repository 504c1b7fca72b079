using System.Text;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// What was put aside of the player's saved games: folders with a number, each with all files as they lay together. The
/// first one and the last few stay.
/// </summary>
sealed class SaveHeaps(FileStore files)
{
    const string Folder = "set-aside";
    const int Last = 3;

    /// <summary>Beside the files: which of them need no question, and with what the others were tried in vain.</summary>
    const string Notes = "notes";

    /// <summary>The newest first.</summary>
    public IReadOnlyList<int> All => [.. FilesIn(Folder).Select(heap => heap.Key).OrderDescending()];

    /// <summary>Nothing for a file that is not there, or cannot be read now.</summary>
    public byte[]? Read(int heap, string name)
    {
        try
        {
            return files.Read(PathOf(heap, name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(SaveHeaps), e.Message);
            return null;
        }
    }

    /// <summary>None of its files is kept from the game at present.</summary>
    public bool IsOpen(int heap, IEnumerable<string> names) =>
        names.All(name => !files.Exists(PathOf(heap, name)) || Read(heap, name) != null);

    /// <summary>
    /// Keeps all that was found. A start that was killed over it, or found the same again, goes on with the heap from then.
    /// </summary>
    /// <param name="settled">The documents that the player has or does not want.</param>
    public void Add(IReadOnlyDictionary<string, byte[]> found, IEnumerable<string> settled)
    {
        var heap = All.FirstOrDefault();
        if (heap == 0 || found.Any(file => IsOther(heap, file.Key, file.Value)))
            heap++;
        foreach (var (name, content) in found)
            if (!files.Exists(PathOf(heap, name)))
                Write(heap, name, content);
        // the heap may have others from before, which nobody was asked about
        Settle(heap, settled.Where(found.ContainsKey));
    }

    /// <summary>Makes a heap of a file that an earlier version has put aside.</summary>
    public void Adopt(string path, string name)
    {
        if (files.Exists(path))
            MakeRoom(() => files.Move(path, PathOf(All.FirstOrDefault() + 1, name)));
    }

    /// <param name="owed">Tells those that have to stay; asked only where there are too many.</param>
    public void Thin(Func<IEnumerable<int>> owed)
    {
        var old = All.Skip(Last).SkipLast(1).ToList();
        foreach (var heap in old.Count > 0 ? old.Except(owed()) : [])
            Files.Try(nameof(SaveHeaps), () => files.Delete($"{Folder}/{heap}"));
    }

    /// <summary>Heaps in a folder that another user kept from the game are back as soon as it may have them.</summary>
    public void Reclaim()
    {
        foreach (var heap in files.ListAside(Folder).SelectMany(FilesIn).OrderBy(heap => heap.Key))
        {
            var number = All.Contains(heap.Key) ? All[0] + 1 : heap.Key;
            foreach (var file in heap)
                Files.Try(nameof(SaveHeaps), () => files.Move(file, PathOf(number, Path.GetFileName(file))));
        }
    }

    public bool IsSettled(int heap, string word) => NotesOf(heap).Contains(word);

    public void Settle(int heap, IEnumerable<string> words)
    {
        var notes = NotesOf(heap);
        if (words.Except(notes).ToList() is { Count: > 0 } added)
            Write(heap, Notes, Encoding.UTF8.GetBytes(string.Join('\n', [.. notes, .. added])));
    }

    string[] NotesOf(int heap) => Encoding.UTF8.GetString(Read(heap, Notes) ?? []).Split('\n');

    void Write(int heap, string name, byte[] content) =>
        MakeRoom(() => files.Write(PathOf(heap, name), content, unfinished: PathOf(heap, "unfinished")));

    /// <summary>A folder that takes nothing, since it is another user's, makes way for one that does.</summary>
    void MakeRoom(Action write)
    {
        try
        {
            write();
        }
        catch (UnauthorizedAccessException) when (files.PutAside(Folder))
        {
            Reclaim();
            write();
        }
    }

    /// <summary>One that cannot be read now may be another one.</summary>
    bool IsOther(int heap, string name, byte[] content) =>
        files.Exists(PathOf(heap, name)) && Read(heap, name)?.SequenceEqual(content) != true;

    IEnumerable<IGrouping<int, string>> FilesIn(string folder) =>
        files
            .List(folder)
            .GroupBy(path => int.TryParse(path.Split('/')[1], out var heap) ? heap : 0)
            .Where(heap => heap.Key > 0);

    static string PathOf(int heap, string name) => $"{Folder}/{heap}/{name}";
}
