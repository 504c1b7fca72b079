using System.Text.Json.Nodes;

namespace Vendral.Game.Meta.Perks;

/// <summary>A task that remembers something between two starts.</summary>
public interface ISaveComponent
{
    string Id { get; }

    JsonObject CreateSaveData();

    /// <param name="node">Null for its first state.</param>
    void LoadSaveData(JsonNode? node);
}

/// <summary>The tasks of one lab or bonus that are saved, each under its id.</summary>
public sealed class SavedTasks
{
    readonly Dictionary<string, ISaveComponent> byId = [];
    readonly string owner;

    public SavedTasks(string owner, IEnumerable<object> tasks)
    {
        this.owner = owner;
        Add(tasks);
    }

    public void Add(IEnumerable<object> tasks)
    {
        foreach (var task in tasks.OfType<ISaveComponent>())
            // two under one id would load each other's state: one fee would pay for both
            if (task.Id.Length == 0 || !byId.TryAdd(task.Id, task))
                throw new InvalidOperationException($"A {task.GetType().Name} of {owner} needs an id of its own.");
    }

    public void LoadSaveData(JsonNode? save)
    {
        foreach (var (id, task) in byId)
            task.LoadSaveData(save.Get(id));
    }

    public JsonObject CreateSaveData() =>
        new(byId.Select(task => KeyValuePair.Create(task.Key, (JsonNode?)task.Value.CreateSaveData())));
}

static class PerkSaveKeys
{
    public const string IsComplete = "isComplete";
    public const string Complete = "complete";
    public const string Percent = "percent";
    public const string TimeLeft = "timeLeft";
    public const string TimeEnd = "timeEnd";
}
