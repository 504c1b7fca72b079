using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Game.State;

/// <summary>The game's way to its save. Found in the root "core".</summary>
public interface ISaveManager
{
    bool IsFirstLaunch { get; }

    /// <summary>Seconds that the player was away; 0 on a new computer.</summary>
    float TimeBetweenSessions { get; }

    /// <summary>When the player first started the game, by the server's clock.</summary>
    long FirstStartTime { get; }

    /// <summary>Reads its record now, and writes it with every save.</summary>
    void AddObserver(ISaveObserver observer);

    /// <summary>Its record stays as it is now.</summary>
    void RemoveObserver(ISaveObserver observer);

    /// <summary>No record is saved any more, so that the next start is that of a new player.</summary>
    void ForgetAll();

    /// <summary>Saves, unless it was done within the last minute.</summary>
    void Save();

    /// <summary>Saves within a second: for what changes all the time.</summary>
    void SaveSoon();

    /// <summary>Saves at the end of this frame: for what the player would miss.</summary>
    void ForceSave();

    /// <summary>The same, and answers whether it reached the disk. The player is told when writing fails.</summary>
    Task<AsyncResult> ForceSaveAsync();
}

/// <summary>Keeps the whole state of the game as one entry of the save. Records of nobody stay as they are.</summary>
public sealed class SaveManager : ISaveManager, ISaveable
{
    const string Key = "r";
    const string FirstStartKey = "fst";

    readonly ISaveProvider saveProvider;
    readonly OrderedDictionary<string, ISaveObserver> observers = [];
    readonly Dictionary<string, SavedPart> parts = [];
    readonly JsonObject loaded;

    public SaveManager(ISaveProvider saveProvider)
    {
        this.saveProvider = saveProvider;
        loaded = saveProvider.GetSaveDataByKey(Key)?.Data as JsonObject ?? [];
        FirstStartTime = loaded.Long(FirstStartKey, TimeModule.ActualTime);
        saveProvider.AddSaveable(this);
        DI.Add<ISaveManager>(this, "core");
    }

    public bool IsFirstLaunch => saveProvider.IsFirstLaunch;
    public float TimeBetweenSessions => saveProvider.TimeBetweenSessions;
    public long FirstStartTime { get; }

    public void AddObserver(ISaveObserver observer)
    {
        observers[observer.Key] = observer;
        var part = parts[observer.Key] = new(observer.Key);
        part.Read(
            loaded.Get(observer.Key),
            saved =>
            {
                observer.ReadSave(saved);
                return observer.CreateSave();
            }
        );
    }

    public void RemoveObserver(ISaveObserver observer)
    {
        if (observers.Remove(observer.Key))
            loaded[observer.Key] = Write(observer);
    }

    /// <summary>A record as it was loaded; one of another kind counts as absent.</summary>
    public T GetSaveData<T>(string key, T defaultValue)
        where T : JsonNode => loaded.Get(key) as T ?? defaultValue;

    public void ForgetAll()
    {
        observers.Clear();
        loaded.Clear();
        ForceSave();
    }

    public void Save() => saveProvider.TryToSave();

    public void SaveSoon() => saveProvider.Save(SavePriority.Default);

    public void ForceSave() => saveProvider.Save(SavePriority.Important);

    public Task<AsyncResult> ForceSaveAsync() => saveProvider.ForceSaveAsync();

    public SaveData ToSaveData()
    {
        var root = new JsonObject { [FirstStartKey] = FirstStartTime };
        foreach (var (key, observer) in observers)
            root[key] = Write(observer);
        foreach (var (key, record) in loaded)
            if (!root.ContainsKey(key))
                root[key] = record?.DeepClone();
        return new(Key, root);
    }

    JsonNode? Write(ISaveObserver observer) => parts[observer.Key].Write(observer.CreateSave);
}
