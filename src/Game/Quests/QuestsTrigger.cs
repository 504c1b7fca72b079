using System.Text.Json.Nodes;

namespace Vendral.Game.Quests;

/// <summary>One condition of a quest. Once it has started it stays so until the quest begins anew.</summary>
/// <param name="id">Its name in the save.</param>
public abstract class QuestsTrigger(string id)
{
    public string Id => id;
    public bool IsStarted { get; protected set; }

    public bool TryStart() => IsStarted = IsStarted || TryStartTrigger();

    /// <summary>The quest begins anew.</summary>
    public virtual void ForceReset() => IsStarted = false;

    /// <summary>Answers whether the event brought it further.</summary>
    public virtual bool OnEvent(EventKey eventKey, object[] args) => false;

    public abstract void CreateSave(JsonObject data);

    public abstract void LoadSave(JsonNode data);

    protected virtual bool TryStartTrigger() => true;
}
