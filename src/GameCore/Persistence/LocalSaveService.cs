using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// Keeps the save on this computer. Documents are encoded and written beside the game, one after another; one that
/// still waits gives way to the next.
/// </summary>
/// <inheritdoc cref="LocalSaveStorage(SaveCodecType, string)"/>
public sealed class LocalSaveService(SaveCodecType codecType, string salt) : ISaveService, ICanSaveEncodedData
{
    readonly LocalSaveStorage storage = new(codecType, salt);
    readonly Lock gate = new();
    Func<EncodedSave>? newest;
    Task<AsyncResult>? waiting;
    Task<AsyncResult> writing = Task.FromResult(default(AsyncResult));
    SavedGame? found;

    public bool Active => true;
    public SaveLocationType LocationType => SaveLocationType.Local;
    public SaveServiceLoadPriority LoadPriority => SaveServiceLoadPriority.Local;

    /// <summary>The last load had to take the copy in place of the newest document.</summary>
    public bool IsRestored { get; private set; }

    /// <summary>The last load found a newest document that only another version of the game can go on with.</summary>
    public bool IsOtherVersions { get; private set; }

    /// <summary>Prepares the load. Before it, nothing in the player's folder has changed.</summary>
    /// <exception cref="UnreadableFileException"/>
    public void Open() => found = storage.Load();

    /// <summary>Ends once this document or a newer one is on disk, whatever the game does meanwhile.</summary>
    public Task<AsyncResult> Save(Save save) => Write(() => storage.Encode(save));

    public Task<AsyncResult> Save(EncodedSave encodedSave) => Write(() => encodedSave);

    public Task<AsyncResult<Save>> Load(SaveLoadOptions options)
    {
        Flush();
        (var save, IsRestored, IsOtherVersions) = found ?? storage.Load();
        found = null;
        const string none = "No local save";
        if (save == null)
            Logger.Log(nameof(LocalSaveService), none);
        else if (!save.Valid)
            Logger.Warning(nameof(LocalSaveService), "Save load failed: neither it nor its copy can be read.");
        return Task.FromResult(save == null ? new(-1, none) : new AsyncResult<Save>(save));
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
        found = null;
    }

    /// <inheritdoc cref="LocalSaveStorage.FindAside"/>
    public AsideGame? FindAside() => storage.FindAside();

    /// <inheritdoc cref="LocalSaveStorage.TakeBack"/>
    public void TakeBack(AsideGame game)
    {
        storage.TakeBack(game);
        IsRestored = IsOtherVersions = false;
    }

    /// <inheritdoc cref="LocalSaveStorage.Leave"/>
    public void Leave(AsideGame game) => storage.Leave(game);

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
