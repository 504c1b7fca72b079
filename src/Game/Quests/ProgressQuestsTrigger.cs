using System.Globalization;
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore;

namespace Vendral.Game.Quests;

/// <summary>What the player has to do, phase by phase.</summary>
public abstract class ProgressQuestsTrigger(TriggerData data) : QuestsTrigger(data.Id)
{
    const string LevelKey = "level";

    public QuestTriggerType Type => data.TriggerType;

    /// <summary>The present phase.</summary>
    public int Level { get; private set; }
    public int MaxPhase => data.TriggerValue.Needed().Length - 1;

    /// <summary>It can be done: the player has met what it is about, and has not used that up. Asked before it starts.</summary>
    public virtual bool IsWithinReach => true;

    /// <summary>The phase is done.</summary>
    public abstract bool IsSuccess { get; }

    /// <summary>It cannot be done any more, so the quest lets it begin again from the first phase.</summary>
    public virtual bool IsFailed => false;

    /// <summary>1 and more when it is done.</summary>
    public abstract float GetProgress { get; }

    /// <summary>How much of how much.</summary>
    public abstract string GetProgressText { get; }

    /// <summary>The first value decides the plural form of the description.</summary>
    protected abstract string[] DescriptionValues { get; }

    /// <summary>The phase as an index into the values of the phases; a save may know one that is no more.</summary>
    protected int Phase => Math.Clamp(Level, 0, MaxPhase);
    string TextKey => field ??= QuestKindAttribute.Of(GetType()).TextKey;

    public virtual string GetDescription(string? language = null) =>
        VNGC.Localization.Get(TextKey, DescriptionValues, language: language);

    /// <summary>Moves on from a phase that is done, unless it was the last one.</summary>
    public void TryNextPhaseTask()
    {
        if (!IsSuccess || Level >= MaxPhase)
            return;
        EndPhase();
        Level++;
    }

    public override void ForceReset()
    {
        base.ForceReset();
        Level = 0;
    }

    public override void CreateSave(JsonObject data) => data[LevelKey] = Level;

    /// <summary>Only a task that the player has is saved.</summary>
    public override void LoadSave(JsonNode data) => (Level, IsStarted) = (data.Int(LevelKey), true);

    /// <summary>The next phase begins with what is left over.</summary>
    protected abstract void EndPhase();

    protected static string Number(double value) => value.ToString(CultureInfo.InvariantCulture);
}
