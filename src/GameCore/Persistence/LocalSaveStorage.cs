using System.Text;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>What a start found.</summary>
/// <param name="Save">Null where there is none; invalid where none can be read.</param>
/// <param name="IsRestored">It is the copy, for the newest one cannot be read.</param>
/// <param name="IsOtherVersions">Another version of the game wrote the newest one, and only that can go on with it.</param>
public sealed record SavedGame(Save? Save, bool IsRestored, bool IsOtherVersions);

/// <summary>A game that was put aside and can be read by now.</summary>
public sealed record AsideGame(Save Save, string Key);

/// <summary>
/// The player's saved game on this computer: the newest document, a copy from when the game was last started or left, or
/// from the last payment since, and beside each the key that opens both. Nobody else writes these four files, and what
/// cannot be read of them is kept: all four are put aside together before anything new takes their place.
/// </summary>
/// <param name="salt">The key of all saves; empty for one that each player's game makes itself.</param>
public sealed class LocalSaveStorage(SaveCodecType codecType, string salt)
{
    public const string FileName = "main.state";
    public const string BackupName = "main.state.backup";
    public const string LastValidatedName = "main.state.lastvalidated";
    public const string ReplacedName = "main.state.replaced";

    /// <summary>Where earlier versions have put what they could not read.</summary>
    const string DamagedName = "main.state.damaged";

    static readonly string[] documents = [FileName, LastValidatedName];
    static readonly string[] keyFiles = [.. documents.Select(name => $"{name}.key")];

    // for other threads, too
    readonly FileStore files = Files.Store;
    readonly SaveHeaps heaps = new(Files.Store);
    readonly Lock gate = new();
    readonly bool makesKey = salt.Length == 0;
    string key = salt;

    /// <summary>The newest document as this game has left it.</summary>
    byte[]? left;

    /// <summary>Finds the document to go on with, and leaves the folder as if nothing had ever been wrong there.</summary>
    /// <exception cref="UnreadableFileException">Nothing was written.</exception>
    public SavedGame Load()
    {
        using var _ = gate.EnterScope();
        RestoreNames();
        var here = ReadAll(files.ReadOrSpare);
        heaps.Reclaim();
        heaps.Adopt(DamagedName, FileName);
        var keys = (makesKey ? KeysIn(here.GetValueOrDefault).Concat(heaps.All.SelectMany(KeysOf)) : [key]).Distinct();
        var newest = Open(here.GetValueOrDefault(FileName), keys);
        var copy = IsSame(here, FileName, LastValidatedName)
            ? newest
            : Open(here.GetValueOrDefault(LastValidatedName), keys);
        // one of another version has at least the entries of the framework
        var taken = new[] { newest, copy }.FirstOrDefault(d => d is { IsPlayable: true }) ?? newest ?? copy;
        key = taken?.Key ?? keys.FirstOrDefault() ?? SaveKey.Create();

        var time = taken?.Save.SaveMetaInfo.SaveTime;
        string[] understood =
        [
            .. documents.Where(name =>
                (name == FileName ? newest : copy) is { IsPlayable: true } document
                && document.Key == key
                // somebody may have put an older one in the place of the newest
                && document.Save.SaveMetaInfo.SaveTime <= time
            ),
        ];
        if (here.Any(file => !understood.Contains(file.Key) && !IsOwnKey(file)))
            heaps.Add(here, understood);
        heaps.Thin(Owed);
        WriteKeys(here);
        left = here.GetValueOrDefault(FileName);
        if (taken is not { IsPlayable: true })
        {
            // else the next save would not get a copy
            Delete(LastValidatedName);
            return new(taken?.Save ?? (documents.Any(here.ContainsKey) ? new("") : null), false, taken != null);
        }
        left = here[taken == newest ? FileName : LastValidatedName];
        foreach (var name in documents)
            if (here.GetValueOrDefault(name) is not { } there || !there.SequenceEqual(left))
                Files.Try(nameof(LocalSaveStorage), () => files.Write(name, left, BackupName));
        return new(taken.Save, taken != newest, newest is { IsPlayable: false });
    }

    /// <summary>
    /// Of the games that were put aside, can be read by now and have not been asked about, the one that was played longest.
    /// </summary>
    public AsideGame? FindAside()
    {
        using var _ = gate.EnterScope();
        var keys = AllKeys();
        // what was tried once is tried again with another key or by another version
        var means = Security.GetMD5Hash(
            string.Join(' ', [Device.Version, $"{SaveManager.SaveVersion}", .. keys.Order(StringComparer.Ordinal)]),
            MD5Format.Lower
        );
        var found = new List<Document>();
        foreach (var heap in heaps.All.Where(heap => !heaps.IsSettled(heap, means)))
        {
            var playable = Unsettled(heap, keys).Where(document => document.IsPlayable).ToList();
            found.AddRange(playable);
            if (playable.Count == 0 && heaps.IsOpen(heap, [.. documents, .. keyFiles]))
                Files.Try(nameof(LocalSaveStorage), () => heaps.Settle(heap, [means]));
        }
        return found.MaxBy(document => document.Save.SaveMetaInfo.PlayTime) is { } longest
            ? new(longest.Save, longest.Key)
            : null;
    }

    /// <summary>The player goes on with it; what he had so far takes its place among the things put aside.</summary>
    public void TakeBack(AsideGame game)
    {
        using (gate.EnterScope())
        {
            var here = ReadAll(files.Read);
            // a game that only another version can go on with was not in the question
            heaps.Add(here, documents.Where(name => Open(here.GetValueOrDefault(name), [key]) is { IsPlayable: true }));
            Write(Encode(game.Save).Data);
        }
        KeepCopy();
        Leave(game);
    }

    /// <summary>
    /// It stays where it is, and nobody asks about it again, nor about older states of it. Other games, and what was played
    /// of this one since, are still to be asked about.
    /// </summary>
    public void Leave(AsideGame game) =>
        Files.Try(
            nameof(LocalSaveStorage),
            () =>
            {
                foreach (var heap in heaps.All)
                    heaps.Settle(
                        heap,
                        documents.Where(name =>
                            Open(heaps.Read(heap, name), [game.Key]) is { IsPlayable: true } document
                            && SaveManager.BeginOf(document.Save.Manager) == SaveManager.BeginOf(game.Save.Manager)
                            && document.Save.SaveMetaInfo.SaveTime <= game.Save.SaveMetaInfo.SaveTime
                        )
                    );
            }
        );

    public EncodedSave Encode(Save save) => SaveCodecFactory.Create(codecType, key).EncodeSave(save);

    /// <summary>After a crash there is the document from before or this one.</summary>
    public void Save(EncodedSave save)
    {
        using var _ = gate.EnterScope();
        Files.Try(nameof(LocalSaveStorage), TidyUp);
        try
        {
            Write(save.Data);
        }
        catch (IOException) when (SaveFolder.GiveRoom(files))
        {
            Write(save.Data);
            // the document before has left its own
            Files.Try(nameof(LocalSaveStorage), () => SaveFolder.KeepRoom(files));
        }
        // else a first sitting would have nothing to fall back to
        if (!files.Exists(LastValidatedName))
            KeepCopy();
    }

    public bool KeepCopy(string name = LastValidatedName)
    {
        using var _ = gate.EnterScope();
        return Files.Try(
            nameof(LocalSaveStorage),
            () =>
            {
                if (files.Read(FileName) is { } bytes && Open(bytes, [key]) != null)
                    files.Write(name, bytes, BackupName);
                else
                    throw new IOException("The newest document cannot be read.");
            }
        );
    }

    public void ClearSaves()
    {
        using var _ = gate.EnterScope();
        Delete(FileName, LastValidatedName, BackupName);
    }

    public void BreakBackupSave(EncodedSave rewriteData) =>
        files.Write(LastValidatedName, rewriteData.Data, BackupName);

    /// <summary>But not what somebody else has put in their place.</summary>
    void Delete(params string[] names)
    {
        foreach (var name in names.Where(files.Exists))
            files.Delete(name);
    }

    void Write(ReadOnlySpan<byte> document)
    {
        files.Write(FileName, document, BackupName);
        left = document.ToArray();
    }

    /// <summary>Somebody may have emptied the folder of the running game, or copied another one into it.</summary>
    void TidyUp()
    {
        var here = ReadAll(files.Read);
        var isOwn = !here.TryGetValue(FileName, out var there) || there.SequenceEqual(left ?? []);
        if (!isOwn || here.Any(file => keyFiles.Contains(file.Key) && !IsOwnKey(file)))
        {
            heaps.Add(here, isOwn ? documents : [LastValidatedName]);
            heaps.Thin(Owed);
        }
        WriteKeys(here);
    }

    /// <summary>A folder that was on another system for a while may come back with its names in capitals.</summary>
    void RestoreNames()
    {
        var missing = documents.Concat(keyFiles).Where(name => !files.Exists(name)).ToList();
        if (missing.Count == 0)
            return;
        foreach (var file in files.List())
            // a link that leads nowhere lacks, too, though its name is right
            if (missing.Find(n => n != file && n.Equals(file, StringComparison.OrdinalIgnoreCase)) is { } name)
                files.Move(file, name);
    }

    Dictionary<string, byte[]> ReadAll(Func<string, byte[]?> read)
    {
        var here = new Dictionary<string, byte[]>();
        foreach (var name in makesKey ? documents.Concat(keyFiles) : documents)
            if (read(name) is { } content)
                here[name] = content;
        return here;
    }

    void WriteKeys(Dictionary<string, byte[]> here)
    {
        var content = Encoding.UTF8.GetBytes(key);
        foreach (var name in makesKey ? keyFiles : [])
            if (here.GetValueOrDefault(name) is not { } there || !there.SequenceEqual(content))
                files.Write(name, content);
    }

    bool IsOwnKey(KeyValuePair<string, byte[]> file) => keyFiles.Contains(file.Key) && SaveKey.Read(file.Value) == key;

    /// <summary>What the player has not been asked about, and can be, if only by another version of the game.</summary>
    IEnumerable<Document> Unsettled(int heap, IEnumerable<string> keys) =>
        documents
            .Where(name => !heaps.IsSettled(heap, name))
            .Select(name => Open(heaps.Read(heap, name), keys))
            .OfType<Document>();

    /// <summary>
    /// The heaps that still have to wait for a question, or for being opened. Of several states of a game the latest is
    /// enough, or a folder that two computers share would fill the disk.
    /// </summary>
    IEnumerable<int> Owed()
    {
        var keys = AllKeys();
        return heaps
            .All.SelectMany(heap => Unsettled(heap, keys).Select(document => (Heap: heap, Document: document)))
            .GroupBy(found =>
                (found.Document.Key, found.Document.IsPlayable, SaveManager.BeginOf(found.Document.Save.Manager))
            )
            .Select(states => states.MaxBy(found => found.Document.Save.SaveMetaInfo.SaveTime).Heap)
            .Concat(heaps.All.Where(heap => !heaps.IsOpen(heap, [.. documents, .. keyFiles])));
    }

    List<string> AllKeys() => [.. heaps.All.SelectMany(KeysOf).Prepend(key).Distinct()];

    IEnumerable<string> KeysOf(int heap) => KeysIn(name => heaps.Read(heap, name));

    static IEnumerable<string> KeysIn(Func<string, byte[]?> read) =>
        keyFiles.Select(read).OfType<byte[]>().Select(file => SaveKey.Read(file)).OfType<string>();

    /// <summary>Tries each key, for a copied folder may hold another player's beside the own one.</summary>
    Document? Open(byte[]? file, IEnumerable<string> keys) =>
        file == null
            ? null
            : keys.Select(k => new Document(SaveCodecFactory.Create(codecType, k).DecodeSave(new(file)), k))
                .FirstOrDefault(d => d.Save.Valid);

    static bool IsSame(Dictionary<string, byte[]> here, string one, string other) =>
        here.TryGetValue(one, out var first) && here.TryGetValue(other, out var second) && first.SequenceEqual(second);

    sealed record Document(Save Save, string Key)
    {
        public bool IsPlayable => SaveManager.CanRead(Save.Manager);
    }
}
