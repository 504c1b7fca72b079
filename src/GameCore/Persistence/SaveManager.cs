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
    /// Saves at the end of this frame, or a second after the last time. So whatever belongs together stands in the same
    /// document, and a battle that asks all the time costs little.
    /// </summary>
    void Save(SavePriority priority);
}

/// <summary>The framework's own section of the save, with the entries of all who take part.</summary>
public sealed class SaveManager : ISaveProvider
{
    const int SaveVersion = 2;
    const int MinPause = 1;
    const int MinResaveTime = 60;
    const int AutoSaveTime = 300;
    const string DeviceIdKey = "deviceId";

    readonly Action<SaveOptions> save;
    readonly HashSet<object> saveBlockers = [];
    readonly SaveData[] loaded = [];
    readonly List<ISaveable> saveables = [];
    readonly string deviceId = "";
    bool initialized;
    float autoSaveTimer;
    SavePriority? requested;
    double earliest;

    /// <param name="data">The section as it was saved; null begins anew.</param>
    /// <param name="save">Writes the whole document.</param>
    public SaveManager(JsonNode? data, Action<SaveOptions> save)
    {
        this.save = save;
        FirstLaunchTime = PLong.TryParse(data.Text("first_launch_time"), out var first) ? first : TimeModule.ActualTime;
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

    public void AddSaveable(ISaveable saveable)
    {
        if (!saveables.Contains(saveable))
            saveables.Add(saveable);
    }

    public SaveData? GetSaveDataByKey(string key) => Array.Find(loaded, d => d.Key == key);

    public bool RegisterSaveBlocker(object? blocker) => blocker != null && saveBlockers.Add(blocker);

    public bool UnregisterSaveBlocker(object? blocker) => blocker != null && saveBlockers.Remove(blocker);

    public void TryToSave()
    {
        if (TimeFromLastSave >= MinResaveTime)
            Save(SavePriority.Default);
    }

    public void Save(SavePriority priority)
    {
        if (!initialized || !SaveEnabled)
            return;
        if (requested == null)
            SaveInTime().Forget();
        if (requested is not { } other || other < priority)
            requested = priority;
    }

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

    /// <summary>Does now what was asked for.</summary>
    public void SaveRequested()
    {
        if (requested is not { } priority)
            return;
        requested = null;
        earliest = Loop.Real.Now + MinPause;
        save(new() { IgnoreSaveTimer = priority > SavePriority.Default });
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

    async Task SaveInTime()
    {
        await Wait.Until(() => Loop.Real.Now >= earliest);
        await Wait.EndOfFrame();
        SaveRequested();
    }
}
