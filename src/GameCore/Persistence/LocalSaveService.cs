using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// Keeps the save on this computer. Documents are encoded and written beside the game, one after another; one that
/// still waits gives way to the next.
/// </summary>
/// <param name="madeKey">That of the codec, where this computer keeps it; else null.</param>
public sealed class LocalSaveService(ISaveCodec codec, string? madeKey = null) : ISaveService, ICanSaveEncodedData
{
    readonly LocalSaveStorage storage = new(codec, madeKey);
    readonly Lock gate = new();
    Func<EncodedSave>? newest;
    Task<AsyncResult>? waiting;
    Task<AsyncResult> writing = Task.FromResult(default(AsyncResult));

    public bool Active => true;
    public SaveLocationType LocationType => SaveLocationType.Local;
    public SaveServiceLoadPriority LoadPriority => SaveServiceLoadPriority.Local;

    /// <summary>The last load had to take the copy in place of the newest document.</summary>
    public bool IsRestored { get; private set; }

    /// <summary>Ends once this document or a newer one is on disk, whatever the game does meanwhile.</summary>
    public Task<AsyncResult> Save(Save save) => Write(() => codec.EncodeSave(save));

    public Task<AsyncResult> Save(EncodedSave encodedSave) => Write(() => encodedSave);

    public Task<AsyncResult<Save>> Load(SaveLoadOptions options)
    {
        Flush();
        var save = storage.Load(out var isRestored);
        IsRestored = isRestored;
        return Task.FromResult(save == null ? new(-1, "No local save") : new AsyncResult<Save>(save));
    }

    /// <summary>The last document that came is on disk, or there was none.</summary>
    public bool IsWritten => writing.Result.Success;

    /// <summary>Waits until all is on disk.</summary>
    public void Flush() => writing.Wait();

    /// <summary>
    /// Waits until all is on disk, and keeps that as what a damaged document falls back to. Any thread may call. False
    /// when that is still an older one.
    /// </summary>
    public bool KeepCopy()
    {
        Flush();
        return storage.KeepCopy();
    }

    public void BreakBackupSave(EncodedSave rewriteData)
    {
        Flush();
        storage.BreakBackupSave(rewriteData);
    }

    /// <summary>Keeps the newest document where no later one writes over it.</summary>
    public void KeepReplaced() => storage.KeepCopy(LocalSaveStorage.ReplacedName);

    public void ClearSaves()
    {
        Flush();
        storage.ClearSaves();
    }

    /// <summary>Keeps the newest document out of the way of the next one, for who wants to look at it.</summary>
    public void PutAside() => storage.PutAside();

    Task<AsyncResult> Write(Func<EncodedSave> document)
    {
        lock (gate)
        {
            newest = document;
            waiting ??= writing = writing.ContinueWith(_ => WriteNewest(), TaskScheduler.Default);
            Background.Note(waiting);
            return waiting;
        }
    }

    AsyncResult WriteNewest()
    {
        Func<EncodedSave> document;
        lock (gate)
            (document, waiting) = (newest!, null);
        try
        {
            storage.Save(document());
            return default;
        }
        catch (Exception e)
        {
            return AsyncResult.Failure(-1, e.Message);
        }
    }
}

/// <summary>
/// The files of the save: the newest document, and a copy from when the game was last started or left, or from the last
/// payment since.
/// </summary>
public sealed class LocalSaveStorage(ISaveCodec codec, string? madeKey = null)
{
    public const string FileName = "main.state";
    public const string BackupName = "main.state.backup";
    public const string LastValidatedName = "main.state.lastvalidated";
    public const string DamagedName = "main.state.damaged";
    public const string ReplacedName = "main.state.replaced";

    // for other threads, too
    readonly FileStore files = Files.Store;
    readonly Lock gate = new();

    /// <summary>After a crash there is the document from before or this one.</summary>
    public void Save(EncodedSave save)
    {
        using var _ = gate.EnterScope();
        if (madeKey != null)
            SaveKeyFile.Restore(files, madeKey);
        try
        {
            Write();
        }
        catch (IOException) when (SaveFolder.GiveRoom(files))
        {
            Write();
            // the document before has left its own
            Try(() => SaveFolder.KeepRoom(files));
        }
        // else a first sitting would have nothing to fall back to
        if (!files.Exists(LastValidatedName))
            KeepCopy();

        void Write() => files.Write(FileName, save.Data, BackupName);
    }

    /// <summary>
    /// The newest document, or else the copy. Without either it is what can be made of the newest one, which is kept
    /// aside in any case.
    /// </summary>
    public Save? Load(out bool isRestored)
    {
        isRestored = false;
        var (newest, bytes) = Read(FileName);
        if (newest is { Valid: true })
        {
            Try(() => files.Write(LastValidatedName, bytes, BackupName));
            return newest;
        }
        PutAside();
        (var copy, bytes) = Read(LastValidatedName);
        if (copy is not { Valid: true })
            return newest;
        isRestored = true;
        Try(() => files.Write(FileName, bytes, BackupName));
        return copy;
    }

    /// <summary>0 when the newest document can be read, 1 for only the copy, more for neither.</summary>
    public int FindReadable() => new[] { FileName, LastValidatedName }.TakeWhile(n => !IsReadable(n)).Count();

    public bool KeepCopy(string name = LastValidatedName)
    {
        using var _ = gate.EnterScope();
        return Read(FileName) is ({ Valid: true }, var bytes) && Try(() => files.Write(name, bytes, BackupName));
    }

    /// <summary>Keeps a document that the game cannot go on with from being written over.</summary>
    public void PutAside()
    {
        if (files.Exists(FileName))
            Try(() => files.Move(FileName, DamagedName));
    }

    public void ClearSaves()
    {
        using var _ = gate.EnterScope();
        foreach (var name in new[] { FileName, LastValidatedName, BackupName })
            files.Delete(name);
    }

    public void BreakBackupSave(EncodedSave rewriteData) =>
        files.Write(LastValidatedName, rewriteData.Data, BackupName);

    bool IsReadable(string name) => Read(name).Save is { Valid: true };

    /// <summary>No document for no file, an invalid one for a damaged file.</summary>
    (Save? Save, byte[]? Bytes) Read(string name)
    {
        try
        {
            return files.Read(name) is { } bytes ? (codec.DecodeSave(new(bytes)), bytes) : default;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(LocalSaveStorage), $"Read failed: {e.Message}");
            return (new(""), null);
        }
    }

    static bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(LocalSaveStorage), e.Message);
            return false;
        }
    }
}
