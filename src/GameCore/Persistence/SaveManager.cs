using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.GameCore.Persistence;

/// <summary>Keeps an entry of its own in the save.</summary>
public interface ISaveable
{
    /// <summary>Made anew each time: another thread writes it while the game goes on.</summary>
    SaveData ToSaveData();
}

/// <summary>How the game takes part in the save. Times are in seconds that were played.</summary>
public interface ISaveProvider
{
    /// <summary>There was no save.</summary>
    bool IsFirstLaunch { get; }

    /// <summary>In unix seconds.</summary>
    long FirstLaunchTime { get; }

    /// <summary>The save comes from another computer, or there was none.</summary>
    bool LaunchedOnNewDevice { get; }

    /// <summary>0 on a new computer.</summary>
    float TimeBetweenSessions { get; }
    float TimeFromLastSave { get; }

    /// <summary>When the last session was saved; -1 for none.</summary>
    long PrevSessionTime { get; }

    /// <summary>When this session was saved last; -1 for never.</summary>
    long SaveTime { get; }

    /// <summary>The player pressed something in this game's life.</summary>
    bool FirstTouched { get; set; }

    /// <summary>From now on its entry is in every save.</summary>
    void AddSaveable(ISaveable saveable);

    /// <summary>The entry in the save that the game started with.</summary>
    SaveData? GetSaveDataByKey(string key);

    /// <summary>Nobody saves until the same object is removed again.</summary>
    bool RegisterSaveBlocker(object? blocker);

    bool UnregisterSaveBlocker(object? blocker);

    /// <summary>Saves, unless it was done within the last minute.</summary>
    void TryToSave();

    /// <summary>
    /// Saves at the end of a frame, so that whatever belongs together stands in the same document: of this frame for what
    /// is important, else no sooner than a second after the last time, so that a battle that asks all the time costs little.
    /// </summary>
    void Save(SavePriority priority);

    /// <summary>An important save that answers whether its document reached the disk. While saving is blocked it fails.</summary>
    Task<AsyncResult> ForceSaveAsync();
}

/// <summary>The framework's own section of the save, with the entries of all who take part.</summary>
public sealed class SaveManager : ISaveProvider
{
    public const int SaveVersion = 2;

    const int MinPause = 1;
    const int MinResaveTime = 60;
    const int AutoSaveTime = 300;
    const string DeviceIdKey = "deviceId";

    readonly Func<SaveOptions, Task<AsyncResult>> save;
    readonly HashSet<object> saveBlockers = [];
    readonly List<ISaveable> saveables = [];
    readonly string deviceId = "";
    SaveData[] loaded = [];
    bool initialized;
    float autoSaveTimer;
    Request? requested;
    double earliest;

    /// <param name="data">The section as it was saved; null begins anew.</param>
    /// <param name="save">Writes the whole document.</param>
    public SaveManager(JsonNode? data, Func<SaveOptions, Task<AsyncResult>> save)
    {
        this.save = save;
        FirstLaunchTime = BeginOf(data) ?? TimeModule.ActualTime;
        if (data != null)
        {
            PrevSessionTime = data.Get("time").GetPLongOrDefault();
            FirstTouched = data.Bool("firstTouch");
            loaded = [.. (data.Get("save") as JsonArray ?? []).Select(e => new SaveData(e))];
            deviceId = data.Text(DeviceIdKey);
        }
        if (deviceId.Length > 0 && deviceId == Prefs.Get(DeviceIdKey, ""))
            return;
        LaunchedOnNewDevice = true;
        deviceId = $"{Guid.NewGuid()}";
        Prefs.Set(DeviceIdKey, deviceId);
        Prefs.Save();
    }

    public bool IsFirstLaunch => PrevSessionTime < 0;
    public long FirstLaunchTime { get; }
    public bool LaunchedOnNewDevice { get; }
    public float TimeBetweenSessions => LaunchedOnNewDevice ? 0 : TimeModule.TotalTime - PrevSessionTime;
    public float TimeFromLastSave => TimeModule.TotalTime - SaveTime;
    public long PrevSessionTime { get; } = -1;
    public long SaveTime { get; internal set; } = -1;
    public bool FirstTouched { get; set; }
    public bool SaveEnabled => saveBlockers.Count == 0;

    /// <summary>Whether this version of the game can go on with a section.</summary>
    public static bool CanRead(JsonNode? data) => data.Get("version").GetPIntOrDefault() == SaveVersion;

    /// <summary>When the game of a section was first launched, in unix seconds: it tells one game from another.</summary>
    public static long? BeginOf(JsonNode? data) =>
        PLong.TryParse(data.Text("first_launch_time"), out var first) ? first : null;

    public void AddSaveable(ISaveable saveable)
    {
        if (!saveables.Contains(saveable))
            saveables.Add(saveable);
    }

    /// <summary>One that takes part already is not added again, or its entry would be written twice.</summary>
    public void AddSaveables(IEnumerable<ISaveable>? list)
    {
        foreach (var saveable in list ?? [])
            AddSaveable(saveable);
    }

    public void SetSaveables(IEnumerable<ISaveable>? list)
    {
        saveables.Clear();
        AddSaveables(list);
    }

    /// <summary>Lets go of the entries that the game started with.</summary>
    public void Unload() => loaded = [];

    public SaveData? GetSaveDataByKey(string key) => Array.Find(loaded, d => d.Key == key);

    public bool RegisterSaveBlocker(object? blocker) => blocker != null && saveBlockers.Add(blocker);

    public bool UnregisterSaveBlocker(object? blocker) => blocker != null && saveBlockers.Remove(blocker);

    public void TryToSave()
    {
        if (TimeFromLastSave >= MinResaveTime)
            Save(SavePriority.Default);
    }

    public void Save(SavePriority priority) => Ask(priority);

    public Task<AsyncResult> ForceSaveAsync() =>
        Ask(SavePriority.Important)?.Written.Task ?? Task.FromResult(AsyncResult.Failure(-1, "Saving is blocked."));

    /// <summary>From now on the game may be saved, by itself too.</summary>
    public void PostInit()
    {
        initialized = true;
        autoSaveTimer = AutoSaveTime;
    }

    public void Tick(float seconds)
    {
        if (!initialized || (autoSaveTimer -= seconds) >= 0)
            return;
        autoSaveTimer = AutoSaveTime;
        TryToSave();
    }

    /// <summary>Does now what was asked for. A request that a blocker has overtaken waits until that is gone.</summary>
    public void SaveRequested()
    {
        if (requested is not { } request || !SaveEnabled)
            return;
        requested = null;
        earliest = Loop.Real.Now + MinPause;
        Write(request).Forget();
    }

    public JsonObject ToJson() =>
        new()
        {
            ["time"] = new PLong(TimeModule.TotalTime).ToString(),
            ["version"] = new PInt(SaveVersion).ToString(),
            ["first_launch_time"] = new PLong(FirstLaunchTime).ToString(),
            ["firstTouch"] = $"{FirstTouched}",
            [DeviceIdKey] = deviceId,
            ["save"] = new JsonArray([.. saveables.Select(s => s.ToSaveData().ToJson())]),
        };

    Request? Ask(SavePriority priority)
    {
        if (!initialized || !SaveEnabled)
            return null;
        var isNew = requested == null;
        var request = requested ??= new();
        if (priority == SavePriority.Important && !request.IsImportant)
        {
            request.IsImportant = true;
            SaveInTime(request).Forget();
        }
        else if (isNew)
            SaveInTime(request).Forget();
        return request;
    }

    async Task SaveInTime(Request request)
    {
        while (requested == request)
        {
            await Wait.Until(() => requested != request || IsDue(request));
            await Wait.EndOfFrame();
            if (requested == request)
                SaveRequested();
        }
    }

    bool IsDue(Request request) => SaveEnabled && (request.IsImportant || Loop.Real.Now >= earliest);

    async Task Write(Request request) =>
        request.Written.SetResult(await save(new() { IgnoreSaveTimer = request.IsImportant }));

    /// <summary>All who asked since the last document.</summary>
    sealed class Request
    {
        public bool IsImportant { get; set; }
        public TaskCompletionSource<AsyncResult> Written { get; } = new();
    }
}
