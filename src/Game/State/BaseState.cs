using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.Game.State;

/// <summary>Owns one named record of the game's save.</summary>
public interface ISaveObserver
{
    string Key { get; }

    /// <summary>Replaces all that was read before, also by an attempt that threw half way.</summary>
    /// <param name="data">Null when the save lacks the record, or has one that could not be read.</param>
    void ReadSave(JsonNode? data);

    /// <summary>
    /// Right after the reading it has all that was read. What it lacks then is a newer version's, and stays in the save for
    /// good (<see cref="SavedPart"/>).
    /// </summary>
    JsonObject CreateSave();
}

/// <summary>Goes on while the game is closed: told once, after its record was read.</summary>
public interface IOfflineStateTick
{
    /// <param name="timeOffline">Seconds.</param>
    void OfflineTick(float timeOffline);
}

/// <summary>
/// A part of what the game knows of its player, saved as one object. A new player has an empty one, so whoever reads it
/// gives the first values. Its parts are read and written with it by <see cref="ISaveObserver"/>.
/// </summary>
public abstract class BaseSubState : ISaveObserver
{
    static ISaveManager? SaveManager => DI.Get<ISaveManager>("core");

    public abstract string Key { get; }

    public void ReadSave(JsonNode? data)
    {
        ReadSaveData(data ?? new JsonObject());
        if (this is IOfflineStateTick state && SaveManager is { IsFirstLaunch: false } save)
            state.OfflineTick(save.TimeBetweenSessions);
    }

    public JsonObject CreateSave()
    {
        var data = new JsonObject();
        CreateSaveData(data);
        return data;
    }

    /// <inheritdoc cref="ISaveManager.Save"/>
    public void Save() => SaveManager?.Save();

    /// <inheritdoc cref="ISaveManager.SaveSoon"/>
    public void SaveSoon() => SaveManager?.SaveSoon();

    /// <inheritdoc cref="ISaveManager.ForceSave"/>
    public void ForceSave() => SaveManager?.ForceSave();

    public abstract void ReadSaveData(JsonNode data);

    public abstract void CreateSaveData(JsonObject data);

    protected static void ReadSubState(JsonNode data, BaseSubState subState) =>
        subState.ReadSave(data.Get(subState.Key));

    protected static void SaveSubState(JsonObject data, BaseSubState subState) =>
        data[subState.Key] = subState.CreateSave();
}

/// <summary>One of the parts that <see cref="GameState"/> has.</summary>
public abstract class BaseState : BaseSubState
{
    /// <summary>Reads what was saved. Needs the balance files in the root "core".</summary>
    public virtual void Init()
    {
        if (DI.Get<ISaveManager>("core") is { } save)
            save.AddObserver(this);
        else
            // a battle that is only tried out has no player to remember
            ReadSave(null);
    }
}
