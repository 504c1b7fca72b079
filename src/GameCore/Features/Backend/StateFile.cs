using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>What one part of the client keeps, as JSON.</summary>
public sealed record StateEntry(string Key, string Data);

/// <summary>What the client keeps on this computer, apart from the player's save.</summary>
sealed class StateFile(ClientLog log)
{
    public const string StorageDirectory = "trza";
    public const string Name = $"{StorageDirectory}/state.dic";

    List<StateEntry> entries = [];

    /// <summary>One that cannot be read is reported and counts as none.</summary>
    public static async Task<StateFile> Load(ClientLog log)
    {
        log.LogMessage("SaveManager initializing ...");
        var file = new StateFile(log);
        log.LogMessage("Save State initialized");
        await file.Read();
        log.LogMessage("SaveManager initialized.");
        return file;
    }

    public JsonObject? GetSave(string key) =>
        Json.TryParse(entries.Find(entry => entry.Key == key)?.Data, out var data) ? data : null;

    /// <summary>Replaces all entries. After a failure the file is as it was.</summary>
    public AsyncResult SaveState(List<StateEntry> present)
    {
        log.LogMessage("Trying to save state");
        if (present.SequenceEqual(entries))
            return default;
        try
        {
            Files.Store.Write(Name, StateRecords.Write(present), $"{Name}.tmp");
            entries = present;
            return default;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(StateFile), e.Message);
            return FailCode.Common.With(e.Message);
        }
    }

    async Task Read()
    {
        log.LogMessage("Trying to load state file...");
        var files = Files.Store;
        if (!files.Exists(Name))
        {
            log.LogMessage("Can't find state file. New state created");
            return;
        }
        try
        {
            entries = await Background.Run(() => StateRecords.Read(files.Read(Name) ?? []));
            log.LogMessage("Save State deserialized");
            log.LogMessage("State file successfully loaded");
        }
        catch (Exception e)
        {
            Logger.Exception($"SerializationException in TRZA; {e.Message} {e.Source} {e.StackTrace}");
            log.LogMessage("Can't deserialize state file. New state created");
        }
    }
}
